import { supabase } from '@/app/backend/client';
import { isMissingColumn } from '@/app/backend/failures';
import { roundToCoin } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import type { DeliveryNoteRecord } from '../records';
import { readAllInTime } from '../requests';
import { deliveryNumber } from '../vocabulary';

/** Cash that a driver has taken at the door, as the driver's and the cashier's lists both show it. */
export interface Collection {
  id: string;
  delivery_number: string;
  customer_name: string;
  cod_amount: number;
  cod_collected_at: string;
  payment_method: string;
  invoice_number: string | null;
}

export interface CodCollection extends Collection {
  settlement_reference: string | null;
  is_settled: boolean;
  settled_at: string | null;
}

export type CollectedNote = DeliveryNoteRecord & { customer: { name: string | null } | null };

/** A query for the company's notes whose cash was collected, the newest first. */
export const collectedNotes = (companyId: string, moreColumns = '') =>
  supabase
    .from('delivery_notes')
    .select(
      `id, dn_number, customer:customers(name), cod_collected_amount, cod_collected_at, cod_payment_method, invoice_id${moreColumns}`,
    )
    .match({ company_id: companyId, cod_collected: true })
    .order('cod_collected_at', { ascending: false });

export const collectionOf = (note: CollectedNote): Collection => ({
  id: note.id,
  delivery_number: deliveryNumber(note),
  customer_name: note.customer?.name || 'Unknown',
  cod_amount: Number(note.cod_collected_amount ?? 0),
  cod_collected_at: note.cod_collected_at ?? '',
  payment_method: note.cod_payment_method || 'cash',
  invoice_number: note.invoice_number || null,
});

/** The cashier's list does without these, since a backend may lack them. */
const OWN_COLUMNS = ', invoice_number, cod_settled, cod_settled_at, cod_settlement_reference';

/**
 * The cash that this user has collected, also on notes assigned to another driver. Empty on a backend without the columns for
 * it.
 */
export async function getDriverCollections(driverId: string, companyId: string): Promise<CodCollection[]> {
  try {
    const notes = await readAllInTime<CollectedNote>('getDriverCollections', () =>
      collectedNotes(companyId, OWN_COLUMNS).eq('cod_collected_by', driverId),
    );
    return notes.map((note) => ({
      ...collectionOf(note),
      settlement_reference: note.cod_settlement_reference,
      is_settled: !!note.cod_settled,
      settled_at: note.cod_settled_at,
    }));
  } catch (error) {
    if (isMissingColumn(error)) {
      console.log('COD columns not found - migration may be pending');
      return [];
    }
    console.error('Error fetching driver collections:', error);
    throw error;
  }
}

export function summaryOf(collections: CodCollection[]) {
  const total_collected = roundedSumBy(collections, ({ cod_amount }) => cod_amount);
  const total_settled = roundedSumBy(collections, ({ cod_amount, is_settled }) =>
    is_settled ? cod_amount : 0,
  );
  return {
    total_collected,
    total_settled,
    total_unsettled: roundToCoin(total_collected - total_settled),
    total_deliveries: collections.length,
    collections_count: collections.length,
    last_collection_at: collections[0]?.cod_collected_at ?? null,
  };
}

export type CodCollectionSummary = ReturnType<typeof summaryOf>;

/** No screen uses it yet. */
export const getDriverCollectionSummary = async (driverId: string, companyId: string) =>
  summaryOf(await getDriverCollections(driverId, companyId));
