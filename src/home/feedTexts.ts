/** Texts for amounts and dates from the assistant service, which may be missing or of another type: then they are null. */

import { numberOf, numberOrZero } from '@/app/backend/looseValues';
import { formatCurrency } from '@/ui/amounts/money';
import { dayAndMonth, dayMonthYear, dayOf } from '@/ui/time/dates';
import { counted } from '@/ui/words';

export function moneyOf(amount: unknown, currency?: string | null, format = formatCurrency): string | null {
  const number = numberOf(amount);
  return number === null ? null : format(number, currency || undefined);
}

/** A date without a time is the same day in every time zone. */
function dateOf(value: unknown): Date | null {
  if (typeof value !== 'string') return null;
  const date = value.length > 10 ? new Date(value) : dayOf(value);
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

export function shortDate(value: unknown, write = dayAndMonth): string | null {
  const date = dateOf(value);
  return date && write(date);
}

export const longDate = (value: unknown) => shortDate(value, dayMonthYear);

/** "3 items"; nothing for none. */
export const itemsText = (count: unknown) =>
  numberOrZero(count) > 0 ? counted(numberOrZero(count), 'item') : null;

/** For rows without an id of their own, in lists that are never reordered. */
export const keyed = <Row>(rows: readonly Row[]) => rows.map((row, index) => [index, row] as const);
