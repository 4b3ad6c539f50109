import { type RefObject, useEffect, useRef } from 'react';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import type { Draft } from '../form/draft';
import type { FormField, ProductFormData } from '../form/formData';
import { isNameLongEnough, isReplaceableSku, makeSku } from './skuRules';

const PAUSE = 500;
const SKU_SOURCES: readonly FormField[] = ['supplier_id', 'category', 'subcategory', 'name'];

/** Proposes a SKU half a second after the last edit, or when the user asks. Only the answer to the latest request is used. */
export function useSkuProposal(
  draft: Draft,
  form: RefObject<ProductFormData>,
  suppliers: SupplierName[] | undefined,
  write: (sku: string) => void,
) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const turn = useRef(0);
  const known = useRef(suppliers);
  known.current = suppliers;
  useEffect(() => () => clearTimeout(timer.current), []);

  function cancel() {
    clearTimeout(timer.current);
    turn.current += 1;
  }

  async function fill(isWanted: () => boolean) {
    const mine = turn.current;
    const sku = await makeSku(draft, form.current, known.current);
    if (mine === turn.current && isWanted()) write(sku);
  }

  const isDue = () => isNameLongEnough(form.current) && isReplaceableSku(draft, form.current);

  return {
    cancel,
    /** Called after each edit. Schedules a proposal if the SKU depends on this field. */
    consider(field: FormField) {
      if (!SKU_SOURCES.includes(field) || !isDue()) return;
      cancel();
      timer.current = setTimeout(() => void fill(isDue), PAUSE);
    },
    refresh() {
      cancel();
      void fill(() => true);
    },
  };
}
