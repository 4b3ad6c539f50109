import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { roundedSumBy } from '@/ui/amounts/sums';

interface Document {
  id: string;
  status: string;
  created_at: string;
}

export interface JourneyQuote extends Document {
  quote_number: string | null;
  quote_date: string | null;
  grand_total: number | null;
  items: unknown;
}

export interface JourneyOrder extends Document {
  order_number: string;
  order_date: string | null;
  payment_status: string | null;
  grand_total: number | null;
}

export interface JourneyInvoice extends Document {
  invoice_number: string | null;
  invoice_date: string | null;
  total: number | null;
  paid_amount: number | null;
  balance_due: number | null;
}

/** A customer's documents, whoever made them, the newest first. */
export interface Journey {
  quotes: JourneyQuote[];
  orders: JourneyOrder[];
  invoices: JourneyInvoice[];
}

export async function loadJourney(companyId: string, customerId: string, since?: string): Promise<Journey> {
  const read = <Row extends Document>(table: string, columns: string, newest = 'created_at') =>
    readAll<Row>(() => {
      const all = supabase
        .from(table)
        .select(`id, status, created_at, ${columns}`)
        .match({ company_id: companyId, customer_id: customerId });
      return (since ? all.gte('created_at', since) : all).order(newest, { ascending: false });
    });
  const [quotes, orders, invoices] = await Promise.all([
    read<JourneyQuote>('quotes', 'quote_number, quote_date, grand_total, items'),
    read<JourneyOrder>('sales_orders', 'order_number, order_date, payment_status, grand_total'),
    read<JourneyInvoice>(
      'invoices',
      'invoice_number, invoice_date, total, paid_amount, balance_due',
      'invoice_date',
    ),
  ]);
  return { quotes, orders, invoices };
}

const NOT_OWED = ['cancelled', 'draft', 'refunded'];

/** Sums up the customer's invoices. The balance is the sum of their own balances, since a waived amount is neither paid nor due. */
export function paymentSummary(invoices: readonly JourneyInvoice[]) {
  const counted = invoices.filter(({ status }) => !NOT_OWED.includes(status));
  const sum = (column: 'total' | 'paid_amount' | 'balance_due') =>
    roundedSumBy(counted, (invoice) => invoice[column]);
  return { invoiced: sum('total'), paid: sum('paid_amount'), balance: sum('balance_due') };
}
