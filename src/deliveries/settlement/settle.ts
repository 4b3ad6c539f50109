import { supabase } from '@/app/backend/client';
import { failedTo, isMissingTable } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { Refusal } from '@/app/waiting/refusal';
import { formatCurrency, toCents } from '@/ui/amounts/money';
import { centsBy } from '@/ui/amounts/sums';
import type { DeliveryNoteRecord } from '../records';
import { ask, inGroups } from '../requests';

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

const COLUMNS =
  'id, cod_collected_amount, cod_settled, cod_settled_at, cod_settled_by, cod_settlement_reference';
type Note = Pick<
  DeliveryNoteRecord,
  | 'id'
  | 'cod_collected_amount'
  | 'cod_settled'
  | 'cod_settled_at'
  | 'cod_settled_by'
  | 'cod_settlement_reference'
>;

const CHANGED = 'These collections have changed, or somebody else has settled them.';
const totalOf = (notes: Note[]) => centsBy(notes, (note) => note.cod_collected_amount);

/**
 * Settles the collections that the cashier saw, and throws a `Refusal` when they are no longer that. Called again after a gap
 * in the network, it finishes the same settlement: that is known by its cashier, its reference and its time.
 */
export async function processCodSettlement(settlement: Settlement): Promise<void> {
  // Two cashiers take the groups in the same order, so that the second stops at the first.
  const ids = [...new Set(settlement.collectionIds)].sort();
  const notes = await readCollections(settlement, ids).catch(unsettled);
  const begun = notes.filter((note) => isOurs(note, settlement));
  const open = notes.filter((note) => !note.cod_settled).map(({ id }) => id);
  if (
    !ids.length ||
    begun.length + open.length !== ids.length ||
    totalOf(notes) !== toCents(settlement.amount)
  ) {
    throw new Refusal(`${CHANGED} Nothing was settled.`);
  }

  const at = new Date(begun[0]?.cod_settled_at ?? Date.now()).toISOString();
  const settled = [...begun];
  try {
    for (const group of inGroups(open.sort())) {
      const marked = await markSettled(settlement, group, at).catch(unsettled);
      settled.push(...marked);
      if (marked.length === group.length) continue;
      const yours = `You have settled ${settled.length} of them, for ${formatCurrency(totalOf(settled))}.`;
      throw new Refusal(`${CHANGED} ${settled.length ? yours : 'Nothing was settled.'}`);
    }
  } finally {
    if (settled.length) await writeHistory(settlement, settled, at);
  }
}

const unsettled = (error: unknown) => Promise.reject(failedTo('mark collections settled', error));

const isOurs = (note: Note, { settledBy, referenceNumber }: Settlement) =>
  note.cod_settled && note.cod_settled_by === settledBy && note.cod_settlement_reference === referenceNumber;

const collectionsOf = ({ companyId, driverId }: Settlement) => ({
  company_id: companyId,
  driver_id: driverId,
  cod_collected: true,
});

async function readCollections(settlement: Settlement, ids: string[]): Promise<Note[]> {
  const read = (group: string[]) =>
    ask<Note[]>(
      'processCodSettlement',
      supabase.from('delivery_notes').select(COLUMNS).match(collectionsOf(settlement)).in('id', group),
    );
  return (await Promise.all(inGroups(ids).map(read))).flat();
}

/** Answers the notes that this has settled. */
async function markSettled(settlement: Settlement, ids: string[], at: string): Promise<Note[]> {
  const write = supabase
    .from('delivery_notes')
    .update({
      cod_settled: true,
      cod_settled_at: at,
      cod_settled_by: settlement.settledBy,
      cod_settlement_reference: settlement.referenceNumber,
    })
    .match({ ...collectionsOf(settlement), cod_settled: false })
    .in('id', ids)
    .select(COLUMNS);
  try {
    return await ask<Note[]>('processCodSettlement', write);
  } catch (error) {
    const notes = await readCollections(settlement, ids).catch(() => []);
    const landed = notes.filter(
      (note) => isOurs(note, settlement) && Date.parse(note.cod_settled_at ?? '') === Date.parse(at),
    );
    if (!landed.length) throw error;
    return landed;
  }
}

/** The notes are the record of the settlement: a history row that can't be written never fails it. */
async function writeHistory(settlement: Settlement, settled: Note[], at: string) {
  const row = {
    id: derivedId(
      settlement.driverId,
      `settlement ${settlement.referenceNumber} by ${settlement.settledBy} at ${at}`,
    ),
    company_id: settlement.companyId,
    driver_id: settlement.driverId,
    settled_amount: totalOf(settled),
    collections_count: settled.length,
    reference_number: settlement.referenceNumber,
    settled_by: settlement.settledBy,
    notes: settlement.notes,
  };
  const write = () => ask('processCodSettlement history', supabase.from('cod_settlements').upsert(row));
  await write()
    .catch((error) => isMissingTable(error) || write())
    .catch((error) => console.warn('Settlement table error:', error));
}
