import { numberOrZero } from '@/app/backend/looseValues';
import { sumBy, withoutTraces } from '@/ui/amounts/sums';
import type { ListedTransaction } from '../transactionRows';
import { effectiveSubtype } from './paymentRows';

export interface Tally {
  count: number;
  amount: number;
}

/** The receipts and payments of one period. Received and paid are the completed ones. */
export interface PaymentScreenStats {
  total_count: number;
  received_count: number;
  received_amount: number;
  paid_count: number;
  paid_amount: number;
  pending_count: number;
  pending_amount: number;
  status_counts: Record<string, number>;
  /** Rows of any status, and the amount of the completed ones. */
  subtype_stats: Record<string, Tally>;
}

export const sumOf = (amounts: unknown[]) => withoutTraces(sumBy(amounts, numberOrZero));

export const tally = (rows: { amount?: unknown }[]): Tally => ({
  count: rows.length,
  amount: sumOf(rows.map(({ amount }) => amount)),
});

export const isReceiptOrPayment = ({ transaction_type }: ListedTransaction) =>
  transaction_type === 'receipt' || transaction_type === 'payment';

/** Works out the same figures from the rows. Only tests call it, to check the backend's procedure `payment_screen_stats`. */
export function computeReferenceStats(
  rows: ListedTransaction[],
  start: string | null = null,
): PaymentScreenStats {
  const kept = rows.filter(
    (row) => isReceiptOrPayment(row) && (!start || (row.transaction_date ?? '') >= start),
  );
  const completed = kept.filter(({ status }) => status === 'completed');
  const received = tally(completed.filter((row) => row.transaction_type === 'receipt'));
  const paid = tally(completed.filter((row) => row.transaction_type === 'payment'));
  const pending = tally(kept.filter(({ status }) => status === 'pending'));

  const status_counts: Record<string, number> = {};
  const subtype_stats: Record<string, Tally> = {};
  for (const row of kept) {
    const status = row.status ?? '';
    status_counts[status] = (status_counts[status] ?? 0) + 1;
    const subtype = effectiveSubtype(row.transaction_subtype, row.transaction_type);
    const { count = 0, amount = 0 } = subtype_stats[subtype] ?? {};
    subtype_stats[subtype] = {
      count: count + 1,
      amount: sumOf([amount, status === 'completed' ? row.amount : 0]),
    };
  }
  return {
    total_count: kept.length,
    received_count: received.count,
    received_amount: received.amount,
    paid_count: paid.count,
    paid_amount: paid.amount,
    pending_count: pending.count,
    pending_amount: pending.amount,
    status_counts,
    subtype_stats,
  };
}
