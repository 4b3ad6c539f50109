import { localDate, shiftIsoDate } from '@/app/company/tenantClock';

export interface CrmPeriodOption {
  key: 'today' | 'week' | 'month' | 'last30';
  label: string;
  compareLabel: string;
}

export const PERIOD_OPTIONS = [
  { key: 'today', label: 'Today', compareLabel: 'vs yesterday' },
  { key: 'week', label: 'This Week', compareLabel: 'vs last week' },
  { key: 'month', label: 'This Month', compareLabel: 'vs last month' },
  { key: 'last30', label: 'Last 30 Days', compareLabel: 'vs last 30 days' },
] as const satisfies readonly CrmPeriodOption[];

/** Days of the phone's calendar: the period, and as many days just before it. */
export interface CrmPeriodWindow {
  from: string;
  to: string;
  prevFrom: string;
  prevTo: string;
}

/** A window with its names. With a `startKey` these are the params of the summary's player. */
export interface SummaryPeriod extends CrmPeriodWindow {
  periodLabel: string;
  compareLabel: string;
}

function daysSoFar(key: string, now: Date): number {
  if (key === 'today') return 1;
  // A week begins on Monday.
  if (key === 'week') return ((now.getDay() + 6) % 7) + 1;
  return key === 'month' ? now.getDate() : 30;
}

export function resolvePeriod(key: string, now = new Date()): CrmPeriodWindow {
  const days = daysSoFar(key, now);
  const to = localDate(now);
  return {
    from: shiftIsoDate(to, 1 - days),
    to,
    prevFrom: shiftIsoDate(to, 1 - 2 * days),
    prevTo: shiftIsoDate(to, -days),
  };
}
