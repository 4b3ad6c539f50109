/*
 * Holds the filter choices and ties them to the two reads of the expense screen, the paged list
 * and the stats.
 */
import { useState } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { useTransactionPages } from '../useTransactionPages';
import { type ExpenseChoices, UNFILTERED } from './expenseChoices';
import { EXPENSE_PAGE_SIZE, fetchExpensePage, fetchExpenseStats } from './expenseQueries';
import { transformExpenseRow } from './expenseRows';

/** The expenses under the chosen filters, with the figures over all of them. */
export function useExpenses(search: string) {
  const { companyId = '' } = useAuth();
  const [choices, setChoices] = useState(UNFILTERED);
  // The question leaves out the filters, because the figures don't depend on them.
  const stats = useRead({
    question: ['finance', 'expense stats', companyId],
    read: () => fetchExpenseStats(companyId),
    logAs: 'Error loading expense stats:',
  });
  // Search and choices together stand in the list's question and go to fetchPage, so the question
  // names everything the rows depend on.
  const filters = { ...choices, search };
  const list = useTransactionPages({
    question: [companyId, filters],
    pageSize: EXPENSE_PAGE_SIZE,
    fetchPage: (page) => fetchExpensePage(companyId, page, filters),
    transform: transformExpenseRow,
    stats,
  });
  // Merges into the latest state, so fields that aren't passed keep their values, even if two
  // calls come in quick succession.
  const choose = (chosen: Partial<ExpenseChoices>) => setChoices((before) => ({ ...before, ...chosen }));
  return { choices, choose, list, stats };
}
