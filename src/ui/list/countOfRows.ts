import type { PagedState } from './pagedReader';

/** "340 invoices", or "50+ of 340 invoices" while the list is narrowed. Blank until the rows or the total have been read, and never "0" for what is unknown. */
export function countOfRows(
  what: string,
  { rows, status, atEnd }: Pick<PagedState<unknown>, 'rows' | 'status' | 'atEnd'>,
  total: number | undefined,
  isNarrowed: boolean,
): string {
  const shown = status === 'ready' ? rows.length : undefined;
  if (isNarrowed)
    return `${shown ?? '…'}${shown === undefined || atEnd ? '' : '+'} of ${total ?? '…'} ${what}`;
  const count = total ?? shown;
  return count === undefined ? ' ' : `${count} ${what}`;
}
