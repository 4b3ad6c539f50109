import { useFocusEffect } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { useCallback, useRef } from 'react';
import { isOwedInvoice } from '@/accounting/invoices/invoiceStatus';
import { readOrderInvoices } from '@/accounting/invoices/orderInvoices';
import { messageOf } from '@/app/backend/failures';
import { queryClient } from '@/app/backend/queryCache';
import { showAlert } from '@/ui/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import type { SalesOrderRecord } from './orderRecords';
import type { OrderStatus } from './orderStates';
import { fetchSalesOrderById, updateOrderStatus } from './orders';

/** The order and what it was invoiced for, read anew whenever the screen comes to the front: money may just have come in. */
export function useOrderDetail(orderId?: string, companyId?: string) {
  const known = !!orderId && !!companyId;
  const order = useQuery({
    queryKey: ['order', 'detail', companyId, orderId],
    queryFn: () => (orderId && companyId ? fetchSalesOrderById(orderId, companyId) : null),
    enabled: known,
  });
  const invoices = useQuery({
    queryKey: ['order', 'invoices', companyId, orderId],
    queryFn: async () =>
      orderId && companyId ? (await readOrderInvoices(orderId, { companyId })).filter(isOwedInvoice) : [],
    enabled: known,
  });

  const visited = useRef(false);
  const { refetch: readOrder } = order;
  const { refetch: readInvoices } = invoices;
  useFocusEffect(
    useCallback(() => {
      if (visited.current && known) {
        void readOrder();
        void readInvoices();
      }
      visited.current = true;
    }, [known, readOrder, readInvoices]),
  );
  // Invoices that came a moment later would push the buttons below them away.
  const loading = order.isPending || (invoices.isPending && !invoices.failureCount);
  return { order, invoices, loading };
}

/** Moves an order on, once at a time, and waits until its new status is on the screen. */
export function useMoveOrder() {
  return useSingleRun(async (shown: SalesOrderRecord, status: OrderStatus) => {
    try {
      await updateOrderStatus(shown, status);
    } catch (error) {
      showAlert('Could not update', messageOf(error, 'Please try again.'));
    }
    await Promise.all([
      queryClient.invalidateQueries({ queryKey: ['order', 'detail', shown.company_id, shown.id] }),
      queryClient.invalidateQueries({ queryKey: ['orders'] }),
    ]);
  });
}
