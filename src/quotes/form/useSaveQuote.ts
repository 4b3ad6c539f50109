import { useMemo, useRef, useState } from 'react';
import { editsOf } from '@/app/backend/commit/edits';
import { failedTo, messageOf } from '@/app/backend/failures';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import type { QuoteRecord, QuoteUpdateInput } from '../quoteRecords';
import type { BlockedExplanation } from '../rules/blockedExplanations';
import { linesToApprove } from '../rules/discountVerdicts';
import { QuoteChangeRefused } from '../rules/quoteRefusals';
import { askForApproval, tellOfApproval } from '../service/quoteApproval';
import { fetchQuoteById, findOpenQuotesForCustomer, type OpenQuote } from '../service/quoteReads';
import { createQuote, updateQuote } from '../service/quotes';
import { checkDiscounts, type DiscountCheck } from './discountCheck';
import {
  columnsToStore,
  draftOf,
  editToStore,
  headerOptions,
  linesOf,
  missingIn,
  type QuoteDraft,
} from './quoteDraft';
import type { QuoteForm } from './useQuoteForm';

/** What the form held when it was opened. A validity that it only proposes is an edit. */
const opened = (quote: QuoteRecord): QuoteUpdateInput => ({
  ...columnsToStore(draftOf(quote, tenantToday())),
  valid_until: quote.valid_until,
  discount_approval_status: quote.discount_approval_status,
});

/** Checks and saves what stands in the form, once for each press, and asks for the approval of discounts over their limit. */
export function useSaveQuote(form: QuoteForm) {
  const { user, companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const stored = form.loaded?.quote ?? null;
  const editsSince = useMemo(() => editsOf(stored ? opened(stored) : {}), [stored]);
  const creation = useNewRecord();
  const acknowledged = useRef(false);
  const [openQuotes, setOpenQuotes] = useState<OpenQuote[]>([]);
  const [explanation, setExplanation] = useState<BlockedExplanation | null>(null);

  /** Asks for the discounts that need it, where nobody has decided about them meanwhile. */
  const askFor = async (quote: QuoteRecord, { items, violations }: DiscountCheck, anew = false) => {
    if (!violations.length || quote.discount_approval_status !== 'pending_approval') return null;
    const lines = linesToApprove(
      items,
      violations.map(({ index }) => index),
    );
    return askForApproval(quote, user?.id, { items: lines, bucketItemIds: [] }, { anew });
  };

  const create = (draft: QuoteDraft, check: DiscountCheck) =>
    creation.record({
      what: `the quote for ${draft.customer.name || 'a walk-in customer'}`,
      async write(id) {
        const quote = await createQuote({
          ...columnsToStore(draft),
          id,
          company_id: companyId,
          quote_date: tenantToday(),
          created_by: user?.id ?? null,
          items: check.items,
          discount_approval_status: check.status,
        });
        return { quote, asked: await askFor(quote, check) };
      },
      saved({ quote, asked }) {
        if (asked) tellOfApproval('Created', quote, asked);
        leave();
      },
      refusal: (error) => ['Error', `Failed to save quote: ${messageOf(error, 'Unknown error')}`],
    });

  /** Writes what was edited, and with edited lines how they were judged. Null when the user would rather not. */
  async function edit(quote: QuoteRecord, draft: QuoteDraft, { items, status, violations }: DiscountCheck) {
    const judged = { discount_approval_status: status };
    let edits = editsSince({ ...editToStore(draft, quote, tenantToday()), ...judged });
    if (edits.items) edits = { ...edits, ...headerOptions(draft, quote), ...judged, items };
    // Somebody may have decided about its discounts meanwhile.
    if (!Object.keys(edits).length) return violations.length ? fetchQuoteById(quote.id, companyId) : quote;
    return replaceIfAgreed(quote, (known) => updateQuote(quote.id, edits, known));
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
      const found = open.filter(({ id }) => id !== creation.id.current);
      setOpenQuotes(found);
      if (found.length) return;
    }
    const check = checkDiscounts(linesOf(draft), form.products, form.loaded);
    if (!stored) return create(draft, check);
    try {
      const quote = await edit(stored, draft, check);
      if (!quote) return;
      const asked = await askFor(quote, check, draft.touched);
      if (asked) tellOfApproval('Updated', quote, asked);
      leave();
    } catch (error) {
      console.error('Failed to save quote:', error);
      if (error instanceof QuoteChangeRefused) setExplanation(error.explanation);
      else tellFailure(failedTo('save quote', error), 'Error');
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
