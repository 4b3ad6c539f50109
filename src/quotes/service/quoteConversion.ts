import { commit } from '@/app/backend/commit/commit';
import { ChangedMeanwhile, type Refused } from '@/app/backend/commit/errors';
import { call, check } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import type { QuoteRecord } from '../quoteRecords';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { QuoteConversionRefused } from '../rules/quoteRefusals';
import { explainStoredQuote, fetchQuoteById, quoteFacts } from './quoteReads';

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
 * Turns the quote into a sales order and answers the order's id. Throws `QuoteConversionRefused` when the backend says no. With `known`,
 * the quote as the user saw it, it throws `ChangedMeanwhile` in place of converting what somebody has saved since.
 */
export async function convertQuoteToOrder(
  quoteId: string,
  companyId: string,
  userId?: string | null,
  known?: Pick<QuoteRecord, 'updated_at'>,
): Promise<string> {
  const conversion = call('convert_quote_to_order_atomic', {
    p_quote_id: quoteId,
    p_company_id: companyId,
    p_created_by: userId ?? null,
    p_branch_id: null,
    p_expected_delivery_date: null,
    p_customer_po_number: null,
  });
  const unchanged = known && check('quotes', { id: quoteId }, { updated_at: known.updated_at });
  try {
    const answers = await commit<string[]>(
      // Unlike `always`, this lets a conversion that was broken off begin again: the backend makes one order of a quote all the same.
      { on: ['quotes', quoteId], typed: { convert: known?.updated_at }, counts: () => true },
      unchanged ? [unchanged, conversion] : [conversion],
    );
    return answers.at(-1) as string;
  } catch (error) {
    if (isPassing(error)) throw error;
    const quote = await fetchQuoteById(quoteId, companyId);
    if (!quote) throw new Error('Quote not found');
    if (error instanceof ChangedMeanwhile) {
      const blocked = await explainStoredQuote('convert', quote);
      throw blocked ? new QuoteConversionRefused('QUOTE_CHANGED', blocked) : error;
    }
    const { message, details } = error as Refused;
    throw new QuoteConversionRefused(message, explainRefusal(message, readDetails(details), quote));
  }
}
