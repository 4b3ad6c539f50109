import { supabase } from '@/app/backend/client';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';

export interface CountedOrder {
  id: string;
  customer_id: string | null;
  order_number: string;
  status: string;
  grand_total: number | null;
  payment_status: string | null;
  created_at: string;
}

/** Every order that counts in the figures of these customers, or of all: those that are not cancelled, newest first. */
export const readCountedOrders = (companyId: string, customerIds?: string[]) =>
  trying(
    'fetch sales orders',
    () =>
      readAll<CountedOrder>(() => {
        const query = supabase
          .from('sales_orders')
          .select('id, customer_id, order_number, status, grand_total, payment_status, created_at')
          .eq('company_id', companyId)
          .neq('status', 'cancelled');
        return (customerIds ? query.in('customer_id', customerIds) : query).order('created_at', {
          ascending: false,
        });
      }),
    'Error fetching sales orders:',
  );

interface CustomerOrder extends Omit<CountedOrder, 'customer_id' | 'created_at'> {
  order_date: string;
  invoices: { paid_amount: number; balance_due: number }[];
}

/** No screen uses it yet. The customer's whole order history, cancelled orders too, newest first. */
export const fetchCustomerOrders = (customerId: string) =>
  trying(
    'fetch customer orders',
    () =>
      readAll<CustomerOrder>(() =>
        supabase
          .from('sales_orders')
          .select(
            'id, order_number, order_date, grand_total, status, payment_status, invoices!invoices_sales_order_id_fkey(paid_amount, balance_due)',
          )
          .match({ company_id: requireCompanyId(), customer_id: customerId })
          .order('created_at', { ascending: false }),
      ),
    'Error fetching customer orders:',
  );
