/*
 * Holds the filter choices of the expense screen, their neutral state and the words that describe
 * them.
 */
import { dotted } from '@/ui/words';
import { STATUS_LOOKS } from '../transactionLooks';
import type { ExpenseListFilters, ExpenseScreenStats } from './expenseQueries';
import { UNCATEGORIZED } from './expenseRows';

/**
 * The search text is left out because it comes from the header, not from the filter sheet.
 */
export type ExpenseChoices = Omit<ExpenseListFilters, 'search'>;

/**
 * Both the state at the start and what clearing the filters goes back to.
 */
export const UNFILTERED: ExpenseChoices = { period: 'all', category: 'all', status: 'all' };

export const PERIOD_LOOKS = {
  all: { label: 'All time', icon: 'list' },
  today: { label: 'Today', icon: 'sun' },
  week: { label: 'Last 7 Days', icon: 'calendar' },
  month: { label: 'This Month', icon: 'calendar' },
} as const;

/** Names the filters that are set, for the filter button; empty when none is. */
export function filterWords({ period, category, status }: ExpenseChoices, stats?: ExpenseScreenStats) {
  // Without stats, or with an id they don't list, the name is undefined and the plain word
  // "Category" stands in.
  const name =
    category === 'uncategorized' ? UNCATEGORIZED : stats?.categories.find(({ id }) => id === category)?.name;
  return dotted(
    period !== 'all' && PERIOD_LOOKS[period].label,
    category !== 'all' && (name ?? 'Category'),
    status !== 'all' && STATUS_LOOKS[status].label,
  );
}
