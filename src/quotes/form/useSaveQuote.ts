import { useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import type { BlockedExplanation } from '../rules/blockedExplanations';
import { QuoteChangeRefused, QuoteOutdated } from '../rules/quoteRefusals';
import { askForApproval, tellOfApproval } from '../service/quoteApproval';
import { findOpenQuotesForCustomer, type OpenQuote } from '../service/quoteReads';
import { createQuote, updateQuote } from '../service/quotes';
import { findViolations, linesToApprove } from './discountCheck';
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
  async function write(company: string, draft: QuoteDraft, discount_approval_status: string | null) {
    if (stored) {
      const edit = { ...editToStore(draft, stored, tenantToday()), discount_approval_status };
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
      discount_approval_status,
    });
  }

  const [save, saving] = useSingleRun(async () => {
    const draft = form.takeDraft();
    if (!companyId) return showAlert('Error', 'Company context not found');
    const missing = missingIn(draft);
    if (missing) return showAlert(...missing);
    if (!stored && draft.customer.id && !acknowledged.current) {
      const open = await findOpenQuotesForCustomer(companyId, draft.customer.id);
      const found = open.filter(({ id }) => id !== ownId.current);
      setOpenQuotes(found);
      if (found.length) return;
    }
    try {
      const over = form.loaded ? findViolations(linesOf(draft), form.products, form.loaded.policy) : [];
      const quote = await write(companyId, draft, over.length ? 'pending_approval' : null);
      if (!quote) return;
      if (over.length) {
        const items = linesToApprove(linesOf(draft), over);
        const asked = await askForApproval(quote, user?.id, { items, bucketItemIds: [] });
        tellOfApproval(stored ? 'Updated' : 'Created', quote, asked);
      }
      leave();
    } catch (error) {
      console.error('Failed to save quote:', error);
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
