/*
 * Turns the contents of the quote form into a stored quote and decides what the user hears about
 * it. A press of save takes the draft, including the field still being edited, and runs it through
 * checks that can each end the attempt. What passes goes one of two ways: without a stored quote
 * it is created, otherwise just the columns that differ from the opened quote are written. Both
 * ways use the same discount check, whose violations decide whether approval is requested. Open
 * quotes of the customer and refused changes are kept as state for the screen to show, and the
 * screen is left after a completed save.
 */
import { useMemo, useRef, useState } from 'react';
import { editsOf } from '@/app/backend/commit/edits';
import { failedTo, messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import type { QuoteRecord, QuoteUpdateInput } from '../quoteRecords';
import type { BlockedExplanation } from '../rules/blockedExplanations';
import { linesToApprove } from '../rules/discountVerdicts';
import { QuoteChangeRefused } from '../rules/quoteRefusals';
import { approvalWrites, askForApproval } from '../service/quoteApproval';
import { findOpenQuotesForCustomer, type OpenQuote } from '../service/quoteReads';
import { createQuoteAndAsk, updateQuote } from '../service/quotes';
import { tellOfApproval } from '../tellOfApproval';
import { checkDiscounts, type DiscountCheck } from './discountCheck';
import {
  columnsToStore,
  draftOf,
  editToStore,
  headerOptions,
  linesOf,
  missingIn,
  type QuoteDraft,
  totalsToStore,
} from './quoteDraft';
import type { QuoteForm } from './useQuoteForm';

/**
 * The columns as they were when the form was opened, to find out what the user has edited. The validity is the stored one: for a quote
 * without any, the date that the form proposes counts as an edit.
 */
const opened = (quote: QuoteRecord): QuoteUpdateInput => ({
  ...columnsToStore(draftOf(quote, tenantToday())),
  valid_until: quote.valid_until,
  discount_approval_status: quote.discount_approval_status,
});

/** The "Save" button of the quote form: checks the draft, saves it, and requests an approval for discounts above their limit. */
export function useSaveQuote(form: QuoteForm) {
  const { user, companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  // Null both for a new quote and while the form is still loading. The save therefore tests
  // `form.loaded` before it takes null to mean "create".
  const stored = form.loaded?.quote ?? null;
  // The baseline is rebuilt only when another stored record arrives, so typing in the form doesn't
  // shift what counts as edited.
  const editsSince = useMemo(() => editsOf(stored ? opened(stored) : {}), [stored]);
  const creation = useNewRecord();
  // A ref, since `continueAnyway` sets it and calls `save` in the same go, before a render could
  // deliver new state.
  const acknowledged = useRef(false);
  const [openQuotes, setOpenQuotes] = useState<OpenQuote[]>([]);
  const [explanation, setExplanation] = useState<BlockedExplanation | null>(null);

  // The indexes of the violations point into the items of the same check, so the two have to come
  // from one `DiscountCheck`.
  const discountsOf = ({ items, violations }: DiscountCheck) => ({
    items: linesToApprove(
      items,
      violations.map(({ index }) => index),
    ),
    bucketItemIds: [],
  });

  // The checked items stand after the spread columns and so replace the draft's own. A request for
  // approval goes along only when the check found violations.
  const create = (draft: QuoteDraft, check: DiscountCheck) =>
    creation.record({
      what: `the quote for ${draft.customer.name || 'a walk-in customer'} over ${formatCurrency(totalsToStore(draft, null).grand_total)}`,
      write: (id) =>
        createQuoteAndAsk(
          {
            ...columnsToStore(draft),
            id,
            company_id: companyId,
            quote_date: tenantToday(),
            created_by: user?.id ?? null,
            items: check.items,
            discount_approval_status: check.status,
          },
          check.violations.length ? discountsOf(check) : undefined,
        ),
      saved({ quote, isAsked }) {
        if (check.violations.length) tellOfApproval('Created', quote, isAsked ? 'asked' : 'no approvers');
        leave();
      },
      refusal: (error) => ['Error', `Failed to save quote: ${messageOf(error, 'Unknown error')}`],
    });

  /** Saves the edited columns. With edited lines go their approval status and, if needed, a new request for approval. */
  async function edit(quote: QuoteRecord, draft: QuoteDraft, check: DiscountCheck) {
    const judged = { discount_approval_status: check.status };
    // The approval status takes part in the comparison, so a status that now comes out differently
    // is an edit even when no column of the form was changed.
    let edits = editsSince({ ...editToStore(draft, quote, tenantToday()), ...judged });
    // The comparison drops what is unchanged, so edited lines get their status back here, even if
    // it equals the stored one. If only the notes were changed, `items` is absent and neither
    // discount nor tax rate is written.
    if (edits.items) edits = { ...edits, ...headerOptions(draft, quote), ...judged, items: check.items };
    const asksAnew = !!edits.items && check.violations.length > 0;
    // Built on the stored quote with the new totals laid over it, since the request is prepared
    // before the update and is handed over together with it.
    const request = asksAnew
      ? await approvalWrites({ ...quote, ...totalsToStore(draft, quote) }, user?.id, discountsOf(check))
      : [];
    const save = () => replaceIfAgreed(quote, (known) => updateQuote(quote.id, edits, known, request));
    // Without edits nothing is written and the stored quote counts as saved. The steps below still
    // run, so saving an unchanged quote whose lines exceed their limit asks for approval.
    const saved = Object.keys(edits).length ? await save() : quote;
    // Null: the user chose to keep what a colleague has saved.
    if (!saved) return;
    if (asksAnew) tellOfApproval('Updated', saved, request.length ? 'asked' : 'no approvers');
    else if (check.violations.length) tellOfApproval('Updated', saved, await askForApproval(saved, user?.id));
    leave();
  }

  const [save, saving] = useSingleRun(async () => {
    // Has to come first: `form.draft` is that of the last render and may lack the field still
    // being edited.
    const draft = form.takeDraft();
    if (!companyId) return showAlert('Error', 'Company context not found');
    if (!form.loaded) return;
    if (form.numbers.unreadable)
      return showAlert('Invalid Number', 'Correct the fields that are marked in red.');
    const missing = missingIn(draft);
    if (missing) return showAlert(...missing);
    // Only a new quote for a known customer is looked up; a walk-in has no id to search by.
    if (!stored && draft.customer.id && !acknowledged.current) {
      // A failed lookup counts as "no open quotes", just like one that takes longer than four
      // seconds, and doesn't stop the save.
      const looking = findOpenQuotesForCustomer(companyId, draft.customer.id);
      // When the network is slow, the quote is saved without this warning.
      const open = await withTimeout(looking, 4_000).catch(() => []);
      // An earlier attempt may have stored this very quote under the same id; it must not be
      // reported as another open one.
      const found = open.filter(({ id }) => id !== creation.id.current);
      setOpenQuotes(found);
      if (found.length) return;
    }
    const check = checkDiscounts(linesOf(draft), form.products, form.loaded);
    // Creation reports its failures through its own `refusal` text; the handling below is for
    // edits.
    if (!stored) return create(draft, check);
    try {
      await edit(stored, draft, check);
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
    // Runs the whole save again, from taking the draft on, but without the lookup of open quotes.
    continueAnyway: () => {
      acknowledged.current = true;
      setOpenQuotes([]);
      return save();
    },
    explanation,
    closeExplanation: () => setExplanation(null),
  };
}
