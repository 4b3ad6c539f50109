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

/** The working days of a leave that fall into one calendar year. */
const workingDaysIn = (year: number, start: string, end: string) => {
  const [first, last] = [`${year}-01-01`, `${year}-12-31`];
  return workingDays(start > first ? start : first, end < last ? end : last);
};

export const daySpan = (start: string, end: string) =>
  [...new Set([start, end])].map((date) => formatPattern(date, 'MMM d, yyyy')).join(' — ');

interface LeaveBalanceSummary {
  leave_type_id: string;
  entitled: number;
  used: number;
  remaining: number;
}

/** The balances in the order of the leave types. A worker without any gets a zero for each type. */
export function balanceSummaries(
  types: LeaveTypeRecord[],
  balances: LeaveBalanceRecord[],
): LeaveBalanceSummary[] {
  if (!balances.length)
    return types.map(({ id }) => ({ leave_type_id: id, entitled: 0, used: 0, remaining: 0 }));
  // Types that are no longer offered come last.
  const places = new Map(types.map(({ id }, place) => [id, place]));
  const place = ({ leave_type_id }: LeaveBalanceRecord) => places.get(leave_type_id) ?? types.length;
  return [...balances].sort((a, b) => place(a) - place(b)).map(summaryOf);
}

const summaryOf = (balance: LeaveBalanceRecord): LeaveBalanceSummary => ({
  leave_type_id: balance.leave_type_id,
  entitled: (balance.opening_balance ?? 0) + (balance.accrued ?? 0),
  used: balance.used ?? 0,
  remaining: Math.max(balance.current_balance ?? 0, 0),
});

/** The figure on a balance card: the days remaining, or the days taken for a type without a yearly allowance. */
export const balanceFigure = ({ entitled, used, remaining }: LeaveBalanceSummary) =>
  entitled <= 0 && used > 0 ? { days: used, word: 'taken' } : { days: remaining, word: 'remaining' };

interface AskedLeave {
  type: Pick<LeaveTypeRecord, 'id' | 'name' | 'is_paid'>;
  start: string;
  end: string;
}

/**
 * The question before a leave that is longer than what is left of its type, or null. Each day counts against its own year; a year
 * that has no balance yet is measured by this one's. Advice only: the worker may always send.
 */
export function balanceWarning(
  { type, start, end }: AskedLeave,
  balances: LeaveBalanceRecord[],
  thisYear: number,
): string | null {
  if (type.is_paid === false) return null;
  const ofYear = (year: number) =>
    balances.find((balance) => balance.leave_type_id === type.id && balance.year === year);
  const charged = new Map<LeaveBalanceRecord, number>();
  for (let year = Number(start.slice(0, 4)); year <= Number(end.slice(0, 4)); year++) {
    const balance = ofYear(year) ?? ofYear(thisYear);
    if (balance) charged.set(balance, (charged.get(balance) ?? 0) + workingDaysIn(year, start, end));
  }
  for (const [balance, days] of charged) {
    const { entitled, remaining } = summaryOf(balance);
    if (entitled <= 0 || days <= remaining) continue;
    const when = balance.year === thisYear ? '' : ` in ${balance.year}`;
    return `You have ${counted(remaining, 'day')} remaining for ${type.name}${when}. Submit anyway?`;
  }
  return null;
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
