import { supabase } from '@/app/backend/client';
import { isMissingProcedure, isOutcomeUnknown } from '@/app/backend/failures';
import { isChangedAt } from '@/app/backend/writing/changeTime';
import type { QuoteRecord } from '../quoteRecords';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { QuoteConversionRefused, QuoteOutdated } from '../rules/quoteRefusals';
import { fetchQuoteById, orderOf, quoteFacts } from './quoteReads';

interface RefusalDetails {
  order_id?: string | null;
  order_number?: string | null;
  status?: string | null;
}

function readDetails(text: unknown): RefusalDetails {
  try {
    const details = typeof text === 'string' ? JSON.parse(text) : null;
    return typeof details === 'object' && details ? details : {};
  } catch {
    return {};
  }
}

const APPROVAL_CODES: Readonly<Record<string, string>> = {
  QUOTE_DISCOUNT_PENDING: 'pending_approval',
  QUOTE_DISCOUNT_REJECTED: 'rejected',
};

const UNEXPLAINED: BlockedExplanation = {
  title: 'Conversion could not be completed',
  because: 'The system refused the conversion and did not say why.',
  whatToDo: 'Reload the quotation and try again.',
};

function explainRefusal(code: string, details: RefusalDetails, quote: QuoteRecord): BlockedExplanation {
  const facts = quoteFacts(quote, null);
  const context =
    code === 'QUOTE_ALREADY_CONVERTED'
      ? {
          ...facts,
          status: 'converted',
          convertedOrderId: details.order_id ?? null,
          convertedOrderNumber: details.order_number ?? null,
        }
      : {
          ...facts,
          status: details.status || facts.status,
          discountApprovalStatus: APPROVAL_CODES[code] ?? facts.discountApprovalStatus,
        };
  return explainBlocked('convert', context) ?? UNEXPLAINED;
}

/**
 * Turns the quote into a sales order and answers the order's id, which is looked for when the answer gets lost. Throws
 * `QuoteConversionRefused` when the backend says no, and a plain error when nobody knows. With `known`, the quote as the user saw it, it throws `QuoteOutdated` in place of converting what somebody has saved since.
 */
export async function convertQuoteToOrder(
  quoteId: string,
  companyId: string,
  userId?: string | null,
  known?: Pick<QuoteRecord, 'updated_at'>,
): Promise<string> {
  const quote = await fetchQuoteById(quoteId, companyId);
  if (!quote) throw new Error('Quote not found');
  if (known && !isChangedAt(quote, known.updated_at) && !explainBlocked('convert', quoteFacts(quote, null))) {
    throw new QuoteOutdated();
  }
  const convert = (guard?: object) =>
    supabase.rpc('convert_quote_to_order_atomic', {
      ...guard,
      p_quote_id: quoteId,
      p_company_id: companyId,
      p_created_by: userId ?? null,
      p_branch_id: null,
      p_expected_delivery_date: null,
      p_customer_po_number: null,
    });
  const guarded = await convert(known && { p_known_updated_at: known.updated_at });
  // A backend whose procedure takes no such guard has only the look above.
  const { data, error } = known && isMissingProcedure(guarded.error) ? await convert() : guarded;
  if (!error) return data;
  if (error.message === 'QUOTE_CHANGED') throw new QuoteOutdated();
  if (isOutcomeUnknown(error)) {
    const { data: made } = await orderOf(quoteId, companyId).retry(true);
    if (made) return made.id;
    throw new Error('Failed to convert quote', { cause: error });
  }
  throw new QuoteConversionRefused(
    error.message,
    explainRefusal(error.message, readDetails(error.details), quote),
  );
}
