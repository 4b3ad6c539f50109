/*
 * Reads the cash that drivers have collected but not yet settled: summed per driver, listed for
 * one driver, or matched to one customer's amount. The sums come from a database procedure, or
 * from grouping the notes here where that procedure is missing. The list for one driver takes a
 * second read for invoice numbers, and a failure of that read costs the numbers but not the list.
 */
import { supabase } from '@/app/backend/client';
import { failedTo, fallBackOn, isMissingProcedure, messageOf } from '@/app/backend/failures';
import { inGroups } from '@/app/backend/inGroups';
import { dataOf } from '@/app/backend/requests';
import { roundToCoin, smallestCoin } from '@/ui/amounts/money';
import {
  type CollectedNote,
  type Collection,
  collectedNotes,
  collectionOf,
} from '../collections/driverCollections';
import type { DeliveryNoteRecord } from '../records';
import { readAllInTime } from '../requests';
import { deliveryNumber } from '../vocabulary';

export interface UnsettledDriverSummary {
  driver_id: string;
  driver_name: string;
  driver_email: string | null;
  total_unsettled: number;
  unsettled_count: number;
  last_collection_at: string | null;
}

export type UnsettledCollection = Collection;

export async function fetchUnsettledDrivers(companyId: string): Promise<UnsettledDriverSummary[]> {
  // The order of the two handlers matters: the first replaces a missing procedure with the
  // grouping, and the second words whatever error is left, including one from the grouping itself.
  const drivers = await dataOf<UnsettledDriverSummary[] | null>(
    supabase.rpc('get_drivers_with_unsettled_cod', { p_company_id: companyId }),
    'fetchUnsettledDrivers',
  )
    .catch(fallBackOn(isMissingProcedure, () => groupOnThePhone(companyId)))
    .catch((error) => Promise.reject(failedTo('load unsettled drivers', error)));
  return drivers ?? [];
}

/**
 * `driver_id` can be required here because the query leaves out notes without a driver.
 */
type Held = DeliveryNoteRecord & {
  driver_id: string;
  driver: { name: string | null; email: string | null } | null;
};

async function groupOnThePhone(companyId: string): Promise<UnsettledDriverSummary[]> {
  // Newest first with empty dates last, which the loop below needs to find each driver's latest
  // collection.
  const notes = await readAllInTime<Held>('fetchUnsettledDrivers fallback', () =>
    supabase
      .from('delivery_notes')
      .select(
        'id, driver_id, cod_collected_amount, cod_collected_at, driver:users!delivery_notes_driver_id_fkey(name, email)',
      )
      .match({ company_id: companyId, cod_collected: true, cod_settled: false })
      .not('driver_id', 'is', null)
      .order('cod_collected_at', { ascending: false, nullsFirst: false }),
  );
  const drivers = new Map<string, UnsettledDriverSummary>();
  for (const { driver_id, driver, cod_collected_amount, cod_collected_at } of notes) {
    const known = drivers.get(driver_id);
    // Notes of 100 and then 50 leave one entry with a total of 150 and a count of 2. The date
    // stays that of the first note met, the newest, so changing the order of the read would change
    // `last_collection_at`. Rounding at each step keeps fractions from piling up in the sum.
    drivers.set(driver_id, {
      driver_id,
      driver_name: driver?.name || 'Unknown',
      driver_email: driver?.email || null,
      total_unsettled: roundToCoin((known?.total_unsettled ?? 0) + Number(cod_collected_amount ?? 0)),
      unsettled_count: (known?.unsettled_count ?? 0) + 1,
      last_collection_at: known?.last_collection_at ?? cod_collected_at,
    });
  }
  // The driver who holds the most cash comes first.
  return [...drivers.values()].sort((one, other) => other.total_unsettled - one.total_unsettled);
}

/** The cash on the notes assigned to this driver, the newest first. */
export async function fetchDriverUnsettledCollections(
  companyId: string,
  driverId: string,
): Promise<UnsettledCollection[]> {
  const notes = await readAllInTime<CollectedNote>('fetchDriverUnsettledCollections', () =>
    collectedNotes(companyId).match({ driver_id: driverId, cod_settled: false }),
  ).catch((error) => Promise.reject(failedTo('load driver collections', error)));
  // Notes without an invoice drop out through the empty array, and the set asks for an invoice
  // shared by several notes just once.
  const numbers = await invoiceNumbers(companyId, [
    ...new Set(notes.flatMap(({ invoice_id }) => invoice_id ?? [])),
  ]);
  // An invoice number that was not found becomes null, and the collection stays in the list.
  return notes.map((note) => ({
    ...collectionOf(note),
    invoice_number: numbers.get(note.invoice_id ?? '') || null,
  }));
}

/** The number of a delivery at which a driver has taken just this amount from the customer, and still has it. */
export async function deliveryOfUnsettledCash(companyId: string, customerId: string, amount: number) {
  // Matches within half a coin on either side instead of by equality, so a small fraction in a
  // computed amount does no harm. With a smallest coin of 0.01, an amount of 25 finds notes above
  // 24.995 and below 25.005.
  const [note] = await dataOf<CollectedNote[]>(
    collectedNotes(companyId)
      .match({ customer_id: customerId, cod_settled: false })
      .gt('cod_collected_amount', amount - smallestCoin() / 2)
      .lt('cod_collected_amount', amount + smallestCoin() / 2)
      .limit(1),
  );
  // Gives undefined when no note matches.
  return note && deliveryNumber(note);
}

async function invoiceNumbers(companyId: string, ids: string[]): Promise<Map<string, string>> {
  // Each group catches its own failure, so one failed group leaves the numbers from the others in
  // place.
  const read = (group: string[]) =>
    dataOf<{ id: string; invoice_number: string }[]>(
      supabase.from('invoices').select('id, invoice_number').eq('company_id', companyId).in('id', group),
      'fetchDriverUnsettledCollections invoices',
    ).catch((error) => {
      console.warn('Failed to resolve invoice numbers:', messageOf(error));
      return [];
    });
  const invoices = await Promise.all(inGroups(ids).map(read));
  return new Map(invoices.flat().map(({ id, invoice_number }) => [id, invoice_number]));
}
