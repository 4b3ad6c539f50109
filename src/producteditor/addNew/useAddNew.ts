import { useEffect, useRef, useState } from 'react';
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
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import type { ProductForm } from '../form/useProductForm';
import type { Kind } from '../pickers/pickerRows';
import type { Lists } from '../useLists';
import { costModifierOf, gstRateOf, type NewEntry, newEntry, objectionToEntry } from './newEntry';

/** A phone shows no sheet while another is still closing. */
const BETWEEN_SHEETS = 150;

type ListName = Exclude<keyof ProductLookupOptions, 'features'>;

/** A name that the company has already comes back as the entry that bears it. */
const joined = <Row extends { id: string }>(list: Row[], row: Row) =>
  list.some(({ id }) => id === row.id) ? list : [...list, row];

/** Adds a missing entry to one of the company's lists, and chooses it in the form. */
export function useAddNew(form: ProductForm, { lookups, suppliers }: Lists) {
  const { country, currency } = useTenant();
  const [opened, setOpened] = useState<NewEntry | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  function list<Name extends ListName>(name: Name, row: ProductLookupOptions[Name][number]) {
    lookups.change((options) => options && { ...options, [name]: joined<typeof row>(options[name], row) });
    return row.id;
  }

  async function add(entry: NewEntry) {
    const { id } = entry;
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
        const category = { ...stored, parent_name: parent?.name ?? null };
        list('categories', category);
        return form.handleCategorySelect(category);
      }
      case 'material':
        return form.updateField('material_id', list('materials', await createProductMaterial(factor)));
      case 'finish':
        return form.updateField('finish_id', list('finishes', await createProductFinish(factor)));
      case 'style':
        return form.updateField('style_id', list('styles', await createProductStyle(described)));
      case 'size': {
        const size = await createProductSize({ id, name, category_id: form.formData.category_id });
        return form.updateField('size_id', list('sizes', size));
      }
      case 'supplier': {
        const details = {
          contact_person: entry.contactPerson.trim(),
          phone: entry.phone.trim(),
          email: entry.email.trim(),
          city: entry.city.trim(),
          supplier_type: entry.supplierType,
        };
        const supplier = await createSupplier({ name, ...details, country, currency }, id);
        suppliers.change((known) =>
          [...joined(known, supplier)].sort((a, b) => a.name.localeCompare(b.name)),
        );
        void readAgain(['suppliers']);
        return form.updateField('supplier_id', supplier.id);
      }
    }
  }

  const [handleAddNewItem, busy] = useSingleRun(async (entry: NewEntry) => {
    const objection = objectionToEntry(entry);
    if (objection) return showAlert('Error', objection);
    try {
      await add(entry);
      setOpened((shown) => (shown?.id === entry.id ? null : shown));
      showAlert('Success', `${entry.name} added successfully!`);
    } catch (error) {
      console.error('Failed to add new item:', error);
      showAlert('Error', messageOf(error, 'Failed to add new item'));
    }
  });

  function openAddNewModal(kind: Kind, name: string) {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setOpened(newEntry(kind, name)), BETWEEN_SHEETS);
  }

  return { opened, busy, openAddNewModal, handleAddNewItem, resetAddNewForm: () => setOpened(null) };
}
