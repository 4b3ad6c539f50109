import type { TransactionStatus } from '@/accounting/records';
import { cleanSearchText, holdsTextOrPointsAt } from '@/app/backend/searchText';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';

export type PaymentDirection = 'received' | 'made';
export type PaymentPeriod = 'all' | 'today' | 'week' | 'month';

export interface PaymentListFilters {
  direction: 'all' | PaymentDirection;
  status: 'all' | TransactionStatus;
  subtype: string;
  period: PaymentPeriod;
  /** As typed. */
  search: string;
}

/** What holds the search text: parties by their names, invoices by their numbers. */
export type SearchMatches = Record<'customer_id' | 'supplier_id' | 'invoice_id', string[]>;

const DAYS_BACK: Partial<Record<string, number>> = { today: 0, week: 7, month: 30 };

export function periodStartDate(period: string): string | null {
  const days = DAYS_BACK[period];
  return days === undefined ? null : shiftIsoDate(tenantToday(), -days);
}

export const sanitizeSearch = cleanSearchText;

export const buildSearchOr = (text: string, found: Partial<SearchMatches> = {}) =>
  holdsTextOrPointsAt(['transaction_number', 'reference_number', 'description'], text, found);

interface Narrowable<Query> {
  in(column: string, values: string[]): Query;
  eq(column: string, value: string): Query;
  gte(column: string, value: string): Query;
  or(conditions: string): Query;
}

/** Narrows a query of `transactions` to the list's filters. The company is the caller's to name. */
export function applyPaymentListFilters<Query extends Narrowable<Query>>(
  transactions: Query,
  { direction, status, subtype, period, search }: PaymentListFilters,
  found: SearchMatches,
): Query {
  let query = transactions.in('transaction_type', ['receipt', 'payment']);
  if (direction !== 'all')
    query = query.eq('transaction_type', direction === 'received' ? 'receipt' : 'payment');
  if (status !== 'all') query = query.eq('status', status);
  if (subtype === 'other_receipt' || subtype === 'other_payment') {
    query = query
      .eq('transaction_type', subtype === 'other_receipt' ? 'receipt' : 'payment')
      .or(`transaction_subtype.eq.${subtype},transaction_subtype.is.null`);
  } else if (subtype !== 'all') {
    query = query.eq('transaction_subtype', subtype);
  }
  const start = periodStartDate(period);
  if (start) query = query.gte('transaction_date', start);
  const text = sanitizeSearch(search);
  return text ? query.or(buildSearchOr(text, found)) : query;
}
