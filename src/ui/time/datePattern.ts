import { type DateLike, MONTHS, readDate } from './dates';

const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const two = (value: number) => String(value).padStart(2, '0');

/** Longer fields stand before those that they begin with. */
const FIELDS: Record<string, (date: Date) => string | number | undefined> = {
  yyyy: (date) => date.getFullYear(),
  yy: (date) => two(date.getFullYear() % 100),
  MMMM: (date) => MONTHS[date.getMonth()],
  MMM: (date) => MONTHS[date.getMonth()]?.slice(0, 3),
  EEEE: (date) => WEEKDAYS[date.getDay()],
  EEE: (date) => WEEKDAYS[date.getDay()]?.slice(0, 3),
  dd: (date) => two(date.getDate()),
  d: (date) => date.getDate(),
  HH: (date) => two(date.getHours()),
  hh: (date) => two(date.getHours() % 12 || 12),
  h: (date) => date.getHours() % 12 || 12,
  mm: (date) => two(date.getMinutes()),
  ss: (date) => two(date.getSeconds()),
  a: (date) => (date.getHours() < 12 ? 'AM' : 'PM'),
};
const FIELD = new RegExp(Object.keys(FIELDS).join('|'), 'g');

/** A date in a form that `dates.ts` has no name for, such as "EEEE, MMM d". It reads its value as the others do. */
export function formatPattern(value: DateLike, pattern: string): string {
  const date = readDate(value);
  return Number.isNaN(date.getTime()) ? '' : pattern.replace(FIELD, (field) => String(FIELDS[field]?.(date)));
}
