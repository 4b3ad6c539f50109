import { shiftIsoDate } from '@/app/company/tenantClock';
import { dayOf } from '@/ui/time/dates';
import type { ListedProduct } from '../records';
import { needsRestocking, stockState } from '../stock/stockTotals';

export interface ProductFilters {
  vendor: string | null;
  /** The first and the last day on which the listed products were last changed, on this phone's calendar. */
  from: string | null;
  to: string | null;
  incompleteOnly: boolean;
}

export const NO_FILTERS: ProductFilters = { vendor: null, from: null, to: null, incompleteOnly: false };

export const isProductIncomplete = (product: ListedProduct) => !product.selling_price || !product.image_url;

export type Catalogue = ReturnType<typeof catalogueOf>;

/** Prepares the products for searching and counts them. Done once for each load, so that each letter typed only compares texts. */
export function catalogueOf(products: readonly ListedProduct[]) {
  const incomplete = products.filter(isProductIncomplete);
  const states = products.map((product) => stockState(product.total_stock, product.low_stock_threshold));
  return {
    entries: [...incomplete, ...products.filter((product) => !isProductIncomplete(product))].map(
      (product) => ({
        product,
        // A line break between the fields keeps a search text from matching the end of one and the beginning of the next.
        words: [product.name, product.sku, product.barcode, product.category, product.supplier_name]
          .join('\n')
          .toLowerCase(),
        changedAt: Date.parse(product.updated_at ?? product.created_at),
      }),
    ),
    alerts: products.filter(needsRestocking),
    vendors: [...new Set(products.flatMap((product) => product.supplier_name || []))].sort(),
    counts: {
      all: products.length,
      low: states.filter((state) => state === 'low').length,
      out: states.filter((state) => state === 'out').length,
      incomplete: incomplete.length,
    },
  };
}

/** The incomplete products first, each group with its latest change first. */
export function listedProducts(
  { entries }: Catalogue,
  search: string,
  { vendor, from, to, incompleteOnly }: ProductFilters,
) {
  const text = search.toLowerCase();
  const start = (from && dayOf(from)?.getTime()) || -Infinity;
  const end = (to && dayOf(shiftIsoDate(to, 1))?.getTime()) || Infinity;
  return entries
    .filter(
      ({ product, words, changedAt }) =>
        words.includes(text) &&
        (!vendor || product.supplier_name === vendor) &&
        changedAt >= start &&
        changedAt < end &&
        (!incompleteOnly || isProductIncomplete(product)),
    )
    .map(({ product }) => product);
}
