/*
 * Reads delivery notes for the list: counts for the tabs, pages in driving order, and the results
 * of a search. The queries all start from `notes`, which ties them to the company and, where
 * given, to a driver and a status. Without a search, `fetchDeliveryPage` joins two queries into
 * one continuous list. With one, `fetchSearchEntries` brings the texts, `idsMatching` picks the
 * ids on the phone, and `fetchDeliveriesById` reads the notes of one page of them.
 */
import { supabase } from '@/app/backend/client';
import { noneWithoutTable } from '@/app/backend/failures';
import { inGroups } from '@/app/backend/inGroups';
import { dataOf, withTimeout } from '@/app/backend/requests';
import type { Page } from '@/ui/list/pagedReader';
import { readAllInTime, TIME_LIMIT } from '../requests';
import { inRouteOrder } from '../route/openStops';
import { ASSIGNABLE_STATUSES } from '../statusRules';
import { deliveryNumber } from '../vocabulary';
import { type DeliveryListItem, listItemOf, NOTE_WITH_PARTIES, type NoteWithParties } from './listItem';

/**
 * Apart from "all", these are compared with the status column, so they must be spelled as it
 * stores them. The chips stand in this order.
 */
export const STATUS_TABS = [
  'all',
  'ready',
  'pending',
  'assigned',
  'in_transit',
  'delivered',
  'failed',
] as const;
export type StatusTab = (typeof STATUS_TABS)[number];

/** Whose notes: a driver's, or without one the whole company's. */
interface Scope {
  companyId: string;
  driverId?: string;
}

/**
 * An array in a template is joined with commas, which gives the bracketed list that the backend's
 * `in` filter takes.
 */
const OPEN = `(${[...ASSIGNABLE_STATUSES, 'in_transit']})`;

/**
 * Spreading `undefined` or `false` adds no key, so an absent driver or the "all" tab adds no
 * filter.
 */
const notes = (
  { companyId, driverId }: Scope,
  tab: StatusTab,
  columns: string,
  options?: { count: 'exact'; head: true },
) =>
  supabase
    .from('delivery_notes')
    .select(columns, options)
    .match({
      company_id: companyId,
      ...(driverId && { driver_id: driverId }),
      ...(tab !== 'all' && { status: tab }),
    });

/**
 * `head` asks for the number alone, without rows.
 */
const COUNT = { count: 'exact', head: true } as const;

/**
 * `throwOnError` makes a failed request reject; otherwise its missing count would pass for 0.
 */
async function countOf(query: ReturnType<typeof notes>): Promise<number> {
  const { count } = await withTimeout(query.throwOnError(), TIME_LIMIT, 'countDeliveries');
  return count ?? 0;
}

/**
 * One request for each tab, all at once; if one fails, the whole call fails.
 */
export async function fetchStatusCounts(scope: Scope): Promise<Record<StatusTab, number>> {
  const counts = await Promise.all(
    STATUS_TABS.map(async (tab) => [tab, await countOf(notes(scope, tab, 'id', COUNT))]),
  );
  return Object.fromEntries(counts);
}

/**
 * What is open or planned from today on, in driving order, and behind it what is past, the latest first: today's stops never
 * stand behind years of deliveries.
 */
export async function fetchDeliveryPage(
  scope: Scope,
  tab: StatusTab,
  today: string,
  { offset, limit }: Page,
): Promise<DeliveryListItem[]> {
  // This and the filter of `past` must stay exact opposites, or a note would show twice or not at
  // all. In SQL a null status is neither in a list nor outside it, so it is named here, and `not
  // in` keeps it out of the past.
  const isCurrent = `status.is.null,status.in.${OPEN},delivery_date.gte.${today}`;
  // The id settles ties, so that a note doesn't change pages between reads. `range` includes its
  // end: 10 rows from 20 are 20 to 29.
  const read = (query: ReturnType<typeof notes>, from: number, count: number) =>
    dataOf<NoteWithParties[]>(query.order('id').range(from, from + count - 1), 'loadDeliveries').catch(
      noneWithoutTable,
    );

  const current = await read(inRouteOrder(notes(scope, tab, NOTE_WITH_PARTIES).or(isCurrent)), offset, limit);
  if (current.length === limit) return current.map(listItemOf);
  // How many past notes earlier pages have shown. With 25 current notes and pages of 10, offset 20
  // gives 5 current and the first 5 past ones; offset 30 finds none current, and 30 - 25 = 5 is
  // where the past goes on.
  const skipped =
    offset && !current.length ? offset - (await countOf(notes(scope, tab, 'id', COUNT).or(isCurrent))) : 0;
  const past = notes(scope, tab, NOTE_WITH_PARTIES)
    .not('status', 'in', OPEN)
    .or(`delivery_date.lt.${today},delivery_date.is.null`)
    .order('delivery_date', { ascending: false, nullsFirst: false });
  // Current notes may have been added before the count, which would make `skipped` negative.
  return [...current, ...(await read(past, Math.max(skipped, 0), limit - current.length))].map(listItemOf);
}

/** The texts by which a note can be found. They come from three tables, so the phone searches them and not the backend. */
export interface SearchEntry {
  id: string;
  status: string;
  words: string[];
}

/** Of all notes, the latest first. */
export async function fetchSearchEntries(scope: Scope): Promise<SearchEntry[]> {
  const rows = await readAllInTime<NoteWithParties>('searchDeliveries', () =>
    notes(
      scope,
      'all',
      'id, dn_number, status, order:sales_orders(order_number), customer:customers(name)',
    ).order('delivery_date', {
      ascending: false,
      nullsFirst: false,
    }),
  ).catch(noneWithoutTable);
  return rows.map((row) => ({
    id: row.id,
    status: row.status,
    words: [deliveryNumber(row), row.customer?.name, row.order?.order_number].map(
      (word) => word?.toLowerCase() ?? '',
    ),
  }));
}

/**
 * Finds the text anywhere in a word and keeps the order of the entries. Their words are already in
 * lower case, so only the search is lowered here.
 */
export function idsMatching(entries: SearchEntry[], tab: StatusTab, search: string): string[] {
  const text = search.toLowerCase();
  return entries
    .filter(
      ({ status, words }) => (tab === 'all' || status === tab) && words.some((word) => word.includes(text)),
    )
    .map(({ id }) => id);
}

/** In the order of the ids. */
export async function fetchDeliveriesById(scope: Scope, ids: string[]): Promise<DeliveryListItem[]> {
  const read = (group: string[]) =>
    dataOf<NoteWithParties[]>(notes(scope, 'all', NOTE_WITH_PARTIES).in('id', group), 'loadDeliveries');
  // The groups answer in the backend's order, so the notes are looked up by id to restore the
  // wanted one.
  const found = new Map(
    (await Promise.all(inGroups(ids).map(read))).flat().map((note) => [note.id, listItemOf(note)]),
  );
  // An id whose note is no longer found is dropped, which can leave a page short.
  return ids.flatMap((id) => found.get(id) ?? []);
}
