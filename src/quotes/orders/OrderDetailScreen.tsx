import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { AccessWait } from '@/app/access/AccessWait';
import { useAccess } from '@/app/access/access';
import { isOwnedByUser } from '@/app/access/ownership';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { orderDay } from '@/quotes/dayText';
import { NotesCard } from '@/quotes/PartyRow';
import { Loading, Notice } from '@/ui/notices/Notice';
import { OutOfDate } from '@/ui/read/ReadView';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import {
  InvoicesCard,
  OrderCustomerCard,
  OrderItemsCard,
  OrderSummaryCard,
  OrderTotalsCard,
} from './OrderCards';
import { OrderStatusButton } from './OrderStatusButton';
import type { SalesOrderRecord } from './orderRecords';
import { useOrderDetail } from './useOrderDetail';

export function OrderDetailScreen() {
  const orderId = useRouteParams('OrderDetail')?.orderId;
  const { user, companyId } = useAuth();
  const { loaded, dataScope } = useAccess();
  const leave = useLeaveScreen();
  const { order, invoices, loading, retry } = useOrderDetail(orderId, companyId);
  const shown = order.data;
  const mayView =
    !!shown && (dataScope('orders') !== 'own' || isOwnedByUser('orders', shown, { userId: user?.id }));

  const content = (): ReactNode => {
    if (!orderId || !companyId) {
      return (
        <Notice icon="receipt-outline" title="No order selected" actionLabel="Go back" onAction={leave} />
      );
    }
    if (loading) return <Loading />;
    if (shown === undefined) {
      return (
        <Notice
          icon="feather:wifi-off"
          title="Could not load this order"
          message={whyFailed(
            order.error,
            'This is a connection problem, not a missing order. Pull back and try again.',
          )}
          actionLabel="Retry"
          onAction={retry}
        />
      );
    }
    if (!shown) {
      return (
        <Notice
          icon="receipt-outline"
          title="Order not found"
          message="It may have been removed, or it belongs to another company."
        />
      );
    }
    if (!mayView) {
      if (!loaded) return <AccessWait />;
      return <Notice icon="lock-closed-outline" title="You don't have access to this order" />;
    }
    return (
      <>
        <OutOfDate read={{ ...(order.error ? order : invoices), retry }} flush />
        <OrderCardsOf order={shown} invoices={invoices} />
      </>
    );
  };

  return (
    <FloatingScreen
      title={(mayView && shown.order_number) || 'Order'}
      subtitle={mayView ? orderDay(shown.order_date) : undefined}
      onBack={leave}
    >
      {({ scrollProps, contentInset }) => (
        <ScrollView
          {...scrollProps}
          contentContainerStyle={[
            styles.cards,
            { ...contentInset, paddingTop: contentInset.paddingTop + 16 },
          ]}
        >
          {content()}
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

interface OrderCardsOfProps {
  order: SalesOrderRecord;
  invoices: ReturnType<typeof useOrderDetail>['invoices'];
}

function OrderCardsOf({ order, invoices }: OrderCardsOfProps) {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  const customerId = order.customer?.id;
  const owed = invoices.data ?? [];
  return (
    <>
      <OrderSummaryCard order={order} />
      <OrderCustomerCard
        order={order}
        onOpen={
          customerId && canView('customers')
            ? () => navigation.navigate('CustomerDetail', { customerId })
            : undefined
        }
      />
      <OrderItemsCard
        order={order}
        onOpen={
          canView('inventory')
            ? (productId) => navigation.navigate('ProductDetail', { productId })
            : undefined
        }
      />
      <OrderTotalsCard order={order} invoices={owed} />
      <InvoicesCard
        invoices={owed}
        failed={invoices.failed && !invoices.data}
        onRetry={invoices.retry}
        onOpen={
          canView('invoices') ? (invoiceId) => navigation.navigate('InvoiceDetail', { invoiceId }) : undefined
        }
      />
      <NotesCard notes={order.notes} />
      <OrderStatusButton order={order} />
    </>
  );
}

const styles = StyleSheet.create({ cards: { flexGrow: 1, gap: 12, paddingHorizontal: 16 } });
