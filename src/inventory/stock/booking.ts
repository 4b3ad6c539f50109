import { getCurrentUserId } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { beforeWriting, isPassing } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { insertAsChange } from '@/app/backend/once/changeOnce';
import { withdrawChange } from '@/app/backend/once/landedChanges';
import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAgain } from '@/ui/read/readAgain';
import { fetchPricedProducts } from '../catalogue/pricedProducts';
import type { InventoryMovementRecord } from '../records';
import { type JournalOrder, postAdjustmentJournal } from './adjustmentJournal';
import { findMovements } from './movements';
import { getProductWarehouseStock } from './stockLevels';
import { changeStock, checkEnough, giveBack } from './stockRows';
import { onHand } from './stockTotals';

/** What happens in one warehouse. */
export type Leg = Pick<InventoryMovementRecord, 'warehouse_id' | 'movement_type' | 'quantity' | 'notes'>;

export interface Booking {
  /** The id of its first movement. */
  id: string;
  productId: string;
  referenceType: string;
  legs: Leg[];
  /** What a removal is told when its warehouse holds less. */
  refusal: string;
  journal?: JournalOrder;
}

/** One try at a booking. Its id is that of the write of the movements; the stock changes derive theirs from it. */
export interface StockAttempt extends Work {
  bookingId: string;
  legs: number;
  journal?: JournalOrder;
}

const legChange = (attemptId: string, leg: number) => derivedId(attemptId, `stock ${leg}`);
const movementId = (bookingId: string, leg: number) =>
  leg ? derivedId(bookingId, `movement ${leg}`) : bookingId;

/**
 * Changes the stock rows one after the other and then writes all movements in one request. That request decides: with it the
 * booking stands, without it the stock is given back, now or when the network returns. So stock ends as the sum of its
 * movements, and the same booking can be sent again.
 */
export async function bookStock(booking: Booking): Promise<void> {
  const companyId = requireCompanyId();
  const { id, productId, legs, refusal } = booking;
  // What an earlier try still holds would make the shelf look emptier than it is.
  await finishOwedWork<StockAttempt>({ stock: settleStock }, (work) => work.bookingId === id);
  const [[product], rows, isBooked] = await Promise.all([
    fetchPricedProducts(companyId, [productId]),
    getProductWarehouseStock(productId),
    isBookedAlready(companyId, booking),
  ]).catch(beforeWriting);
  if (isBooked) return;
  if (!product) throw new Error('Product not found');
  const rowOf = (leg: Leg) => rows.find((row) => row.warehouse_id === leg.warehouse_id);
  for (const leg of legs) checkEnough(onHand(rowOf(leg)), { ...leg, refusal });

  const attempt: StockAttempt = {
    kind: 'stock',
    id: newId(),
    companyId,
    bookingId: id,
    legs: legs.length,
    journal: booking.journal,
  };
  const common = {
    reference_type: booking.referenceType,
    unit_cost: product.cost_price ?? 0,
    created_by: getCurrentUserId(),
  };
  const end = await owe(attempt);
  let booked: InventoryMovementRecord | null | undefined;
  try {
    const movements = [];
    for (const [place, leg] of legs.entries()) {
      const shelf = { company_id: companyId, product_id: productId, warehouse_id: leg.warehouse_id };
      const change = { shelf, quantity: leg.quantity, hasRow: !!rowOf(leg), refusal };
      const around = await changeStock(legChange(attempt.id, place), change);
      movements.push({ id: movementId(id, place), ...shelf, ...leg, ...around, ...common });
    }
    booked = await insertAsChange<InventoryMovementRecord>(
      attempt.id,
      'inventory_movements',
      { id, ...movements[0] },
      movements.slice(1),
    );
  } catch (error) {
    let undecided: unknown;
    booked = await decide(attempt).catch((failure) => {
      console.error('[Inventory] Could not give the stock back yet:', failure);
      undecided = failure;
      return null;
    });
    if (!booked) {
      await end(!isPassing(undecided));
      if (undecided) throw error;
      return beforeWriting(error);
    }
  }
  await end(await postJournal(attempt, booked));
}

/** Brings an attempt to its end from wherever it broke off. */
export async function settleStock(attempt: StockAttempt): Promise<boolean> {
  const booked = await decide(attempt);
  // Somebody may be looking whether it stands, at stock that was still to be given back.
  void readAgain(['inventory']);
  return !booked || postJournal(attempt, booked);
}

/** The attempt's first movement when it was written. Otherwise it never will be, and the stock is given back. */
async function decide({ id, legs }: StockAttempt): Promise<InventoryMovementRecord | null> {
  const landed = await withdrawChange<InventoryMovementRecord>(id);
  if (landed) return landed.after;
  for (let leg = legs - 1; leg >= 0; leg--) await giveBack(legChange(id, leg));
  return null;
}

const postJournal = async ({ journal }: StockAttempt, movement: InventoryMovementRecord) =>
  !journal || postAdjustmentJournal(movement, journal);

async function isBookedAlready(companyId: string, { id, productId, legs }: Booking): Promise<boolean> {
  const written = await findMovements(
    companyId,
    legs.map((_, place) => movementId(id, place)),
  );
  if (!written[0]) return false;
  const isWritten = (leg: Leg) =>
    written.some(
      (movement) =>
        movement.product_id === productId &&
        movement.warehouse_id === leg.warehouse_id &&
        movement.quantity === leg.quantity &&
        // The reason, which decides the journal.
        movement.notes === leg.notes,
    );
  if (legs.every(isWritten)) return true;
  const { quantity, notes } = written[0];
  throw new AlreadyRecorded(
    `An earlier try was recorded after all: ${Math.abs(quantity)} units, “${notes}”. This one was not.`,
  );
}
