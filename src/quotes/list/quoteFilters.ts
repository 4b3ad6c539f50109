import { localDate, shiftIsoDate } from '@/app/company/tenantClock';
import { QUOTE_STATUS_LOOK } from '@/customers/purchases/quoteStatusLook';

const { draft, sent, accepted, rejected, expired, converted } = QUOTE_STATUS_LOOK;

/** The statuses of the list's filter, in the order of its menu. */
export const QUOTE_STATUS_OPTIONS = [
  { key: 'all', label: 'All', color: '#6B7280' },
  { key: 'draft', ...draft },
  { key: 'sent', ...sent },
  { key: 'accepted', ...accepted },
  { key: 'rejected', ...rejected },
  { key: 'expired', ...expired },
  { key: 'converted', ...converted },
] as const;

export const QUOTE_DATE_OPTIONS = [
  { key: 'all', label: 'All time' },
  { key: 'today', label: 'Today' },
  { key: 'yesterday', label: 'Yesterday' },
  { key: 'week', label: 'This week' },
  { key: 'month', label: 'This month' },
  { key: 'custom', label: 'Custom range' },
] as const;

export type QuoteStatusKey = (typeof QUOTE_STATUS_OPTIONS)[number]['key'];
export type QuoteDateKey = (typeof QUOTE_DATE_OPTIONS)[number]['key'];

/** First and last day, each of which can be open. */
export interface DayRange {
  from?: string;
  to?: string;
}

/** The days of a date option on this phone's calendar; weeks begin on Monday. */
export function daysOf(key: Exclude<QuoteDateKey, 'all' | 'custom'>, now = new Date()): Required<DayRange> {
  const today = localDate(now);
  switch (key) {
    case 'today':
      return { from: today, to: today };
    case 'yesterday': {
      const yesterday = shiftIsoDate(today, -1);
      return { from: yesterday, to: yesterday };
    }
    case 'week':
      return { from: shiftIsoDate(today, -((now.getDay() + 6) % 7)), to: today };
    case 'month':
      return { from: `${today.slice(0, 8)}01`, to: today };
  }
}
