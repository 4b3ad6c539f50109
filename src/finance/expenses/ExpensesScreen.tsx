/*
 * Puts the expense screen together: header with search and filter button, summary, list of cards
 * and filter sheet. The search text comes from the header and goes into useExpenses, which gives
 * back the list, the stats and the filter choices. The summary's strip and the filter sheet both
 * change those choices through the same choose function, and the list follows.
 */
import { useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { countOfRows } from '@/ui/list/countOfRows';
import { FilterPill } from '@/ui/list/FilterPill';
import { Notice } from '@/ui/notices/Notice';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { TransactionList } from '../TransactionList';
import { ExpenseCard } from './ExpenseCard';
import { ExpenseFilterSheet } from './ExpenseFilterSheet';
import { ExpenseSummary } from './ExpenseSummary';
import { filterWords } from './expenseChoices';
import { useExpenses } from './useExpenses';

/** What the company has spent, newest first. */
export function ExpensesScreen() {
  const leave = useLeaveScreen();
  const navigation = useAppNavigation();
  // The search text is kept apart from the filter choices, so clearing the filters leaves it as it
  // is.
  const { search, field, open: openSearch } = useHeaderSearch('Search expenses...');
  const { choices, choose, list, stats } = useExpenses(search);
  // Whether the filter sheet is open, not whether filters are set; that is what "filtered" below
  // tells.
  const [filtering, setFiltering] = useState(false);
  // An empty string when no filter is set, so it serves both as the button's text and as the flag
  // for its active look. The stats supply the name of a chosen category.
  const filtered = filterWords(choices, stats.data);
  // Used only without a search; with one, the empty list suggests another search term, even if
  // filters are set too.
  const none = filtered ? 'No expenses match your filters' : 'No expenses recorded';

  return (
    <FloatingScreen
      title="Expenses"
      subtitle={countOfRows('expenses', list, stats.data?.total_count, !!(filtered || search))}
      onBack={leave}
      searchField={field}
      actions={
        <>
          <FloatingHeaderAction icon="search" label="Search expenses" onPress={openSearch} />
          <FilterPill text={filtered || 'Filter'} active={!!filtered} onPress={() => setFiltering(true)} />
        </>
      }
    >
      {(frame) => (
        <>
          <TransactionList
            what="expenses"
            {...{ frame, list, stats }}
            summary={
              <ExpenseSummary stats={stats.data} onShowPending={() => choose({ status: 'pending' })} />
            }
            renderCard={(item) => <ExpenseCard item={item} />}
            empty={
              <Notice
                icon="bag-outline"
                title="No Expenses"
                message={search ? 'Try a different search term' : none}
              />
            }
            add={{
              label: 'Record an expense',
              // Expenses have no entry form of their own here: they are recorded as payments.
              onPress: () => navigation.navigate('RecordPayment', { mode: 'payment' }),
            }}
          />
          <ExpenseFilterSheet
            visible={filtering}
            onClose={() => setFiltering(false)}
            choices={choices}
            onChoose={choose}
            stats={stats.data}
          />
        </>
      )}
    </FloatingScreen>
  );
}
