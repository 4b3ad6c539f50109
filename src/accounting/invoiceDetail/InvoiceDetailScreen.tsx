import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { isOwnedByUser } from '@/app/access/ownership';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatShortDate } from '@/ui/dates';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { LookBadge } from '@/ui/LookBadge';
import { LoadFailed, Loading, Notice } from '@/ui/Notice';
import { NoticeScreen } from '@/ui/NoticeScreen';
import { INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import { CustomerCard, PaymentsCard, ValueCard } from './InvoiceCards';
import { AttentionBanner, BillMarginCard, ItemsCard } from './ItemsCard';
import { useInvoiceDetail } from './useInvoiceDetail';

/** One invoice whole, and the place from which its balance is collected. */
export function InvoiceDetailScreen() {
  const { invoiceId } = useRouteParams('InvoiceDetail');
  const { user } = useAuth();
  const { dataScope } = useAccess();
  const leave = useLeaveScreen();
  const { shown, error, load, refresh, refreshing } = useInvoiceDetail(invoiceId);

  const inPlace = (content: ReactNode) => (
    <NoticeScreen title="Invoice" onBack={leave}>
      {content}
    </NoticeScreen>
  );
  if (!shown) {
    return inPlace(
      error ? (
        <LoadFailed title="Couldn't load invoice" error={error} onRetry={() => void load()} />
      ) : (
        <Loading label="Loading invoice..." />
      ),
    );
  }
  if (dataScope('invoices') === 'own' && !isOwnedByUser('invoices', shown.invoice, { userId: user?.id })) {
    return inPlace(<Notice icon="lock-closed-outline" title="You don't have access to this invoice" />);
  }

  const { invoice_number, invoice_date, due_date, status } = shown.row;
  const dated = invoice_date ? formatShortDate(invoice_date) : '—';
  return (
    <FloatingScreen
      title={invoice_number}
      subtitle={due_date ? `${dated}  ·  due ${formatShortDate(due_date)}` : dated}
      onBack={leave}
      actions={<LookBadge look={INVOICE_STATUS_LOOK[status]} />}
    >
      {({ scrollProps, contentInset }) => (
        <ScrollView
          {...scrollProps}
          contentContainerStyle={contentInset}
          refreshControl={
            <RefreshControl
              refreshing={refreshing}
              onRefresh={() => void refresh()}
              progressViewOffset={scrollProps.progressViewOffset}
            />
          }
        >
          <View style={styles.cards}>
            <AttentionBanner shown={shown} />
            <CustomerCard shown={shown} />
            <ValueCard shown={shown} />
            <PaymentsCard shown={shown} />
            <ItemsCard shown={shown} />
            <BillMarginCard shown={shown} />
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({ cards: { gap: 12, padding: 16 } });
