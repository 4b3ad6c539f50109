import { roundedSumBy, sumBy, withoutTraces } from '@/ui/amounts/sums';
import type { ListedProduct, StockTotals } from '../records';

export interface Quantities {
  quantity_on_hand: number | null;
  quantity_reserved?: number | null;
}

export const onHand = (row?: Quantities | null) => Number(row?.quantity_on_hand) || 0;

export function totalsOf(rows: readonly Quantities[]): StockTotals {
  const total = withoutTraces(sumBy(rows, onHand));
  const reserved = withoutTraces(sumBy(rows, (row) => Number(row.quantity_reserved) || 0));
  return { total_stock: total, reserved_stock: reserved, available_stock: withoutTraces(total - reserved) };
}

export const valueAtCost = (
  rows: readonly (Quantities & { product: { cost_price: number | null } | null })[],
) => roundedSumBy(rows, (row) => onHand(row) * (row.product?.cost_price ?? 0));

export type StockState = 'out' | 'low' | 'ok';

/** How the screens rate a product's total. */
export function stockState(total: number, threshold: number | null): StockState {
  if (total === 0) return 'out';
  return total > 0 && total <= (threshold ?? 0) ? 'low' : 'ok';
}

/** Also true for negative stock, which `stockState` calls neither low nor out. */
export const needsRestocking = (product: Pick<ListedProduct, 'total_stock' | 'low_stock_threshold'>) =>
  product.total_stock <= (product.low_stock_threshold ?? 0);
