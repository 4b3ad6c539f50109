import { useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import type { BlockedExplanation } from '../rules/blockedExplanations';
import { linesToApprove } from '../rules/discountVerdicts';
import { QuoteCancelled, QuoteChangeRefused, QuoteOutdated } from '../rules/quoteRefusals';
import { askForApproval, tellOfApproval } from '../service/quoteApproval';
import { findOpenQuotesForCustomer, type OpenQuote } from '../service/quoteReads';
import { createQuote, updateQuote } from '../service/quotes';
import { checkDiscounts, type DiscountCheck } from './discountCheck';
import { columnsToStore, editToStore, linesOf, missingIn, type QuoteDraft } from './quoteDraft';
import type { QuoteForm } from './useQuoteForm';

const confirmReplacing = () =>
  confirm(
    'Changed meanwhile',
    'This quote was changed after you opened it. Saving yours replaces what was changed.',
    'Save anyway',
  );

/** Checks and saves what stands in the form, once for each press, and asks for the approval of discounts over their limit. */
export function useSaveQuote(form: QuoteForm) {
  const { user, companyId } = useAuth();
  const leave = useLeaveScreen();
  const stored = form.loaded?.quote ?? null;
  // Saved again after a lost answer, it is still the same quote.
  const ownId = useRef(newId());
  const acknowledged = useRef(false);
  const [openQuotes, setOpenQuotes] = useState<OpenQuote[]>([]);
  const [explanation, setExplanation] = useState<BlockedExplanation | null>(null);

  /** Answers null when the user would rather not save after all. */
  async function write(company: string, draft: QuoteDraft, { items, status }: DiscountCheck) {
    const judged = { items, discount_approval_status: status };
    if (stored) {
      const edit = { ...editToStore(draft, stored, tenantToday()), ...judged };
      try {
        return await updateQuote(stored.id, edit, stored);
      } catch (error) {
        if (!(error instanceof QuoteOutdated)) throw error;
        return (await confirmReplacing()) ? updateQuote(stored.id, edit) : null;
      }
    }
    return createQuote({
      ...columnsToStore(draft),
      id: ownId.current,
      company_id: company,
      quote_date: tenantToday(),
      created_by: user?.id ?? null,
      ...judged,
    });
  }

  const [save, saving] = useSingleRun(async () => {
    const draft = form.takeDraft();
    if (!companyId) return showAlert('Error', 'Company context not found');
    if (!form.loaded) return;
    if (form.numbers.unreadable)
      return showAlert('Invalid Number', 'Correct the fields that are marked in red.');
    const missing = missingIn(draft);
    if (missing) return showAlert(...missing);
    if (!stored && draft.customer.id && !acknowledged.current) {
      const open = await findOpenQuotesForCustomer(companyId, draft.customer.id);
      const found = open.filter(({ id }) => id !== ownId.current);
      setOpenQuotes(found);
      if (found.length) return;
    }
    try {
      const check = checkDiscounts(linesOf(draft), form.products, form.loaded);
      const quote = await write(companyId, draft, check);
      if (!quote) return;
      if (check.violations.length) {
        const items = linesToApprove(
          check.items,
          check.violations.map(({ index }) => index),
        );
        const anew = !!stored && draft.touched;
        const asked = await askForApproval(quote, user?.id, { items, bucketItemIds: [] }, { anew });
        tellOfApproval(stored ? 'Updated' : 'Created', quote, asked);
      }
      leave();
    } catch (error) {
      console.error('Failed to save quote:', error);
      // Saved once more, it is a quote of its own.
      if (error instanceof QuoteCancelled) ownId.current = newId();
      if (error instanceof QuoteChangeRefused) setExplanation(error.explanation);
      else showAlert('Error', `Failed to save quote: ${messageOf(error, 'Unknown error')}`);
    }
  });

  return {
    save,
    saving,
    openQuotes,
    forgetOpenQuotes: () => setOpenQuotes([]),
    continueAnyway: () => {
      acknowledged.current = true;
      setOpenQuotes([]);
      return save();
    },
    explanation,
    closeExplanation: () => setExplanation(null),
  };
}
