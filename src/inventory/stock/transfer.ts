import { newId } from '@/app/backend/ids';
import { bookStock } from './booking';

export interface StockTransferInput {
  /** The outgoing movement's id. Sent again under it, the transfer is not booked a second time. */
  id?: string;
  product_id: string;
  source_warehouse_id: string;
  destination_warehouse_id: string;
  quantity: number;
  notes?: string;
}

/** Moves units between two warehouses. What is reserved neither limits it nor moves along. */
export async function createStockTransfer(input: StockTransferInput): Promise<void> {
  const { source_warehouse_id: source, destination_warehouse_id: destination, quantity, notes } = input;
  if (!(quantity > 0)) throw new Error('Transfer quantity must be positive');
  if (source === destination) throw new Error('Source and destination must be different warehouses');
  await bookStock({
    id: input.id ?? newId(),
    productId: input.product_id,
    referenceType: 'transfer',
    refusal: 'Insufficient stock for transfer',
    legs: [
      {
        warehouse_id: source,
        movement_type: 'transfer_out',
        quantity: -quantity,
        notes: notes || 'Stock transfer out',
      },
      {
        warehouse_id: destination,
        movement_type: 'transfer_in',
        quantity,
        notes: notes || 'Stock transfer in',
      },
    ],
  });
}
