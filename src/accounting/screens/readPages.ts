import type { Page } from '@/ui/list/pagedReader';
import type { PageResult } from '../pages';

/** The rows from `offset` on, out of a backend read that answers pages of a fixed size. */
export async function readPages<Row>(
  { offset, limit }: Page,
  pageSize: number,
  fetchPage: (page: number) => Promise<PageResult<Row>>,
): Promise<Row[]> {
  const first = Math.floor(offset / pageSize);
  const count = Math.ceil((offset + limit) / pageSize) - first;
  const pages = await Promise.all(Array.from({ length: count }, (_, index) => fetchPage(first + index)));
  const skipped = offset - first * pageSize;
  return pages.flatMap(({ rows }) => rows).slice(skipped, skipped + limit);
}
