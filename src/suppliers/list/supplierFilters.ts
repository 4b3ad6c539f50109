/*
 * Decides which suppliers a filter chip and a search text let through, and counts the suppliers
 * for each chip. Both use one table of tests, so a chip's count equals its rows when nothing is
 * searched.
 */
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { occursIn } from '@/ui/words';

type Listed = Pick<SupplierRecord, 'name' | 'contact_person' | 'city' | 'code' | 'status' | 'supplier_type'>;

/**
 * The order of the keys is the order of the chips. External and internal need not add up to all,
 * since an agent passes neither.
 */
const FILTERS = {
  all: { label: 'All', passes: () => true },
  active: { label: 'Active', passes: ({ status }: Listed) => status === 'active' },
  external: { label: 'External', passes: ({ supplier_type }: Listed) => supplier_type === 'external_vendor' },
  internal: {
    label: 'Own Mfg',
    passes: ({ supplier_type }: Listed) => supplier_type === 'internal_manufacturing',
  },
};

export type SupplierFilter = keyof typeof FILTERS;

/** Counted over all suppliers, whatever is searched. */
export const filterTabs = (suppliers: readonly Listed[]) =>
  Object.entries(FILTERS).map(([key, { label, passes }]) => ({
    key: key as SupplierFilter,
    label,
    count: suppliers.filter(passes).length,
  }));

export function filterSuppliers<Row extends Listed>(
  suppliers: readonly Row[],
  filter: SupplierFilter,
  search: string,
) {
  // Lowered once for all rows, and not trimmed. An empty search finds every row.
  const wanted = search.toLowerCase();
  const isFound = ({ name, contact_person, city, code }: Row) =>
    occursIn(wanted, name, contact_person, city, code);
  return suppliers.filter((row) => FILTERS[filter].passes(row) && isFound(row));
}
