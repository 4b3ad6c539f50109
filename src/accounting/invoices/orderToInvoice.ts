import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';

interface OrderToInvoice {
  id: string;
  company_id: string;
  status: string;
  customer_id: string | null;
  customer: { name: string | null } | { name: string | null }[] | null;
  order_date: string | null;
  original_price: number | null;
  discount_amount: number | null;
  tax_amount: number | null;
  grand_total: number | null;
  created_by: string | null;
  sales_representative_id: string | null;
  updated_at: string | null;
}

/**
 * What an invoice takes from its sales order; null when the order can't be read. Throws without a network, and for an order that
 * was cancelled: nobody owes that.
 */
export async function getSalesOrderDetails(orderId: string) {
  const { data, error } = await supabase
    .from('sales_orders')
    .select(
      'id, company_id, status, customer_id, customer:customers(name), order_date, original_price, discount_amount, tax_amount, grand_total, created_by, sales_representative_id, updated_at',
    )
    .eq('id', orderId)
    .single<OrderToInvoice>();
  if (isPassing(error)) throw error;
  if (error) {
    console.error('Error fetching sales order:', error);
    return null;
  }
  if (data.status === 'cancelled') throw new Error('Sales order was cancelled');
  const { customer, ...order } = data;
  return { ...order, customer_name: [customer].flat()[0]?.name ?? null };
}
