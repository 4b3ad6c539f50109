import { dotted } from '@/ui/words';
import { STATUS_LOOKS } from '../transactionLooks';
import type { PaymentListFilters, PaymentPeriod } from './paymentFilters';
import { DIRECTION_LOOKS, subtypeLook } from './paymentLooks';

export type PaymentChoices = Omit<PaymentListFilters, 'search'>;

export const UNFILTERED: PaymentChoices = { direction: 'all', status: 'all', subtype: 'all', period: 'all' };

export const PERIOD_LABELS: Record<PaymentPeriod, string> = {
  all: 'All Time',
  today: 'Today',
  week: 'Last 7 Days',
  month: 'Last 30 Days',
};

/** Names the filters that are set, for the filter button; empty when none is. */
export const filterWords = ({ direction, period, subtype, status }: PaymentChoices) =>
  dotted(
    direction !== 'all' && DIRECTION_LOOKS[direction].label,
    period !== 'all' && PERIOD_LABELS[period],
    subtype !== 'all' && subtypeLook(subtype).shortLabel,
    status !== 'all' && STATUS_LOOKS[status].label,
  );
