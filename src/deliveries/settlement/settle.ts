/*
 * Settles a driver's collected cash by building database writes from a fresh read and handing them
 * to `commit`. The read happens inside the callback, so the cashier's ids and amount are checked
 * against stored rows, not against what the screen showed. When they disagree, an error is thrown
 * before any write is returned. Its wording depends on whether `commit` passes in an earlier
 * attempt that landed.
 */
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import type { Landed } from '@/app/backend/commit/send';
import { insert, mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { formatCurrency, roundToCoin } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { counted } from '@/ui/words';
import type { DeliveryNoteRecord } from '../records';

/**
 * `amount` is checked against the stored sum but not written; the reference goes on both the notes
 * and the history row, `notes` on the history row alone.
 */
export interface Settlement {
  companyId: string;
  driverId: string;
  settledBy: string;
  collectionIds: string[];
  /** The total that the cashier has confirmed. */
  amount: number;
  referenceNumber: string;
  notes: string | null;
}

/** Settles the collections that the cashier saw, all or none, and adds their sum to the history. */
export async function processCodSettlement(settlement: Settlement): Promise<void> {
  await trying('mark collections settled', () =>
    commit({ on: ['users', settlement.driverId], typed: settlement }, ({ earlier }) =>
      settlementWrites(settlement, earlier),
    ),
  );
}

const HAVE_CHANGED = 'These collections have changed or are already settled.';

/** For a cashier who corrects what was settled without an answer. */
function whatWasSettled({ typed }: Landed): string {
  // The cast relies on `typed` holding the settlement that `processCodSettlement` gives to
  // `commit` under that name.
  const { collectionIds, amount, referenceNumber } = typed as Settlement;
  const collections = counted(collectionIds.length, 'collection');
  return `Your first press has already settled ${collections} totaling ${formatCurrency(amount)} under ${referenceNumber}.`;
}

async function settlementWrites(settlement: Settlement, earlier: Landed | null): Promise<Write[]> {
  const { companyId: company_id, driverId: driver_id, collectionIds, amount, referenceNumber } = settlement;
  // Serves twice: as the filter of the read, and again in the update's condition.
  const unsettled = { company_id, driver_id, cod_collected: true, cod_settled: false };
  const held = await readAll<DeliveryNoteRecord>(() =>
    supabase.from('delivery_notes').select('id, cod_collected_amount').match(unsettled),
  );
  // A set, so an id given twice counts once and the size comparison below still holds.
  const chosen = new Set(collectionIds);
  const notes = held.filter(({ id }) => chosen.has(id));
  const total = roundedSumBy(notes, ({ cod_collected_amount }) => Number(cod_collected_amount ?? 0));
  // Three ids of which one is settled meanwhile leave two notes against a set of three, so nothing
  // is settled. Equal counts with a corrected amount on one note fail on the total instead.
  if (!notes.length || notes.length !== chosen.size || total !== roundToCoin(amount)) {
    throw new Error(`${earlier ? whatWasSettled(earlier) : HAVE_CHANGED} Nothing was settled now.`);
  }
  const settled = {
    cod_settled: true,
    cod_settled_at: nowIso(),
    cod_settled_by: settlement.settledBy,
    cod_settlement_reference: referenceNumber,
  };
  // The update is given the number of notes just checked along with its condition, and the history
  // row takes its sum and count from the same notes.
  return [
    updateAll('delivery_notes', { ...unsettled, id: [...chosen] }, settled, notes.length),
    // Notes carry the settlement themselves; this row only adds it to the history, for which a backend may lack the table.
    mayFail([
      insert('cod_settlements', {
        company_id,
        driver_id,
        settled_amount: total,
        collections_count: notes.length,
        reference_number: referenceNumber,
        settled_by: settlement.settledBy,
        notes: settlement.notes,
      }),
    ]),
  ];
}
