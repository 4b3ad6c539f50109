import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';

export const FINANCE_PERIOD_OPTIONS = [
  { key: 'today', label: 'Today' },
  { key: 'week', label: 'Last 7 days' },
  { key: 'month', label: 'Last 30 days' },
  { key: 'quarter', label: 'Last 90 days' },
  { key: 'year', label: 'Last 12 months' },
  { key: 'all', label: 'All time' },
] as const;

export type FinancePeriod = (typeof FINANCE_PERIOD_OPTIONS)[number]['key'];

const DAYS_BACK = { today: 0, week: 7, month: 30, quarter: 90, year: 365 };

export const financePeriodLabel = (period: string) =>
  FINANCE_PERIOD_OPTIONS.find(({ key }) => key === period)?.label ?? 'All time';

/** The first day of the period, and that of the period before it. */
export function periodAnchors(period: FinancePeriod): { start: string | null; prevStart: string | null } {
  if (period === 'all') return { start: null, prevStart: null };
  const days = DAYS_BACK[period];
  const today = tenantToday();
  return { start: shiftIsoDate(today, -days), prevStart: shiftIsoDate(today, -(2 * days || 1)) };
}

/** The change in percent. Also from a negative figure a rise is positive. Null when there was nothing before. */
export const trendPct = (current: number, previous: number) =>
  Number.isFinite(previous) && previous !== 0 ? ((current - previous) / Math.abs(previous)) * 100 : null;
