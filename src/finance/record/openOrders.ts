import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { toCents } from '@/ui/amounts/money';
import { sumOf } from '../payments/paymentStats';
import type { Joined } from '../transactionRows';

export interface OrderForPayment {
  id: string;
  order_number: string | null;
  order_date: string | null;
  customer_id: string | null;
  customer_name: string | null;
  grand_total: number;
  /** The total less what the order's invoices have received. */
  balance_due: number;
  payment_status: string | null;
  status: string;
}

type Paid = { id: string; paid_amount: number | null }[];
type Row = Omit<OrderForPayment, 'customer_name' | 'balance_due'> & {
  customer: Joined<{ name: string }>;
  whole: Paid;
  split: Paid;
};

const COLUMNS = `id, order_number, order_date, customer_id, grand_total, payment_status, status, customer:customers(name),
  whole:invoices!invoices_sales_order_id_fkey(id, paid_amount), split:invoices!invoices_parent_sales_order_id_fkey(id, paid_amount)`;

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
  return data.map(({ customer, whole, split, ...order }) => {
    // An invoice may name its order in both ways.
    const paid = new Map([...whole, ...split].map(({ id, paid_amount }) => [id, paid_amount]));
    return {
      ...order,
      customer_name: oneOf(customer)?.name ?? null,
      balance_due: Math.max(0, toCents(order.grand_total - sumOf([...paid.values()]))),
    };
  });
}
