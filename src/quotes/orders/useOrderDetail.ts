import { isOwedInvoice } from '@/accounting/invoices/invoiceStatus';
import { readOrderInvoices } from '@/accounting/invoices/orderInvoices';
import { isPassing } from '@/app/backend/failures';
import type { OrderStatus } from '@/customers/purchases/orderStatusLook';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import type { SalesOrderRecord } from './orderRecords';
import { fetchSalesOrderById, updateOrderStatus } from './orders';

/** The order and what it was invoiced for, read anew whenever the screen comes to the front: money may just have come in. */
export function useOrderDetail(orderId = '', companyId = '') {
  const enabled = !!orderId && !!companyId;
  const question = ['order', companyId, orderId];
  const order = useRead({
    question: [...question, 'detail'],
    read: () => fetchSalesOrderById(orderId, companyId),
    enabled,
    retries: 2,
  });
  const invoices = useRead({
    question: [...question, 'invoices'],
    read: async () => (await readOrderInvoices(orderId, companyId)).filter(isOwedInvoice),
    enabled,
    retries: 2,
  });
  return {
    order,
    invoices,
    // Waits for the invoices too, so that the buttons below them don't move under a finger.
    loading: order.status === 'loading' || (invoices.status === 'loading' && !invoices.failed),
    retry: () => void readAgain(question),
  };
}

/** Moves an order on, once at a time, and waits until its new status is on the screen. */
export function useMoveOrder() {
  return useSingleRun(async (shown: SalesOrderRecord, status: OrderStatus) => {
    try {
      await updateOrderStatus(shown, status);
    } catch (error) {
      tellFailure(error, 'Could not update');
      if (isPassing(error)) return;
    }
    void readAgain(['orders']);
    await readAgain(['order', shown.company_id, shown.id, 'detail']);
  });
}
