/*
 * Shows the quotation named in the route, or a notice in its place while it loads, does not exist
 * or may not be seen. The outer component settles those cases in order and renders the inner one
 * only with a quote in hand, so the action hook never has to deal with a missing one. The inner
 * component draws the cards, the action bar and the sheets, and gives the hook a way to read the
 * quote again after a change. Whenever loading turns true, the notice replaces the inner
 * component, and the state of its sheets is lost with it.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { AccessWait } from '@/app/access/AccessWait';
import { useAccess } from '@/app/access/access';
import { isOwnedByUser } from '@/app/access/ownership';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { BlockedActionSheet } from '@/quotes/BlockedActionSheet';
import { quoteDay } from '@/quotes/dayText';
import { NotesCard } from '@/quotes/PartyRow';
import { Button } from '@/ui/kit';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { OutOfDate } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { CancelQuoteSheet } from './CancelQuoteSheet';
import { QuoteActionBar } from './QuoteActionBar';
import {
  DiscountApprovalBanner,
  QuoteCustomerCard,
  QuoteDatesCard,
  QuoteItemsCard,
  QuoteStatusChip,
  QuoteSummaryCard,
} from './QuoteCards';
import { shareQuote } from './shareQuote';
import { useQuoteActions } from './useQuoteActions';
import { type ShownQuote, useQuoteDetail } from './useQuoteDetail';

export function QuoteDetailScreen() {
  const { quoteId } = useRouteParams('QuoteDetail');
  const { user } = useAuth();
  const { loaded, dataScope } = useAccess();
  const leave = useLeaveScreen();
  const { loading, read } = useQuoteDetail(quoteId);
  const shown = read.data;

  // Gives each waiting or refusing state the same header, so that the user can go back from all of
  // them.
  const inPlace = (content: ReactNode) => (
    <NoticeScreen title="Quote" onBack={leave}>
      {content}
    </NoticeScreen>
  );
  // Comes before the check for a missing quote: until the read is done, absent data does not yet
  // mean that there is no such quote.
  if (loading) return inPlace(<Loading label="Loading quote..." />);
  const back = { actionLabel: 'Go Back', onAction: leave };
  if (!shown) return inPlace(<Notice icon="alert-circle-outline" title="Quote not found" {...back} />);
  // Ownership counts only under the "own" scope; with another scope the quote is shown whoever it
  // belongs to.
  if (dataScope('quotes') === 'own' && !isOwnedByUser('quotes', shown.quote, { userId: user?.id })) {
    // A refusal has to wait until access is loaded. Before that, the same result shows a wait,
    // while a quote that passes the check is shown at once.
    if (!loaded) return inPlace(<AccessWait />);
    return inPlace(
      <Notice icon="lock-closed-outline" title="You don't have access to this quote" {...back} />,
    );
  }
  return <QuoteDetail shown={shown} read={read} onBack={leave} />;
}

interface QuoteDetailProps {
  /**
   * The same data as in `read`, with null already ruled out. `read` comes along for the
   * out-of-date mark.
   */
  shown: ShownQuote;
  read: Read<ShownQuote | null>;
  onBack: () => void;
}

/**
 * The action bar and the sheets are siblings of the scroll view, so they do not scroll away with
 * the cards. An unasked approval adds its own button, and the convert action then offers to ask
 * the approvers instead of converting.
 */
function QuoteDetail({ shown, read, onBack }: QuoteDetailProps) {
  const { quote } = shown;
  const navigation = useAppNavigation();
  const actions = useQuoteActions(shown, () => read.refresh({ quiet: true }));
  return (
    <FloatingScreen
      title={quote.quote_number || 'Quote'}
      subtitle={quoteDay(quote.quote_date)}
      onBack={onBack}
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            contentContainerStyle={[
              styles.cards,
              { ...contentInset, paddingTop: contentInset.paddingTop + 16 },
            ]}
          >
            <OutOfDate read={read} flush />
            <QuoteStatusChip status={quote.status} />
            <DiscountApprovalBanner quote={quote} unasked={shown.unasked} />
            {shown.unasked && (
              <Button
                title="Send for approval"
                fullWidth
                loading={actions.asking}
                onPress={() => void actions.askApprovers()}
              />
            )}
            <QuoteCustomerCard quote={quote} />
            <QuoteItemsCard quote={quote} />
            <QuoteSummaryCard quote={quote} />
            <QuoteDatesCard quote={quote} />
            <NotesCard notes={quote.notes} />
          </ScrollView>
          <QuoteActionBar
            onShare={() => void shareQuote(quote)}
            onEdit={actions.edit}
            onConvert={() => void actions.convert()}
            onCancel={actions.askToCancel}
            converting={actions.converting}
          />
          <CancelQuoteSheet
            visible={actions.cancelOpen}
            busy={actions.cancelling}
            onConfirm={(reason) => void actions.cancel(reason)}
            onKeep={actions.keep}
          />
          <BlockedActionSheet
            explanation={actions.explanation}
            onClose={actions.closeExplanation}
            onNavigate={(...target) => navigation.navigate(...target)}
          />
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 12, paddingHorizontal: 16 },
});
