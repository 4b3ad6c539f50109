import { useEffect, useRef } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useTenant } from '@/app/useTenant';
import type { ProductLookupOptions } from '@/inventory/lookups/lookupRecords';
import {
  createProductCategory,
  createProductFinish,
  createProductMaterial,
  createProductSize,
  createProductStyle,
} from '@/inventory/lookups/lookups';
import { createSupplier } from '@/inventory/suppliers/suppliers';
import { showAlert } from '@/ui/asking/alerts';
import { useSheet } from '@/ui/asking/useSheet';
import { readAgain } from '@/ui/read/readAgain';
import { type NewRecord, useNewRecord } from '@/ui/saving/useNewRecord';
import type { FormField } from '../form/formData';
import type { ProductForm } from '../form/useProductForm';
import type { Kind } from '../pickers/pickerRows';
import type { Lists } from '../useLists';
import { costModifierOf, gstRateOf, type NewEntry, newEntry, objectionToEntry } from './newEntry';

/** Milliseconds between closing the picker and opening the sheet: a phone can't do both at once. */
const BETWEEN_SHEETS = 150;

type ListName = Exclude<keyof ProductLookupOptions, 'features'>;

/** Adds a row to its list, unless it is there already. */
const withRow = <Row extends { id: string }>(list: Row[], row: Row) =>
  list.some(({ id }) => id === row.id) ? list : [...list, row];

/** Each list has its own pending entry, so that a new material that got no answer doesn't affect a new supplier. */
function useEntries(): Record<Kind, NewRecord> {
  return {
    category: useNewRecord(),
    material: useNewRecord(),
    finish: useNewRecord(),
    style: useNewRecord(),
    size: useNewRecord(),
    supplier: useNewRecord(),
  };
}

interface Added {
  /** The new row, or the one that has the name already. That one may be switched off, and then no list offers it. */
  row: { name: string; is_active?: boolean };
  /** Adds the row to its list and selects it in the form. */
  choose: () => void;
}

/** Adds a missing entry to one of the company's lists, and chooses it in the form. */
export function useAddNew(form: ProductForm, { lookups, suppliers }: Lists) {
  const { country, currency } = useTenant();
  const [sheet, open] = useSheet<NewEntry>();
  const entries = useEntries();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const list = <Name extends ListName>(name: Name, row: ProductLookupOptions[Name][number]) =>
    lookups.change((options) => options && { ...options, [name]: withRow<typeof row>(options[name], row) });

  function inList<Name extends ListName>(
    name: Name,
    field: FormField,
    row: ProductLookupOptions[Name][number],
  ) {
    const choose = () => {
      list(name, row);
      form.updateField(field, row.id);
    };
    return { row, choose };
  }

  async function add(entry: NewEntry, id: string): Promise<Added> {
    const name = entry.name.trim();
    const described = { id, name, description: entry.description.trim() };
    const factor = { ...described, cost_modifier: costModifierOf(entry).value ?? undefined };
    switch (entry.kind) {
      case 'category': {
        const parent = lookups.data?.categories.find((one) => one.id === entry.parentId);
        const stored = await createProductCategory({
          id,
          name,
          parent_id: entry.parentId,
          default_hsn_code: entry.hsnCode.trim(),
          default_gst_rate: gstRateOf(entry).value,
        });
        const row = { ...stored, parent_name: parent?.name ?? null };
        const choose = () => {
          list('categories', row);
          form.handleCategorySelect(row);
        };
        return { row, choose };
      }
      case 'material':
        return inList('materials', 'material_id', await createProductMaterial(factor));
      case 'finish':
        return inList('finishes', 'finish_id', await createProductFinish(factor));
      case 'style':
        return inList('styles', 'style_id', await createProductStyle(described));
      case 'size': {
        const size = await createProductSize({ id, name, category_id: form.formData.category_id });
        return inList('sizes', 'size_id', size);
      }
      case 'supplier': {
        const details = {
          contact_person: entry.contactPerson.trim(),
          phone: entry.phone.trim(),
          email: entry.email.trim(),
          city: entry.city.trim(),
          supplier_type: entry.supplierType,
        };
        const row = await createSupplier({ name, ...details, country, currency }, id);
        const choose = () => {
          suppliers.change((known) => [...withRow(known, row)].sort((a, b) => a.name.localeCompare(b.name)));
          form.updateField('supplier_id', row.id);
        };
        return { row, choose };
      }
    }
  }

  async function handleAddNewItem(entry: NewEntry) {
    const objection = objectionToEntry(entry);
    if (objection) return showAlert('Error', objection);
    await entries[entry.kind].record({
      what: `the ${entry.kind} “${entry.name.trim()}”`,
      write: (id) => add(entry, id),
      saved({ row, choose }) {
        if (row.is_active === false)
          return showAlert('Switched Off', `“${row.name}” is there already, but it is switched off.`);
        choose();
        sheet?.close();
        showAlert('Success', `${entry.name} added successfully!`);
      },
      refusal: (error) => ['Error', messageOf(error, 'Failed to add new item')],
    });
    // Also after a failure, since it may have been saved without an answer.
    if (entry.kind === 'supplier') void readAgain(['suppliers']);
    else lookups.retry();
  }

  function openAddNewModal(kind: Kind, name: string) {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => open(newEntry(kind, name)), BETWEEN_SHEETS);
  }

  return {
    sheet,
    busy: !!sheet && entries[sheet.subject.kind].saving,
    openAddNewModal,
    handleAddNewItem,
  };
}
