import { isDuplicate } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { changeOnce, insertAsChange } from '@/app/backend/once/changeOnce';
import { withdrawChange } from '@/app/backend/once/landedChanges';
import { withoutTraces } from '@/ui/amounts/sums';
import type { WarehouseStockRecord } from '../records';
import { onHand } from './stockTotals';

/** One product in one warehouse. */
export type Shelf = Pick<WarehouseStockRecord, 'company_id' | 'product_id' | 'warehouse_id'>;

export interface ShelfChange {
  shelf: Shelf;
  quantity: number;
  /** Whether the shelf had a stock row when it was last read. */
  hasRow: boolean;
  /** What a removal is told when the shelf holds less; without it the shelf may go below zero. */
  refusal?: string;
}

/** Only removals are refused, so that negative stock can be put right. */
export function checkEnough(held: number, { quantity, refusal }: Pick<ShelfChange, 'quantity' | 'refusal'>) {
  if (refusal && quantity < 0 && held + quantity < 0) throw new Error(refusal);
}

/** Changes a stock row once under the id, whoever else changes it meanwhile. Answers the quantity around the change. */
export async function changeStock(changeId: string, change: ShelfChange) {
  const { shelf, quantity } = change;
  const now = nowIso();
  if (!change.hasRow) {
    checkEnough(0, change);
    const empty = { quantity_reserved: 0, reorder_point: 0, reorder_quantity: 0 };
    const first = { id: newId(), ...shelf, ...empty, quantity_on_hand: quantity, last_movement_at: now };
    try {
      await insertAsChange(changeId, 'warehouse_stock', first);
      return { quantity_before: 0, quantity_after: quantity };
    } catch (error) {
      // A colleague's first stock came before ours.
      if (!isDuplicate(error)) throw error;
    }
  }
  const { before, after } = await changeOnce<WarehouseStockRecord>(changeId, {
    table: 'warehouse_stock',
    match: shelf,
    guard: ['quantity_on_hand'],
    change: (row) => {
      checkEnough(onHand(row), change);
      return {
        quantity_on_hand: withoutTraces(onHand(row) + quantity),
        last_movement_at: now,
        updated_at: now,
      };
    },
  });
  return { quantity_before: onHand(before), quantity_after: onHand(after) };
}

/** Undoes a change if it has landed, and keeps it from landing if it hasn't. Safe to run again. */
export async function giveBack(changeId: string): Promise<void> {
  const landed = await withdrawChange<WarehouseStockRecord>(changeId);
  if (!landed) return;
  const { company_id, product_id, warehouse_id } = landed.after;
  await changeStock(derivedId(changeId, 'given back'), {
    shelf: { company_id, product_id, warehouse_id },
    quantity: onHand(landed.before) - onHand(landed.after),
    hasRow: true,
  });
}
