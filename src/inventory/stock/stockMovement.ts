import { answerOf, insert, update, upsert, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { fetchPricedProducts } from '../catalogue/pricedProducts';
import type { InventoryMovementRecord } from '../records';
import { readQuantities } from './stockLevels';
import { onHand } from './stockTotals';

export type NewMovement = Omit<InventoryMovementRecord, 'quantity_before' | 'quantity_after' | 'created_at'>;

/**
 * Moves units into a warehouse, or out of it: the writes that change the stock row, which the first movement makes, and record the
 * movement. `held` is what the row held when a removal was found possible. Where it has changed since, the commit is worked out again.
 */
export function moveStock(movement: NewMovement, held?: number): Write[] {
  const { company_id, product_id, warehouse_id, quantity } = movement;
  const place = { company_id, product_id, warehouse_id };
  const empty = { quantity_on_hand: 0, quantity_reserved: 0, reorder_point: 0, reorder_quantity: 0 };
  const now = nowIso();
  const stock = update('warehouse_stock', place, {
    add: { quantity_on_hand: quantity },
    set: { last_movement_at: now, updated_at: now },
    was: { quantity_on_hand: held },
  });
  return [
    upsert('warehouse_stock', { ...place, ...empty }, ['product_id', 'warehouse_id'], { keep: true }),
    stock,
    insert('inventory_movements', {
      ...movement,
      quantity_before: answerOf(stock, 'before', 'quantity_on_hand'),
      quantity_after: answerOf(stock, 'after', 'quantity_on_hand'),
    }),
  ];
}

/** What a product costs and how much of it each warehouse holds, as a movement needs them. */
export async function readStockToMove(companyId: string, productId: string) {
  const [[product], rows] = await Promise.all([
    fetchPricedProducts(companyId, [productId]),
    readQuantities(companyId, productId),
  ]);
  if (!product) throw new Error('Product not found');
  return {
    unitCost: product.cost_price ?? 0,
    heldIn: (warehouseId: string) => onHand(rows.find((row) => row.warehouse_id === warehouseId)),
  };
}
