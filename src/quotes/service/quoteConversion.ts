import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';
import type { QuoteRecord } from '../quoteRecords';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { QuoteConversionRefused } from '../rules/quoteRefusals';
import { fetchQuoteById, quoteFacts } from './quoteReads';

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
 * Turns the quote into a sales order and answers the order's id. Throws `QuoteConversionRefused` when the backend says no,
 * and a plain error when no answer came: the order may then exist all the same, so read the quote again.
 */
export async function convertQuoteToOrder(
  quoteId: string,
  companyId: string,
  userId?: string | null,
): Promise<string> {
  const quote = await fetchQuoteById(quoteId, companyId);
  if (!quote) throw new Error('Quote not found');
  const { data, error } = await supabase.rpc('convert_quote_to_order_atomic', {
    p_quote_id: quoteId,
    p_company_id: companyId,
    p_created_by: userId ?? null,
    p_branch_id: null,
    p_expected_delivery_date: null,
    p_customer_po_number: null,
  });
  if (!error) return data;
  if (isOutcomeUnknown(error)) throw new Error('Failed to convert quote', { cause: error });
  throw new QuoteConversionRefused(
    error.message,
    explainRefusal(error.message, readDetails(error.details), quote),
  );
}
