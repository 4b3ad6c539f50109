import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { QuoteChangeRefused, QuoteConversionRefused } from '../rules/quoteRefusals';
import type { QuoteAction } from '../rules/quoteStates';
import { convertQuoteToOrder } from '../service/quoteConversion';
import { quoteFacts } from '../service/quoteReads';
import { cancelQuote } from '../service/quotes';
import type { ShownQuote } from './useQuoteDetail';

const confirmConversion = () =>
  confirm(
    'Convert to Order',
    'This will create a sales order from this quotation. A quotation converts once.',
    'Convert',
  );

/** What can be done with the quote on the screen. A refusal comes as an explanation. */
export function useQuoteActions({ quote, order }: ShownQuote, reload: () => Promise<void>) {
  const navigation = useAppNavigation();
  const { user } = useAuth();
  const [explanation, setExplanation] = useState<BlockedExplanation | null>(null);
  const [converting, setConverting] = useState(false);
  const [cancelOpen, setCancelOpen] = useState(false);

  const isOpenFor = (action: QuoteAction) => {
    const blocked = explainBlocked(action, quoteFacts(quote, order));
    setExplanation(blocked);
    return !blocked;
  };

  /** An explained refusal goes to the sheet, anything else into an alert. */
  const report = (error: unknown, fallback: string) => {
    const explained = error instanceof QuoteConversionRefused || error instanceof QuoteChangeRefused;
    if (explained) setExplanation(error.explanation);
    else showAlert('Error', messageOf(error, fallback));
    return explained;
  };

  // The guard holds from the press on, so that a second one does not ask twice.
  const [convert] = useSingleRun(async () => {
    if (!isOpenFor('convert') || !(await confirmConversion())) return;
    setConverting(true);
    try {
      const orderId = await convertQuoteToOrder(quote.id, quote.company_id, user?.id);
      if (navigation.isFocused()) navigation.navigate('OrderDetail', { orderId });
    } catch (error) {
      // Without an answer the order may exist all the same.
      if (!report(error, 'Failed to convert quote')) await reload();
    } finally {
      setConverting(false);
    }
  });

  const [cancel, cancelling] = useSingleRun(async (reason: string) => {
    if (!reason.trim()) return;
    try {
      await cancelQuote(quote.id, quote.company_id, user?.id ?? null, reason);
      setCancelOpen(false);
      await reload();
    } catch (error) {
      if (report(error, 'Failed to cancel')) setCancelOpen(false);
    }
  });

  return {
    explanation,
    closeExplanation: () => setExplanation(null),
    edit: () => {
      if (isOpenFor('edit')) navigation.navigate('QuoteForm', { quoteId: quote.id });
    },
    convert,
    converting,
    askToCancel: () => setCancelOpen(isOpenFor('cancel')),
    keep: () => setCancelOpen(false),
    cancelOpen,
    cancel,
    cancelling,
  };
}
