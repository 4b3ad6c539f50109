import { dayMonthYear, dayOf, shortMonth } from '@/ui/dates';

const pad = (day: number) => String(day).padStart(2, '0');

/** "05 Mar". A plain date is that day everywhere; an instant is its day on this phone. */
export function shortDay(value: string): string {
  const date = dayOf(value) ?? new Date(value);
  return `${pad(date.getDate())} ${shortMonth(date)}`;
}

/** "05 Mar 2024" */
export function quoteDay(value: string): string {
  return `${shortDay(value)} ${(dayOf(value) ?? new Date(value)).getFullYear()}`;
}

/** "5 Mar 2024" by the first ten characters, whatever follows; a text that is no date stays as it is. */
export function orderDay(value?: string | null): string {
  if (!value) return '—';
  const date = dayOf(value.slice(0, 10));
  return date ? dayMonthYear(date) : value;
}
