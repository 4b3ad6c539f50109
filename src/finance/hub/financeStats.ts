/*
 * Gets the figures of the finance hub from a backend procedure, and holds a second reckoning of
 * the same figures in TypeScript. The type of the statistics is taken from what that reckoning
 * returns, so its result object also sets the shape the screens expect of the procedure. A field
 * added or renamed must therefore change in both.
 */
import { supabase } from '@/app/backend/client';
import { numberOrZero } from '@/app/backend/looseValues';
import { dataOf } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { isReceiptOrPayment, sumOf, tally } from '../payments/paymentStats';
import type { ListedTransaction } from '../transactionRows';
import { type FinancePeriod, periodAnchors } from './periods';

/** The cash figures are those of the chosen period, and with `prev_` those of the period before. All others are today's. */
export type FinanceScreenStats = ReturnType<typeof computeReferenceFinanceStats>;

/**
 * For "all" both anchors are null, which the reference reckoning below treats as no lower bound
 * and no earlier period. The type argument is not checked at run time.
 */
export function fetchFinanceStats(companyId: string, period: FinancePeriod) {
  const { start, prevStart } = periodAnchors(period);
  return dataOf<FinanceScreenStats | null>(
    supabase.rpc('finance_screen_stats', {
      p_company_id: companyId,
      p_start: start,
      p_prev_start: prevStart,
    }),
    'fetchFinanceStats',
    'finance stats',
  );
}

type Owed<Amounts extends string> = { status: string; due_date?: string | null } & {
  [Name in Amounts]?: unknown;
};

/** Works out the same figures from the rows. Only tests call it, to check the backend's procedure `finance_screen_stats`. */
export function computeReferenceFinanceStats(
  transactions: ListedTransaction[],
  invoices: Owed<'balance_due' | 'total' | 'paid_amount' | 'waived_amount'>[],
  bills: Owed<'total_amount' | 'amount_paid'>[],
  pendingExpenses: number,
  start: string | null,
  prevStart: string | null,
  today = tenantToday(),
) {
  const rows = transactions.filter(isReceiptOrPayment);
  const completed = rows.filter(({ status }) => status === 'completed');
  // ISO dates sort as text, so plain comparison works. With a start, rows without a date drop out;
  // without one, every completed row counts. There is no upper bound.
  const current = completed.filter(({ transaction_date: date }) => !start || (date && date >= start));
  // The window includes `prevStart` but not `start`, so no row counts twice. For the week as seen
  // on the 20th, `start` is the 13th and `prevStart` the 6th: a row of the 13th is current, one of
  // the 12th is previous.
  const previous = completed.filter(
    ({ transaction_date: date }) => start && prevStart && date && date >= prevStart && date < start,
  );
  const cash = (window: ListedTransaction[], type: string) =>
    tally(window.filter((row) => row.transaction_type === type));
  // Takes completed rows of all dates, since a loan stays owed whatever period is chosen. 1000
  // received and 400 repaid leave 600 outstanding.
  const lent = (subtype: string) =>
    tally(completed.filter((row) => row.transaction_subtype === subtype)).amount;
  const pending = tally(rows.filter(({ status }) => status === 'pending'));

  const isOpen = ({ status }: Owed<never>) => ['unpaid', 'partial', 'overdue'].includes(status);
  // The status alone is enough, even without a due date. Otherwise the item must be open and its
  // date strictly before today, so what falls due today is not overdue yet.
  const isOverdue = (owed: Owed<never>) =>
    owed.status === 'overdue' || (isOpen(owed) && !!owed.due_date && owed.due_date < today);
  // A stored balance wins, even when it is 0. Only when it is null or undefined is it worked out:
  // a total of 100 with 60 paid and 10 waived leaves 30.
  const receivable = invoices
    .filter(({ status }) => !['draft', 'cancelled', 'refunded'].includes(status))
    .map((invoice) => ({
      ...invoice,
      amount:
        invoice.balance_due ??
        numberOrZero(invoice.total) - sumOf([invoice.paid_amount, invoice.waived_amount]),
    }));
  const overdue = tally(receivable.filter(isOverdue));

  return {
    cash_in: cash(current, 'receipt').amount,
    cash_in_count: cash(current, 'receipt').count,
    cash_out: cash(current, 'payment').amount,
    cash_out_count: cash(current, 'payment').count,
    prev_cash_in: cash(previous, 'receipt').amount,
    prev_cash_out: cash(previous, 'payment').amount,
    prev_count: previous.length,
    pending_payments_count: pending.count,
    pending_payments_amount: pending.amount,
    receivables_outstanding: tally(receivable).amount,
    invoices_overdue_count: overdue.count,
    invoices_overdue_amount: overdue.amount,
    payables_outstanding: sumOf(
      bills.filter(isOpen).map((bill) => numberOrZero(bill.total_amount) - numberOrZero(bill.amount_paid)),
    ),
    bills_overdue_count: bills.filter(isOverdue).length,
    loans_outstanding: sumOf([lent('loan_received'), -lent('loan_repayment')]),
    pending_expenses_count: pendingExpenses,
  };
}
