/*
 * Words a deadline by its distance from `now` in whole minutes, testing the most overdue case
 * first.
 */
import { dayAndMonth } from './dates';

const MINUTE = 60_000;
/**
 * In minutes, unlike the `DAY` of `dates.ts`.
 */
const DAY = 24 * 60;

/** "2d overdue", "due in 3h", "due 5 Mar"; nothing without a date. */
export function dueText(dueAt: string | null, now = Date.now()): { text: string; overdue: boolean } | null {
  const due = dueAt ? new Date(dueAt) : null;
  if (!due || Number.isNaN(due.getTime())) return null;
  // Work 20 seconds late rounds to zero and still reads "due in 0m".
  const minutes = Math.round((due.getTime() - now) / MINUTE);
  if (minutes < -DAY) return { text: `${Math.floor(-minutes / DAY)}d overdue`, overdue: true };
  if (minutes < 0) return { text: `${Math.floor(-minutes / 60)}h overdue`, overdue: true };
  if (minutes < 60) return { text: `due in ${minutes}m`, overdue: false };
  if (minutes < DAY) return { text: `due in ${Math.floor(minutes / 60)}h`, overdue: false };
  return { text: `due ${dayAndMonth(due)}`, overdue: false };
}
