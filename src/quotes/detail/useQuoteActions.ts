import { useState } from 'react';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { withTimeout } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { hasExpired } from '@/customers/overview/wording';
import { formatCurrency } from '@/ui/amounts/money';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { quoteDay } from '../dayText';
import type { QuoteRecord } from '../quoteRecords';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { shownTotal } from '../rules/cents';
import { QuoteChangeRefused, QuoteConversionRefused } from '../rules/quoteRefusals';
import type { QuoteAction } from '../rules/quoteStates';
import { askForApproval } from '../service/quoteApproval';
import { convertQuoteToOrder } from '../service/quoteConversion';
import { fetchQuoteById, findOrderedSince, quoteFacts } from '../service/quoteReads';
import { cancelQuote } from '../service/quotes';
import { tellOfApproval } from '../tellOfApproval';
import type { ShownQuote } from './useQuoteDetail';

function confirmConversion(quote: QuoteRecord, ordered: Awaited<ReturnType<typeof findOrderedSince>>) {
  const { valid_until } = quote;
  const question = 'This will create a sales order from this quotation. A quotation converts once.';
  const expired =
    valid_until && hasExpired(quote, tenantToday()) ? ` It was valid until ${quoteDay(valid_until)}.` : '';
  const since = ordered
    ? ` The customer has since ordered “${ordered.name}” with ${ordered.order_number}.`
    : '';
  return confirm('Convert to Order', question + expired + since, 'Convert');
}

const confirmChanged = (quote: QuoteRecord) =>
  confirm(
    'Changed meanwhile',
    `This quotation was changed after you opened it. Its total is now ${formatCurrency(shownTotal(quote))}. Convert it as it is now?`,
    'Convert',
  );

const confirmAsking = () =>
  confirm(
    'Approval Needed',
    'The discount needs an approval, and nobody has been asked for it yet.',
    'Send for approval',
  );

/** The actions on the quote's page: edit, convert, cancel, and ask for an approval. When one is refused, `explanation` says why. */
export function useQuoteActions({ quote, order, unasked }: ShownQuote, reload: () => Promise<void>) {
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

  /**
   * Shows a failure: in the explanation sheet when the refusal comes with an explanation, otherwise in an alert. Answers whether the sheet
   * has opened.
   */
  const report = (error: unknown) => {
    const explained = error instanceof QuoteConversionRefused || error instanceof QuoteChangeRefused;
    if (explained) setExplanation(error.explanation);
    else tellFailure(error, 'Error');
    return explained;
  };

  const [askApprovers, asking] = useSingleRun(async () => {
    tellOfApproval(null, quote, await askForApproval(quote, user?.id));
    await reload();
  });

  /** Converts the quote as the user has seen it. If a colleague has changed it since, asks again with the new total; null when the user declines. */
  async function convertAgreed(agreed: QuoteRecord): Promise<string | null> {
    try {
      return await convertQuoteToOrder(agreed.id, agreed.company_id, user?.id, agreed);
    } catch (error) {
      if (!(error instanceof ChangedMeanwhile)) throw error;
      const [present] = await Promise.all([fetchQuoteById(agreed.id, agreed.company_id), reload()]);
      return present && (await confirmChanged(present)) ? convertAgreed(present) : null;
    }
  }

  // Runs once at a time from the press on, so that a double tap asks only once.
  const [convert] = useSingleRun(async () => {
    if (unasked) return (await confirmAsking()) && askApprovers();
    if (!isOpenFor('convert')) return;
    setConverting(true);
    let orderId: string | null;
    try {
      // When the network is slow or fails, the question does without it.
      const ordered = await withTimeout(findOrderedSince(quote), 4_000).catch(() => undefined);
      if (!navigation.isFocused() || !(await confirmConversion(quote, ordered))) return;
      orderId = await convertAgreed(quote);
    } catch (error) {
      // Reading the quote again would close the explanation sheet.
      if (!report(error)) await reload();
      return;
    } finally {
      setConverting(false);
    }
    if (!orderId) return;
    // The home screen shows the new sale, so its data is read again.
    void readAgain(['me']);
    if (navigation.isFocused()) navigation.navigate('OrderDetail', { orderId });
  });

  const [cancel, cancelling] = useSingleRun(async (reason: string) => {
    if (!reason.trim()) return;
    try {
      await cancelQuote(quote.id, quote.company_id, user?.id ?? null, reason);
    } catch (error) {
      if (report(error)) setCancelOpen(false);
      return;
    }
    setCancelOpen(false);
    await reload();
  });

  return {
    explanation,
    closeExplanation: () => setExplanation(null),
    edit: () => {
      if (isOpenFor('edit')) navigation.navigate('QuoteForm', { quoteId: quote.id });
    },
    askApprovers,
    asking,
    convert,
    converting,
    askToCancel: () => setCancelOpen(isOpenFor('cancel')),
    keep: () => setCancelOpen(false),
    cancelOpen,
    cancel,
    cancelling,
  };
}
