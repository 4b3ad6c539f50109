/*
 * Reads one page of an already filtered transaction query, adding the order and the range and
 * sending it through `dataOf`.
 */
import { dataOf, type Query } from '@/app/backend/requests';
import type { PageResult } from '@/ui/list/readPages';
import type { ListedTransaction } from './transactionRows';

interface Sortable {
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): Sortable;
  range(from: number, to: number): Query;
}

/** One page of transactions, newest first. Pages count from 0. */
export async function readNewest(
  query: Sortable,
  { page, size, label, what }: { page: number; size: number; label: string; what: string },
): Promise<PageResult<ListedTransaction>> {
  // Date, then time of entry, then id: without a settled order, rows of the same day could repeat
  // or go missing between pages. Undated rows come last.
  const request = query
    .order('transaction_date', { ascending: false, nullsFirst: false })
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .range(page * size, (page + 1) * size - 1);
  const rows = (await dataOf<ListedTransaction[] | null>(request, `${label} ${page + 1}`, what)) ?? [];
  // A short or empty page ends the list.
  return { rows, hasMore: rows.length === size };
}
