/*
 * Offers the filters of the payment list: direction, period, category and status. The sheet keeps
 * no choice itself; it marks what `choices` says and reports each pick through `onChoose`. The
 * statistics are optional and supply the categories and the counts by status.
 */
import { formatCurrency } from '@/ui/amounts/money';
import { FilterSection, FilterSheet, option, statusOptions } from '@/ui/list/FilterSheet';
import { dotted } from '@/ui/words';
import { PAID_OUT, RECEIVED, STATUS_LOOKS } from '../transactionLooks';
import { filterWords, type PaymentChoices, PERIOD_LABELS, UNFILTERED } from './paymentChoices';
import { subtypeLook } from './paymentLooks';
import type { PaymentScreenStats } from './paymentStats';

interface PaymentFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  choices: PaymentChoices;
  /**
   * Gets only the fields that change, such as `{ period }`, so the owner must merge them into its
   * choices and not replace the whole.
   */
  onChoose: (chosen: Partial<PaymentChoices>) => void;
  stats?: PaymentScreenStats;
}

/**
 * The order here is the order on the sheet. `as const` keeps the values as literals, so that a
 * picked one fits the type of the choices.
 */
const PERIODS = ['all', 'today', 'week', 'month'] as const;
const STATUSES = ['completed', 'pending', 'draft', 'cancelled', 'reversed', 'amended'] as const;

export function PaymentFilterSheet({ visible, onClose, choices, onChoose, stats }: PaymentFilterSheetProps) {
  // Only subtypes with at least one transaction are offered, the most frequent first, so counts of
  // 3, 0 and 8 give 8, then 3. The amount is put beside the count only when it is above zero.
  // Without statistics the list is empty and the section is left out.
  const categories = Object.entries(stats?.subtype_stats ?? {})
    .filter(([, { count }]) => count > 0)
    .sort(([, one], [, other]) => other.count - one.count)
    .map(([subtype, { count, amount }]) =>
      option(subtype, subtypeLook(subtype), dotted(amount > 0 && formatCurrency(amount), String(count))),
    );
  // Clearing is offered only while `filterWords` finds something to tell about the choices; it
  // then hands over `UNFILTERED` by the same path as a single pick.
  return (
    <FilterSheet
      title="Filter Payments"
      visible={visible}
      onClose={onClose}
      onClear={filterWords(choices) ? () => onChoose(UNFILTERED) : undefined}
    >
      <FilterSection
        title="Direction"
        options={[
          option('all', { label: 'All directions' }),
          option('received', RECEIVED),
          option('made', PAID_OUT),
        ]}
        selected={choices.direction}
        onSelect={(direction) => onChoose({ direction })}
      />
      <FilterSection
        title="Period"
        options={PERIODS.map((period) =>
          option(period, {
            label: PERIOD_LABELS[period],
            icon: 'calendar',
            color: period === choices.period ? '#0891B2' : '#9CA3AF',
          }),
        )}
        selected={choices.period}
        onSelect={(period) => onChoose({ period })}
      />
      {categories.length > 0 && (
        <FilterSection
          title="Category"
          options={[option('all', { label: 'All categories' }), ...categories]}
          selected={choices.subtype}
          onSelect={(subtype) => onChoose({ subtype })}
        />
      )}
      <FilterSection
        title="Status"
        options={statusOptions(STATUS_LOOKS, stats?.status_counts, STATUSES)}
        selected={choices.status}
        onSelect={(status) => onChoose({ status })}
      />
    </FilterSheet>
  );
}
