/*
 * Works out periods of whole days, written as YYYY-MM-DD with both ends included. The sums run in
 * UTC, where a day has a fixed length, so the server's time zone plays no part. Callers pass in
 * today, and periodOf hands presets on to presetDays.
 */
import type { Period } from '../claims/claims';

const DAY = 86_400_000;
const dayAt = (time: number) => new Date(time).toISOString().slice(0, 10);

export const shifted = (day: string, days: number) => dayAt(Date.parse(day) + days * DAY);

export const daysIn = ({ from, to }: Period) => (Date.parse(to) - Date.parse(from)) / DAY + 1;

/**
 * Today is one of the days: 7 days up to 2024-03-10 begin on 2024-03-04.
 */
export const lastDays = (today: string, days: number): Period => ({
  from: shifted(today, 1 - days),
  to: today,
});

/**
 * The way back through shifted refuses days that parsing would roll into the next month. The NaN
 * test must precede it, as toISOString throws on an invalid date.
 */
const isDay = (text: string) =>
  /^[12]\d{3}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text)) && shifted(text, 0) === text;

/** The days of a preset, on the company's calendar; a week begins on Monday. Null for what names no period. */
export function presetDays(preset: string, today: string): Period | null {
  // Sunday is 0 in getUTCDay; adding 6 makes it 6 days after Monday.
  const monday = shifted(today, -((new Date(today).getUTCDay() + 6) % 7));
  const first = `${today.slice(0, 7)}-01`;
  switch (preset) {
    case 'today':
      return lastDays(today, 1);
    case 'yesterday':
      return lastDays(shifted(today, -1), 1);
    case 'this_week':
      return { from: monday, to: today };
    case 'last_week':
      return lastDays(shifted(monday, -1), 7);
    case 'this_month':
      return { from: first, to: today };
    case 'last_month':
      return { from: `${shifted(first, -1).slice(0, 7)}-01`, to: shifted(first, -1) };
    case 'this_year':
      return { from: `${today.slice(0, 4)}-01-01`, to: today };
    default:
      return null;
  }
}

export function periodOf(query: URLSearchParams, today: string): Period | null {
  const [from, to] = [query.get('from') ?? '', query.get('to') ?? ''];
  const preset = query.get('preset') ?? (from ? 'custom' : 'this_month');
  if (preset !== 'custom') return presetDays(preset, today);
  return isDay(from) && isDay(to) && from <= to && daysIn({ from, to }) <= 366 ? { from, to } : null;
}
