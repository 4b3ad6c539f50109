/*
 * Shows the invoice whose id is in the route, and holds it back from users whose scope covers only
 * their own. Rendering passes through gates in a fixed order: the read must have data, then the
 * owner must match, and only then do the cards appear. Each card gets the same shown object, so
 * they all describe one reading of the invoice.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AccessWait } from '@/app/access/AccessWait';
import { useAccess } from '@/app/access/access';
import { isOwnedByUser } from '@/app/access/ownership';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { formatShortDate } from '@/ui/time/dates';
import { INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import { CustomerCard, PaymentsCard, ValueCard } from './InvoiceCards';
import { AttentionBanner, BillMarginCard, ItemsCard } from './ItemsCard';
import { useInvoiceDetail } from './useInvoiceDetail';

/** One invoice whole, and the place from which its balance is collected. */
export function InvoiceDetailScreen() {
  const { invoiceId } = useRouteParams('InvoiceDetail');
  const { user } = useAuth();
  const { loaded, dataScope } = useAccess();
  const leave = useLeaveScreen();
  const invoice = useInvoiceDetail(invoiceId);
  const shown = invoice.data;

  // Frames the early answers, with a general title because the invoice number isn't known or
  // mustn't be shown at that point.
  const inPlace = (content: ReactNode) => (
    <NoticeScreen title="Invoice" onBack={leave}>
      {content}
    </NoticeScreen>
  );
  // Tests for data and not for an error, so an invoice that the read still holds stays on screen,
  // with OutOfDate above its cards.
  if (!shown)
    return inPlace(
      <NotReady read={invoice} loading="Loading invoice..." failedTitle="Couldn't load invoice" />,
    );
  // Ownership is judged from the invoice's own fields, so this check can't run before the read has
  // data.
  if (dataScope('invoices') === 'own' && !isOwnedByUser('invoices', shown.invoice, { userId: user?.id })) {
    // Until access has loaded, the scope isn't taken as final: the user sees a wait instead of a
    // refusal that might be withdrawn a moment later.
    if (!loaded) return inPlace(<AccessWait />);
    return inPlace(<Notice icon="lock-closed-outline" title="You don't have access to this invoice" />);
  }

  const { invoice_number, invoice_date, due_date, status } = shown.row;
  // An invoice without a date shows a dash, so the due date after it still reads as the second of
  // two.
  const dated = invoice_date ? formatShortDate(invoice_date) : '—';
  return (
    <FloatingScreen
      title={invoice_number}
      subtitle={due_date ? `${dated}  ·  due ${formatShortDate(due_date)}` : dated}
      onBack={leave}
      actions={<LookBadge look={INVOICE_STATUS_LOOK[status]} />}
    >
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={invoice.refresh}>
          <OutOfDate read={invoice} />
          <View style={styles.cards}>
            <AttentionBanner shown={shown} />
            <CustomerCard shown={shown} />
            <ValueCard shown={shown} />
            <PaymentsCard shown={shown} />
            <ItemsCard shown={shown} />
            <BillMarginCard shown={shown} />
          </View>
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({ cards: { gap: 12, padding: 16 } });
