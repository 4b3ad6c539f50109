import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { absent } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { requireCompanyId } from '@/app/backend/ownCompany';
import type { InventoryMovementRecord } from '../records';
import { logUnposted, postAdjustment } from './adjustmentJournal';
import { readAdjustmentPosting } from './postingRule';
import { moveStock, readStockToMove } from './stockMovement';

export interface StockAdjustmentInput {
  /** The movement's id. Sent again under it, the adjustment is not booked a second time. */
  id?: string;
  product_id: string;
  warehouse_id: string;
  /** Positive to add, negative to remove. */
  adjustment_quantity: number;
  adjustment_type: string;
  reason: string;
  notes?: string;
  /** The unit cost for the journal; without it the product's own cost is used. */
  unit_cost?: number;
}

/**
 * Adds or removes units in a warehouse. Where the company has a posting rule for it, the value is posted to the ledger too. The stock
 * changes even if the backend refuses the journal.
 */
export async function createStockAdjustment(input: StockAdjustmentInput): Promise<void> {
  const { product_id, warehouse_id, adjustment_quantity: quantity, reason, notes } = input;
  const company_id = requireCompanyId();
  const entered = {
    id: input.id ?? newId(),
    product_id,
    warehouse_id,
    quantity,
    notes: notes ? `${reason}: ${notes}` : reason,
  };
  const entry = { table: 'inventory_movements', entered, subject: Object.keys(entered) };
  const { row, answers } = await commitRecord<InventoryMovementRecord>(entry, async () => {
    const [{ unitCost, heldIn }, posting] = await Promise.all([
      readStockToMove(company_id, product_id),
      readAdjustmentPosting(company_id, input),
    ]);
    const held = heldIn(warehouse_id);
    // Adding is always possible, also to negative stock, which it puts right.
    if (quantity < 0 && (held ?? 0) + quantity < 0)
      throw new Error('Adjustment would result in negative stock');
    const movement = {
      ...entered,
      company_id,
      movement_type: 'adjustment',
      reference_type: 'adjustment',
      unit_cost: unitCost,
      created_by: getCurrentUserId(),
    };
    return [
      // Before the stock changes: in a project without `backend/additions.sql` no other number can be drawn after that.
      ...(posting ? [absent('transactions', { company_id, transaction_number: posting.number })] : []),
      ...moveStock(movement, held),
      ...postAdjustment(posting, movement, input),
    ];
  });
  const journal = (answers as ({ refused?: object } | null)[]).find((answer) => answer?.refused);
  if (journal) logUnposted(row, input, journal.refused);
}

export const adjustStock = createStockAdjustment;
