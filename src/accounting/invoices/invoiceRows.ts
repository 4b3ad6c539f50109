import { oneOf } from '@/app/backend/joinedRow';
import { numberOf, numberOrZero } from '@/app/backend/looseValues';
import { companyDay, daysBetween } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import { occursIn } from '@/ui/words';
import type { InvoiceRecord, InvoiceStatus } from '../records';

export const STATUS_KEYS: readonly InvoiceStatus[] = [
  'draft',
  'unpaid',
  'partial',
  'paid',
  'overdue',
  'cancelled',
  'refunded',
];
const SETTLED: readonly InvoiceStatus[] = ['paid', 'cancelled', 'refunded'];

export type AgingBucket = 'current' | '0-30' | '30-60' | '60-90' | '90+';

interface LinkedCustomer {
  id: string;
  name: string | null;
  phone: string | null;
}

type ListColumns =
  | 'id'
  | 'invoice_number'
  | 'customer_id'
  | 'customer_name'
  | 'status'
  | 'invoice_date'
  | 'due_date'
  | 'subtotal'
  | 'tax_amount'
  | 'total'
  | 'paid_amount'
  | 'waived_amount'
  | 'balance_due'
  | 'created_at'
  | 'sales_order_id'
  | 'parent_sales_order_id'
  | 'operating_company_id'
  | 'created_by';

/** An invoice as the list reads it, with its customer. */
export interface InvoiceRow extends Pick<InvoiceRecord, ListColumns> {
  customer: LinkedCustomer | LinkedCustomer[] | null;
}

export interface InvoiceListItem {
  id: string;
  invoice_number: string;
  customer_id: string | null;
  customer_name: string;
  customer_phone: string | null;
  status: InvoiceStatus;
  agingBucket: AgingBucket;
  invoice_date: string | null;
  due_date: string | null;
  created_at: string;
  total: number;
  paid_amount: number;
  balance_due: number;
  /** Whole percent, 0 to 100. */
  paymentProgress: number;
  order_id: string | null;
  /** The legal entity that issued it. */
  operating_company_id: string | null;
}

const daysLate = (dueDate: string | null | undefined, now: Date) =>
  dueDate ? daysBetween(dueDate, companyDay(now)) : 0;

/** The stored status, but an open invoice whose due day has passed is overdue. */
export function deriveStatus(
  stored: string | null | undefined,
  dueDate: string | null | undefined,
  now: Date,
): InvoiceStatus {
  const status = STATUS_KEYS.find((key) => key === stored) ?? 'unpaid';
  const isOpen = status === 'unpaid' || status === 'partial';
  return isOpen && daysLate(dueDate, now) > 0 ? 'overdue' : status;
}

export function getAgingBucket(dueDate: string | null | undefined, now: Date): AgingBucket {
  const days = daysLate(dueDate, now);
  if (!(days > 0)) return 'current';
  if (days <= 30) return '0-30';
  if (days <= 60) return '30-60';
  return days <= 90 ? '60-90' : '90+';
}

export function transformInvoiceRow(row: InvoiceRow, now = new Date()): InvoiceListItem {
  const customer = oneOf(row.customer);
  const status = deriveStatus(row.status, row.due_date, now);
  const total = numberOrZero(row.total);
  const paid = numberOrZero(row.paid_amount);
  const progress = total > 0 ? Math.round((paid / total) * 100) : 0;
  return {
    id: row.id,
    invoice_number: row.invoice_number || '—',
    customer_id: row.customer_id,
    customer_name: customer?.name || row.customer_name || 'Unknown Customer',
    customer_phone: customer?.phone || null,
    status,
    agingBucket:
      SETTLED.includes(status) || status === 'draft' ? 'current' : getAgingBucket(row.due_date, now),
    invoice_date: row.invoice_date,
    due_date: row.due_date,
    created_at: row.created_at,
    total,
    paid_amount: paid,
    balance_due: numberOf(row.balance_due) ?? total - paid - numberOrZero(row.waived_amount),
    paymentProgress: Math.min(100, Math.max(0, progress)),
    order_id: row.sales_order_id || row.parent_sales_order_id || null,
    operating_company_id: row.operating_company_id,
  };
}

/** No screen uses it yet. */
export function matchesSearch(
  invoice: Partial<Pick<InvoiceListItem, 'invoice_number' | 'customer_name'>>,
  text: string,
): boolean {
  return occursIn(text, invoice.invoice_number, invoice.customer_name);
}

const sumOfBalances = (invoices: InvoiceListItem[]) => sumBy(invoices, (invoice) => invoice.balance_due);

/** No screen uses it yet. What is owed in all, and how much of it too late. */
export function summarize(invoices: InvoiceListItem[]) {
  const counted = invoices.filter(({ status }) => !['cancelled', 'draft', 'refunded'].includes(status));
  const overdue = counted.filter(({ status }) => status === 'overdue');
  return {
    totalOutstanding: sumOfBalances(counted),
    overdueAmount: sumOfBalances(overdue),
    overdueCount: overdue.length,
  };
}

/** No screen uses it yet. The open invoices by age; an age without invoices is absent. */
export function buildAgingStats(
  invoices: InvoiceListItem[],
): Partial<Record<AgingBucket, { count: number; amount: number }>> {
  const stats: ReturnType<typeof buildAgingStats> = {};
  for (const { status, agingBucket, balance_due } of invoices) {
    if (SETTLED.includes(status) || status === 'draft') continue;
    const { count = 0, amount = 0 } = stats[agingBucket] ?? {};
    stats[agingBucket] = { count: count + 1, amount: amount + balance_due };
  }
  return stats;
}
