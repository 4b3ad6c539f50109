/*
 * Lets the user narrow the expenses by period, category and status, with the sum and count behind
 * the options where they are known. The sheet keeps no choices of its own: it shows those it is
 * given and hands every change up through onChoose. The figures come from the stats over all
 * expenses, so they stay the same while choices change.
 */
import { formatCurrency } from '@/ui/amounts/money';
import { Dot } from '@/ui/cards/Dot';
import { FilterSection, FilterSheet, option, statusOptions } from '@/ui/list/FilterSheet';
import type { Tally } from '../payments/paymentStats';
import { STATUS_LOOKS } from '../transactionLooks';
import { categoryVisual } from './categoryVisual';
import { type ExpenseChoices, filterWords, PERIOD_LOOKS, UNFILTERED } from './expenseChoices';
import type { ExpenseScreenStats } from './expenseQueries';

interface ExpenseFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  choices: ExpenseChoices;
  /**
   * Gets just the field that changed, so the receiver has to merge it into the other choices.
   */
  onChoose: (chosen: Partial<ExpenseChoices>) => void;
  stats?: ExpenseScreenStats;
}

const PERIODS = ['all', 'today', 'week', 'month'] as const;
const STATUSES = ['completed', 'pending', 'draft', 'amended', 'cancelled', 'reversed'] as const;

/**
 * Undefined both for a missing tally and for a count of 0, so an empty option shows no figure
 * instead of a zero sum.
 */
const figureOf = (tally?: Tally) =>
  tally?.count ? `${formatCurrency(tally.amount)} · ${tally.count}` : undefined;

export function ExpenseFilterSheet({ visible, onClose, choices, onChoose, stats }: ExpenseFilterSheetProps) {
  // The stats already have tallies under "today", "week" and "month"; adding "all" from the totals
  // lets each period key be looked up in the same way.
  const periods = stats && { ...stats, all: { count: stats.total_count, amount: stats.total_amount } };
  // The entry with a null id gets the key "uncategorized", the word by which fetchExpensePage
  // looks for rows without a category.
  const categories = (stats?.categories ?? []).map((category) => ({
    key: category.id ?? 'uncategorized',
    label: category.name,
    icon: <Dot color={categoryVisual(category.name).color} size={10} />,
    figure: figureOf(category),
  }));
  // The section for these is left out when they offer nothing beyond "all" and "completed", as
  // there would be nothing to tell apart.
  const statuses = statusOptions(STATUS_LOOKS, stats?.status_counts, STATUSES);
  return (
    <FilterSheet
      title="Filter Expenses"
      visible={visible}
      onClose={onClose}
      onClear={filterWords(choices) ? () => onChoose(UNFILTERED) : undefined}
    >
      <FilterSection
        title="Period"
        options={PERIODS.map((period) => option(period, PERIOD_LOOKS[period], figureOf(periods?.[period])))}
        selected={choices.period}
        onSelect={(period) => onChoose({ period })}
      />
      <FilterSection
        title="Category"
        options={[option('all', { label: 'All categories' }), ...categories]}
        selected={choices.category}
        onSelect={(category) => onChoose({ category })}
      />
      {statuses.some(({ key }) => key !== 'all' && key !== 'completed') && (
        <FilterSection
          title="Status"
          options={statuses}
          selected={choices.status}
          onSelect={(status) => onChoose({ status })}
        />
      )}
    </FilterSheet>
  );
}
