/** No screen uses this file yet. */

import { failedTo } from '@/app/backend/failures';

/** One page of a list whose length is known. Pages count from 1. */
export interface NumberedPage<Row> {
  data: Row[];
  total: number;
  page: number;
  pageSize: number;
  totalPages: number;
}

export interface PageNumber {
  page?: number;
  pageSize?: number;
}

interface Query extends PromiseLike<{ count: number | null; error: unknown }> {
  range(from: number, to: number): PromiseLike<{ data: unknown; error: unknown }>;
}

export const numberedPage = <Row>(
  data: Row[],
  total: number,
  page: number,
  pageSize: number,
): NumberedPage<Row> => ({ data, total, page, pageSize, totalPages: Math.ceil(total / pageSize) });

/** Counts the rows that `select` finds, then reads the page's part of them, in the order that it gives. */
export async function readNumberedPage<Row>(
  what: 'accounts' | 'transactions',
  page: number,
  pageSize: number,
  select: (columns: string, options?: { count: 'exact'; head: true }) => Query,
  columns: string,
): Promise<NumberedPage<Row>> {
  const counted = await select('id', { count: 'exact', head: true });
  if (counted.error) throw failedTo(`count ${what}`, counted.error);
  const total = counted.count ?? 0;
  if (!total) return numberedPage<Row>([], 0, page, pageSize);

  const first = (page - 1) * pageSize;
  const last = Math.min(first + pageSize - 1, total - 1);
  if (first > last) return numberedPage<Row>([], total, page, pageSize);
  const { data, error } = await select(columns).range(first, last);
  if (error) throw failedTo(`fetch ${what}`, error);
  return numberedPage(data as Row[], total, page, pageSize);
}
