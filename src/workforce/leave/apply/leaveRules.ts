import { daysBetween } from '@/app/company/tenantClock';
import type { FeatherName } from '@/ui/iconName';
import { formatPattern } from '@/ui/time/datePattern';
import { counted } from '@/ui/words';
import type { LeaveBalanceRecord, LeaveTypeRecord } from '../../records';

/** The days from Monday to Friday between two dates, both included. Holidays and the roster play no part. */
export function workingDays(start: string, end: string): number {
  const days = daysBetween(start, end) + 1;
  if (!(days > 0)) return 0;
  const first = new Date(start).getUTCDay();
  const rest = Array.from({ length: days % 7 }, (_, day) => (first + day) % 7);
  return 5 * Math.floor(days / 7) + rest.filter((weekday) => weekday !== 0 && weekday !== 6).length;
}

/** Those that the balances of a year are charged with. */
export const workingDaysIn = (year: string, start: string, end: string) =>
  workingDays(start, end.startsWith(year) ? end : `${year}-12-31`);

export const daySpan = (start: string, end: string) =>
  [...new Set([start, end])].map((date) => formatPattern(date, 'MMM d, yyyy')).join(' — ');

export interface LeaveBalanceSummary {
  leave_type_id: string;
  entitled: number;
  used: number;
  remaining: number;
}

/** A worker without balances has none of each type. */
export function balanceSummaries(
  types: LeaveTypeRecord[],
  balances: LeaveBalanceRecord[],
): LeaveBalanceSummary[] {
  if (!balances.length)
    return types.map(({ id }) => ({ leave_type_id: id, entitled: 0, used: 0, remaining: 0 }));
  // Types that are no longer offered come last.
  const places = new Map(types.map(({ id }, place) => [id, place]));
  const place = ({ leave_type_id }: LeaveBalanceRecord) => places.get(leave_type_id) ?? types.length;
  return [...balances]
    .sort((a, b) => place(a) - place(b))
    .map(({ leave_type_id, opening_balance, accrued, used, current_balance }) => ({
      leave_type_id,
      entitled: (opening_balance ?? 0) + (accrued ?? 0),
      used: used ?? 0,
      remaining: Math.max(current_balance ?? 0, 0),
    }));
}

/** Of a leave that nothing is granted for, what was taken says more than what is left. */
export const balanceFigure = ({ entitled, used, remaining }: LeaveBalanceSummary) =>
  entitled <= 0 && used > 0 ? { days: used, word: 'taken' } : { days: remaining, word: 'remaining' };

/** Advice only: the worker may always send. */
export function balanceWarning(
  type: Pick<LeaveTypeRecord, 'name' | 'is_paid'>,
  balance: LeaveBalanceSummary | undefined,
  days: number,
): string | null {
  if (!balance || balance.entitled <= 0 || days <= balance.remaining || type.is_paid === false) return null;
  return `You have ${counted(balance.remaining, 'day')} remaining for ${type.name}. Submit anyway?`;
}

const LEAVE_TYPE_ICONS: Record<string, FeatherName> = {
  AL: 'sun',
  ANNUAL: 'sun',
  SL: 'thermometer',
  SICK: 'thermometer',
  UL: 'briefcase',
  UNPAID: 'briefcase',
  EL: 'alert-triangle',
  EMERGENCY: 'alert-triangle',
  ML: 'heart',
  MATERNITY: 'heart',
  PL: 'heart',
  PATERNITY: 'heart',
};

export function typeLook(type: LeaveTypeRecord | undefined) {
  const color = type?.color || '#6B7280';
  const icon = LEAVE_TYPE_ICONS[type?.code?.toUpperCase() ?? ''] ?? 'calendar';
  return { label: type?.name ?? 'Leave', icon, color, background: `${color}20` };
}
