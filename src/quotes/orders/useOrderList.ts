/*
 * Feeds the order list: it turns the filter and the user's access into a question, loads pages by
 * offset and adds marks and a customer name to each order. Loading waits until the access rules
 * are known, since they decide whose orders are asked for.
 */
import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { tenantToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import type { MarkedOrder } from './OrderCard';
import { orderMarks } from './orderMarks';
import { fetchSalesOrders } from './orders';

const ORDERS_PAGE_SIZE = 25;

interface OrderFilter {
  status: string;
  search: string;
  from?: string;
  to?: string;
}

/** The orders that the user may see of those asked for, newest first, and how many there are as soon as that is known. */
export function useOrderList({ status, search, from, to }: OrderFilter) {
  const { user, companyId } = useAuth();
  const { loaded, dataScope } = useAccess();
  // Only the scope "own" narrows the list to one user.
  const scopeUserId = dataScope('orders') === 'own' ? user?.id : undefined;
  const question = [companyId, scopeUserId, status, from, to, search.trim()];
  // Totals are kept per question, so after a change of filter the total is undefined until the new
  // answer arrives, and never that of the old filter.
  const asked = JSON.stringify(question);
  const [totals, setTotals] = useState<Readonly<Record<string, number>>>({});

  const list = usePagedList<MarkedOrder>({
    question,
    enabled: loaded,
    pageSize: ORDERS_PAGE_SIZE,
    follows: ['orders'],
    load: async ({ offset, limit }) => {
      if (!companyId) throw new Error('Company context not found');
      const { data, total } = await fetchSalesOrders({
        companyId,
        offset,
        pageSize: limit,
        search,
        status,
        scopeUserId,
        dateFrom: from,
        dateTo: to,
      });
      // Only the first page sets the total; later pages leave it as it is.
      if (!offset) setTotals((known) => ({ ...known, [asked]: total }));
      const today = tenantToday();
      return data.map((order) => ({
        ...order,
        ...orderMarks(order, today),
        customer_name: order.customer?.name || 'Unknown Customer',
      }));
    },
  });
  useRefreshOnReturn(list, { onAppReturn: true });
  return { list, total: totals[asked] };
}
