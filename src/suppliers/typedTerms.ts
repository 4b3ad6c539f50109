import { readTypedNumber } from '@/ui/fields/typedNumber';

/** The largest whole number that the database takes. */
const LARGEST = 2 ** 31 - 1;

export const textOf = (stored?: number | null, otherwise = '') => String(stored ?? otherwise);

/** Empty, or a number that days, months or pieces can be. */
export function isCount(text: string): boolean {
  const read = readTypedNumber(text);
  return read === null ? !text.trim() : read >= 0 && read <= LARGEST;
}

export function countOf(text: string): number | null {
  const read = readTypedNumber(text);
  return read === null ? null : Math.trunc(read);
}

/**
 * Reads a typed number of days. An empty field or a typed 0 gives the `usual` days; a stored 0 that nobody has changed stays.
 */
export const daysOf = (text: string, usual: number, stored?: number | null) =>
  stored === 0 && text === '0' ? 0 : countOf(text) || usual;
