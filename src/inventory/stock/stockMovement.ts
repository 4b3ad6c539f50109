import { absent, answerOf, insert, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { fetchPricedProducts } from '../catalogue/pricedProducts';
import type { InventoryMovementRecord } from '../records';
import { readQuantities } from './stockLevels';
import { onHand } from './stockTotals';

type NewMovement = Omit<InventoryMovementRecord, 'quantity_before' | 'quantity_after' | 'created_at'>;

/**
 * The writes that add units to a warehouse (or remove them, with a negative quantity) and record the movement. `held` is the quantity that
 * the caller has read, null without a stock row. A removal depends on it: when the stock has changed since, nothing is written and `commit`
 * works its writes out again.
 */
export function moveStock(movement: NewMovement, held: number | null): Write[] {
  const { company_id, product_id, warehouse_id, quantity } = movement;
  const place = { company_id, product_id, warehouse_id };
  const empty = { quantity_on_hand: 0, quantity_reserved: 0, reorder_point: 0, reorder_quantity: 0 };
  const now = nowIso();
  const stock = update('warehouse_stock', place, {
    add: { quantity_on_hand: quantity },
    set: { last_movement_at: now, updated_at: now },
    was: quantity < 0 ? { quantity_on_hand: held } : {},
  });
  return [
    ...(held === null
      ? [
          // Somebody else may book the first units at the same time; then theirs is the row that this movement adds to.
          absent('warehouse_stock', { product_id, warehouse_id }),
          insert('warehouse_stock', { ...place, ...empty }),
        ]
      : []),
    stock,
    insert('inventory_movements', {
      ...movement,
      quantity_before: answerOf(stock, 'before', 'quantity_on_hand'),
      quantity_after: answerOf(stock, 'after', 'quantity_on_hand'),
    }),
  ];
}

/** Reads what a movement needs: the product's cost, and what each warehouse holds of it, null where it has no stock row. */
export async function readStockToMove(companyId: string, productId: string) {
  const [[product], rows] = await Promise.all([
    fetchPricedProducts(companyId, [productId]),
    readQuantities(companyId, productId),
  ]);
  if (!product) throw new Error('Product not found');
  const heldIn = (warehouseId: string) => {
    const row = rows.find(({ warehouse_id }) => warehouse_id === warehouseId);
    return row ? onHand(row) : null;
  };
  return { unitCost: product.cost_price ?? 0, heldIn };
}
