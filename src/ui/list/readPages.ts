import type { Page } from './pagedReader';

/** One page of a list that is read on; a page that came back full is followed by another, perhaps empty. */
export interface PageResult<Row> {
  rows: Row[];
  hasMore: boolean;
}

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
