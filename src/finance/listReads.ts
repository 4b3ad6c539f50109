/*
 * Runs list requests under a time limit and turns a reported error into a thrown one. `readNewest`
 * adds order and range to a query that the caller has already filtered, then sends it through
 * `answerOf`.
 */
import { failedTo } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import type { PageResult } from '@/ui/list/readPages';
import type { ListedTransaction } from './transactionRows';

type Request = PromiseLike<{ data: unknown; error: unknown }>;

/** The answer within the time limit, or "Failed to fetch <what>: …". */
export async function answerOf<Data>(request: Request, label: string, what: string): Promise<Data> {
  // The limit is 15 seconds. The cast below checks nothing, so a caller that may get null must
  // allow for it in `Data`.
  const { data, error } = await withTimeout(request, 15_000, label);
  if (error) throw failedTo(`fetch ${what}`, error);
  return data as Data;
}

interface Sortable {
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): Sortable;
  range(from: number, to: number): Request;
}

/** One page of transactions, newest first. Pages count from 0. */
export async function readNewest(
  query: Sortable,
  { page, size, label, what }: { page: number; size: number; label: string; what: string },
): Promise<PageResult<ListedTransaction>> {
  // `range` includes both ends, hence the minus 1: page 1 of size 20 reads rows 20 to 39. The id
  // settles the order within a date.
  const request = query
    .order('transaction_date', { ascending: false, nullsFirst: false })
    .order('id', { ascending: false })
    .range(page * size, (page + 1) * size - 1);
  // The label counts from 1. A full page is taken to mean more, so a total of exactly 40 leads to
  // one last, empty page.
  const rows = (await answerOf<ListedTransaction[] | null>(request, `${label} ${page + 1}`, what)) ?? [];
  return { rows, hasMore: rows.length === size };
}
