/**
 * Dates and instants as short English texts, on this phone's clock. A plain "YYYY-MM-DD" is that calendar day everywhere.
 * What is no date gives an empty text.
 */
export type DateLike = string | number | Date | null;

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
export const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
] as const;

/** The local midnight of a "YYYY-MM-DD"; none when the text names no real day. */
export function dayOf(text: string): Date | null {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text)?.map(Number) ?? [];
  if (year === undefined || month === undefined || day === undefined) return null;
  const date = new Date(year, month - 1, day);
  return date.getMonth() === month - 1 && date.getDate() === day ? date : null;
}

/** The one reading of a date: a plain day is its local midnight. */
export const readDate = (value: DateLike) =>
  (typeof value === 'string' ? dayOf(value) : null) ?? new Date(value ?? NaN);
const isDate = (date: Date) => !Number.isNaN(date.getTime());
const dayStart = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate());

export const shortMonth = (date: Date): string => (MONTHS[date.getMonth()] ?? '').slice(0, 3);

/** "7 Mar" */
export const dayAndMonth = (date: Date): string => `${date.getDate()} ${shortMonth(date)}`;

/** "7 Mar 2025" */
export const dayMonthYear = (date: Date): string => `${dayAndMonth(date)} ${date.getFullYear()}`;

/** "7 Mar" for a plain day; any other text stays as it is. */
export function shortDay(day: string): string {
  const date = dayOf(day);
  return date ? dayAndMonth(date) : day;
}

/** "Mar 7" */
export function formatShortDate(value: DateLike): string {
  const date = readDate(value);
  return isDate(date) ? `${shortMonth(date)} ${date.getDate()}` : '';
}

/** "Mar 07, 25" */
export function formatDayWithYear(value: DateLike): string {
  const date = readDate(value);
  const [day, year] = [date.getDate(), date.getFullYear() % 100].map((part) => String(part).padStart(2, '0'));
  return isDate(date) ? `${shortMonth(date)} ${day}, ${year}` : '';
}

/** "Mar 2025" */
export function formatMonthAndYear(value: DateLike): string {
  const date = readDate(value);
  return isDate(date) ? `${shortMonth(date)} ${date.getFullYear()}` : '';
}

/** "March 7, 2025" */
export function formatFullDate(value: DateLike): string {
  const date = readDate(value);
  return isDate(date) ? `${MONTHS[date.getMonth()]} ${date.getDate()}, ${date.getFullYear()}` : '';
}

/** "4:05 PM" */
export function formatTime(value: DateLike): string {
  const date = readDate(value);
  if (!isDate(date)) return '';
  const hour = date.getHours();
  return `${hour % 12 || 12}:${String(date.getMinutes()).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** "Mar 7, 4:05 PM" */
export function formatDateTime(value: DateLike): string {
  const date = readDate(value);
  return isDate(date) ? `${formatShortDate(date)}, ${formatTime(date)}` : '';
}

/** "just now", "5m ago", "yesterday" …, and the short date from a week on. */
export function formatRelativeTime(value: DateLike): string {
  const date = readDate(value);
  if (!isDate(date)) return '';
  const elapsed = Date.now() - date.getTime();
  if (elapsed < MINUTE) return 'just now';
  if (elapsed < HOUR) return `${Math.floor(elapsed / MINUTE)}m ago`;
  if (elapsed < DAY) return `${Math.floor(elapsed / HOUR)}h ago`;
  if (elapsed < 2 * DAY) return 'yesterday';
  return elapsed < 7 * DAY ? `${Math.floor(elapsed / DAY)}d ago` : formatShortDate(date);
}

/** "overdue", "today", "tomorrow", "in 3 days", and the short date from a week on. */
export function formatDueDate(value: DateLike): string {
  const due = readDate(value);
  if (!isDate(due)) return '';
  // A day on which the clock changes is an hour shorter or longer.
  const days = Math.round((dayStart(due).getTime() - dayStart(new Date()).getTime()) / DAY);
  if (days < 0) return 'overdue';
  if (days === 0) return 'today';
  if (days === 1) return 'tomorrow';
  return days < 7 ? `in ${days} days` : formatShortDate(due);
}

export const isPast = (value: DateLike): boolean => readDate(value).getTime() < Date.now();

export const isToday = (value: DateLike): boolean =>
  dayStart(readDate(value)).getTime() === dayStart(new Date()).getTime();

/** The first day of the month that lies so many months after the day's. */
export const monthFrom = (day: Date, months = 0) => new Date(day.getFullYear(), day.getMonth() + months, 1);
