import { isOwedInvoice } from '@/accounting/invoices/invoiceStatus';
import { isCollectable } from '@/accounting/invoices/receivable';
import type { InvoiceRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { roundToCoin } from '@/ui/amounts/money';
import { bulleted } from '@/ui/words';
import { sumOf } from '../payments/paymentStats';
import type { Joined } from '../transactionRows';
import type { BusinessUnit } from './references';

type OrderInvoice = Pick<
  InvoiceRecord,
  | 'id'
  | 'invoice_number'
  | 'invoice_type'
  | 'status'
  | 'total'
  | 'paid_amount'
  | 'balance_due'
  | 'operating_company_id'
>;

interface OrderForPayment {
  id: string;
  order_number: string | null;
  order_date: string | null;
  customer_id: string | null;
  customer_name: string | null;
  grand_total: number;
  /** The total less what the order's invoices have received; a cancelled one counts for nothing. */
  balance_due: number;
  payment_status: string | null;
  status: string;
  /** Those that still ask for money. */
  open_invoices: OrderInvoice[];
}

type Row = Omit<OrderForPayment, 'customer_name' | 'balance_due' | 'open_invoices'> & {
  customer: Joined<{ name: string }>;
  whole: OrderInvoice[];
};

const INVOICE =
  'id, invoice_number, invoice_type, status, total, paid_amount, balance_due, operating_company_id';
const COLUMNS = `id, order_number, order_date, customer_id, grand_total, payment_status, status, customer:customers(name),
  whole:invoices!invoices_sales_order_id_fkey(${INVOICE})`;

/** The invoices of single legal entities that were cut from these orders. */
const readSplitInvoices = (orderIds: string[]) =>
  trying('fetch sales orders', () =>
    readAll<OrderInvoice & { parent_sales_order_id: string }>(() =>
      supabase
        .from('invoices')
        .select(`${INVOICE}, parent_sales_order_id`)
        .in('parent_sales_order_id', orderIds),
    ),
  );

/** The newest hundred orders that wait for money, of one customer or of all. */
export async function fetchSalesOrdersForPayment(
  companyId: string,
  customerId?: string,
): Promise<OrderForPayment[]> {
  const { data, error } = await supabase
    .from('sales_orders')
    .select<string, Row>(COLUMNS)
    .match({ company_id: companyId, ...(customerId && { customer_id: customerId }) })
    .in('payment_status', ['unpaid', 'partial'])
    .neq('status', 'cancelled')
    .order('order_date', { ascending: false })
    .order('created_at', { ascending: false })
    .order('id')
    .limit(100);
  if (error) throw failedTo('fetch sales orders', error);
  const splitInvoices = await readSplitInvoices(data.map(({ id }) => id));
  return data.map(({ customer, whole, ...order }) => {
    const split = splitInvoices.filter((invoice) => invoice.parent_sales_order_id === order.id);
    // An invoice may name its order in both columns.
    const invoices = [...new Map([...whole, ...split].map((invoice) => [invoice.id, invoice])).values()];
    const owed = invoices.filter(isOwedInvoice);
    const paid = sumOf(owed.map(({ paid_amount }) => paid_amount));
    return {
      ...order,
      customer_name: oneOf(customer)?.name ?? null,
      balance_due: Math.max(0, roundToCoin(order.grand_total - paid)),
      open_invoices: owed.filter((invoice) => isCollectable(invoice) && invoice.balance_due > 0),
    };
  });
}

/** What a receipt can be chosen to pay: an open invoice, or an order that has none. */
export interface Receivable {
  /** The invoice's id, else the order's. */
  id: string;
  order: OrderForPayment;
  invoice?: OrderInvoice;
  /** The order's number; that of the invoice where the order has several. */
  number: string | null;
  /** The customer; the legal entity and the order where it is one of several invoices. */
  detail: string;
  total: number;
  balance_due: number;
  status: string;
}

/** A receipt pays one invoice. So an order with several open ones, of several legal entities perhaps, has a row for each. */
export const receivablesOf = (order: OrderForPayment, units: BusinessUnit[]): Receivable[] => {
  const whole = {
    id: order.id,
    order,
    number: order.order_number,
    detail: order.customer_name ?? '',
    total: order.grand_total,
    balance_due: order.balance_due,
    status: order.payment_status || 'unpaid',
  };
  const [first, ...others] = order.open_invoices;
  // An order whose invoices are split among legal entities keeps its payment status when all are paid, so the balance decides.
  if (!first) return order.balance_due > 0 ? [whole] : [];
  if (!others.length) return [{ ...whole, id: first.id, invoice: first, balance_due: first.balance_due }];
  return order.open_invoices.map((invoice) => {
    const issuer = units.find(({ id }) => id === invoice.operating_company_id);
    return {
      id: invoice.id,
      order,
      invoice,
      number: invoice.invoice_number,
      detail: bulleted(issuer?.name, order.order_number),
      total: invoice.total,
      balance_due: invoice.balance_due,
      status: invoice.status,
    };
  });
};
