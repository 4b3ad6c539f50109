import type { PagedState } from './pagedReader';

/**
 * The header's text for a list's length: "340 invoices", or "50+ of 340 invoices" while filters are set. Empty until the rows or the total
 * have been read, and never "0" for an unknown number.
 */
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
