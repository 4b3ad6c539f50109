import { formatPattern } from '@/ui/time/datePattern';
import { dayMonthYear, dayOf } from '@/ui/time/dates';

/** "05 Mar". A plain date is that day everywhere; an instant is its day on this phone. */
export const quoteDayAndMonth = (value: string) => formatPattern(value, 'dd MMM');

/** "05 Mar 2024" */
export const quoteDay = (value: string) => formatPattern(value, 'dd MMM yyyy');

/** "5 Mar 2024" by the first ten characters, whatever follows; a text that is no date stays as it is. */
export function orderDay(value?: string | null): string {
  if (!value) return '—';
  const date = dayOf(value.slice(0, 10));
  return date ? dayMonthYear(date) : value;
}
