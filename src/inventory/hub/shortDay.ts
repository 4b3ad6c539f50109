/*
 * Writes a date as day and short month in the device's time zone, optionally with two year digits.
 */
import { shortMonth } from '@/ui/dates';

/** "05 Mar" */
export const shortDay = (date: Date) => `${String(date.getDate()).padStart(2, '0')} ${shortMonth(date)}`;

/** "05 Mar 24" */
export function shortDayAndYear(instant: string) {
  const date = new Date(instant);
  return `${shortDay(date)} ${String(date.getFullYear()).slice(-2)}`;
}
