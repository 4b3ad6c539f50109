/*
 * Reads the history of settlements one page at a time, with the names of driver and cashier joined
 * in. A search first looks up the drivers whose names match, then asks for settlements that carry
 * the text in their reference or belong to one of those drivers. Rows then pass through `entryOf`,
 * which fills the gaps. A missing table reads as an empty history, while other failures reach the
 * caller.
 */
import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { failedTo, isMissingTable, isNoNetwork } from '@/app/backend/failures';
import { dataOf } from '@/app/backend/requests';
import { cleanSearchText, holdsTextOrPointsAt } from '@/app/backend/searchText';
import type { PageResult } from '@/ui/list/readPages';
import type { CodSettlementRecord } from '../records';

export const SETTLEMENT_PAGE_SIZE = 50;

export interface CodSettlementEntry
  extends Omit<CodSettlementRecord, 'company_id' | 'settled_by' | 'reference_number'> {
  reference_number: string | null;
  driver_name: string;
  settled_by_name: string;
}

/**
 * Either joined user may be null, and so may the name, which is why `entryOf` has a fallback for
 * both.
 */
type Row = CodSettlementRecord & Record<'driver' | 'cashier', { name: string | null } | null>;

/** The newest first; the search is for a reference or a driver's name. */
export async function fetchSettlementPage(
  companyId: string,
  page: number,
  search = '',
): Promise<PageResult<CodSettlementEntry>> {
  const text = cleanSearchText(search);
  let query = supabase
    .from('cod_settlements')
    .select(`id, driver_id, settled_amount, collections_count, reference_number, notes, settled_at,
      driver:users!cod_settlements_driver_id_fkey(name), cashier:users!cod_settlements_settled_by_fkey(name)`)
    .eq('company_id', companyId);
  if (text) {
    const drivers = await driversCalled(companyId, text);
    query = query.or(holdsTextOrPointsAt(['reference_number'], text, { driver_id: drivers }));
  }
  // Pages count from zero and `range` includes both ends, so page 2 asks for rows 100 to 149. The
  // order by id settles ties in `settled_at`; without it a row could show up on two pages or on
  // none.
  const first = page * SETTLEMENT_PAGE_SIZE;
  const rows = await dataOf<Row[]>(
    query
      .order('settled_at', { ascending: false })
      .order('id', { ascending: false })
      .range(first, first + SETTLEMENT_PAGE_SIZE - 1),
    `fetchSettlementPage ${page + 1}`,
  ).catch((error) => (isMissingTable(error) ? [] : Promise.reject(failedTo('load settlements', error))));
  // A full page is taken to mean that more follow. With exactly 50 settlements the next page is
  // read and comes back empty.
  return { rows: rows.map(entryOf), hasMore: rows.length === SETTLEMENT_PAGE_SIZE };
}

async function driversCalled(companyId: string, text: string): Promise<string[]> {
  // At most 50 drivers are matched. Without a network the whole search fails; after other failures
  // it goes on by reference alone.
  const users = await dataOf<{ id: string }[]>(
    usersOf(companyId, 'id').ilike('name', `%${text}%`).limit(50),
    'fetchSettlementPage drivers',
  ).catch((error) => (isNoNetwork(error) ? Promise.reject(error) : []));
  return users.map(({ id }) => id);
}

const entryOf = ({ driver, cashier, ...row }: Row): CodSettlementEntry => ({
  ...row,
  settled_amount: Number(row.settled_amount ?? 0),
  collections_count: row.collections_count ?? 0,
  reference_number: row.reference_number || null,
  notes: row.notes || null,
  driver_name: driver?.name || 'Unknown',
  settled_by_name: cashier?.name || 'Unknown',
});
