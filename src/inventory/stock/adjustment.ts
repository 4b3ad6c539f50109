import { newId } from '@/app/backend/ids';
import { bookStock } from './booking';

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
  /** What the journal values a unit at; the product's cost when absent. */
  unit_cost?: number;
}

/** Adds or removes units, records the movement and posts its journal. A failed journal never fails the adjustment. */
export function createStockAdjustment(input: StockAdjustmentInput): Promise<void> {
  const { reason, notes } = input;
  return bookStock({
    id: input.id ?? newId(),
    productId: input.product_id,
    referenceType: 'adjustment',
    refusal: 'Adjustment would result in negative stock',
    legs: [
      {
        warehouse_id: input.warehouse_id,
        movement_type: 'adjustment',
        quantity: input.adjustment_quantity,
        notes: notes ? `${reason}: ${notes}` : reason,
      },
    ],
    journal: { type: input.adjustment_type, reason, unitCost: input.unit_cost },
  });
}

export const adjustStock = createStockAdjustment;
