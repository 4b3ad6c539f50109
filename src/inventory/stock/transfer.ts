import { getCurrentUserId } from '@/app/backend/client';
import { commitOnce } from '@/app/backend/commit/commitRecord';
import { derivedId, newId } from '@/app/backend/ids';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { moveStock, readStockToMove } from './stockMovement';

export interface StockTransferInput {
  /** The outgoing movement's id. Sent again under it, the transfer is not booked a second time. */
  id?: string;
  product_id: string;
  source_warehouse_id: string;
  destination_warehouse_id: string;
  quantity: number;
  notes?: string;
}

/** Moves units from one warehouse to another, including reserved ones. The reservation itself stays with the source. */
export async function createStockTransfer(input: StockTransferInput): Promise<void> {
  const { product_id, source_warehouse_id: source, destination_warehouse_id: destination } = input;
  const { quantity, notes } = input;
  if (!(quantity > 0)) throw new Error('Transfer quantity must be positive');
  if (source === destination) throw new Error('Source and destination must be different warehouses');
  const company_id = requireCompanyId();
  const id = input.id ?? newId();
  await commitOnce(id, input, async () => {
    const { unitCost, heldIn } = await readStockToMove(company_id, product_id);
    const held = heldIn(source);
    if ((held ?? 0) < quantity) throw new Error('Insufficient stock for transfer');
    const common = {
      company_id,
      product_id,
      reference_type: 'transfer',
      unit_cost: unitCost,
      created_by: getCurrentUserId(),
    };
    const out = { id, warehouse_id: source, quantity: -quantity, notes: notes || 'Stock transfer out' };
    const into = {
      id: derivedId(id, 'into'),
      warehouse_id: destination,
      quantity,
      notes: notes || 'Stock transfer in',
    };
    const moves = [
      { warehouse: source, writes: moveStock({ ...common, ...out, movement_type: 'transfer_out' }, held) },
      {
        warehouse: destination,
        writes: moveStock({ ...common, ...into, movement_type: 'transfer_in' }, heldIn(destination)),
      },
    ];
    // Transfers in opposite directions change the two stock rows in the same order, or they would block each other.
    moves.sort((one, other) => one.warehouse.localeCompare(other.warehouse));
    return moves.flatMap(({ writes }) => writes);
  });
}
