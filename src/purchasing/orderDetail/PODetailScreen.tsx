/*
 * Shows one purchase order, found by the `poId` of the route. A single read feeds the whole
 * screen: until it holds an order, the page shows either a not-found notice or the state of the
 * read, and after that the order's cards with its status as a badge. The footer appears only where
 * `hasActions` finds something to do.
 */
import { fallBackOn, isNoRow } from '@/app/backend/failures';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveOnFailure } from '@/app/navigation/useLeaveOnFailure';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { getPurchaseOrder } from '../orders/orders';
import { Page } from '../Page';
import { orderLook } from '../statusLooks';
import { hasActions, OrderActions } from './OrderActions';
import { dateText, OrderCards } from './OrderCards';

export function PODetailScreen() {
  const { poId } = useRouteParams('PODetail');
  const { companyId } = useAuth();
  const leave = useLeaveScreen();
  const read = useRead({
    question: ['purchasing', 'order', companyId, poId],
    // A missing row becomes null and counts as an answer. Other failures still reach `useRead`,
    // which keeps "no such order" apart from "could not load".
    read: () => getPurchaseOrder(poId).catch(fallBackOn(isNoRow, () => null)),
    logAs: 'Failed to load purchase order:',
  });
  useLeaveOnFailure(read, 'Failed to load purchase order');
  const order = read.data;

  // Undefined means that there is no answer yet, null that there is no such order. Both are falsy,
  // so the strict test for null below decides between them.
  if (!order) {
    return (
      <Page title="Purchase Order" onBack={leave}>
        {order === null ? (
          <Notice
            icon="alert-circle-outline"
            title="Order not found"
            actionLabel="Go Back"
            onAction={leave}
          />
        ) : (
          <NotReady read={read} loading="Loading order..." />
        )}
      </Page>
    );
  }
  return (
    <Page
      title={order.po_number || 'Purchase Order'}
      subtitle={dateText(order.order_date)}
      onBack={leave}
      actions={<LookBadge look={orderLook(order.status)} />}
      footer={hasActions(order) && <OrderActions key={order.id} order={order} />}
    >
      <OutOfDate flush read={read} />
      <OrderCards order={order} />
    </Page>
  );
}
