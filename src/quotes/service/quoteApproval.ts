import { supabase } from '@/app/backend/client';
import { mayFail, type Write } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import { dataOf } from '@/app/backend/requests';
import {
  discountApprovalWrites,
  NO_APPROVERS,
  submitDiscountApproval,
} from '@/approvals/discounts/discountApproval';
import type { DiscountApprovalRequest } from '@/approvals/discounts/discountRequest';
import { readQuoteRequest } from '@/approvals/discounts/quoteRequest';
import type { QuoteRecord } from '../quoteRecords';
import { flaggedLines, linesToApprove, waitsForApproval } from '../rules/discountVerdicts';
import { linesOfQuote } from '../rules/lineArithmetic';

/** The lines whose discounts are above their limit, and the cart and session that the quote comes from. */
export type Discounts = Pick<DiscountApprovalRequest, 'items' | 'bucketItemIds' | 'sessionId'>;

export type Asking = 'asked' | 'no approvers' | 'not sent';

type AskedAbout = Pick<QuoteRecord, 'id' | 'company_id' | 'quote_number' | 'grand_total' | 'discount_amount'>;

const requestFor = (quote: AskedAbout, userId: string, discounts: Discounts): DiscountApprovalRequest => ({
  ...discounts,
  companyId: quote.company_id,
  userId,
  totalAmount: quote.grand_total,
  totalDiscount: quote.discount_amount,
  quoteId: quote.id,
  quoteNumber: quote.quote_number,
});

/**
 * The writes that request an approval of a quote's discounts, for the commit that saves the quote. Empty when there is nobody to ask. The
 * quote is saved even if the request is refused.
 */
export async function approvalWrites(
  quote: AskedAbout,
  userId: string | null | undefined,
  discounts: Discounts,
): Promise<Write[]> {
  if (!userId) return [];
  const request = await discountApprovalWrites(requestFor(quote, userId, discounts)).catch((error) => {
    if (isPassing(error)) throw error;
    console.warn('The request for the discount could not be made:', error);
    return [];
  });
  return request.length ? [mayFail(request)] : [];
}

/** Whether the answers of a commit include a request for approval. */
export const hasAsked = (answers: unknown[]) =>
  answers.some((answer) => (answer as { source_type?: string } | null)?.source_type === 'sales_discount');

/**
 * Requests an approval for the discounts of a stored quote, unless a request for it is open. Null when it waits for none. Reads the quote
 * again, since a colleague may have raised a discount: the approvers decide on what they are told.
 */
export async function askForApproval(
  { id, company_id }: Pick<QuoteRecord, 'id' | 'company_id'>,
  userId: string | null | undefined,
): Promise<Asking | null> {
  if (!userId) return 'not sent';
  try {
    const quote = await dataOf<QuoteRecord | null>(
      supabase.from('quotes').select().match({ id, company_id }).maybeSingle().retry(true),
    );
    if (!quote || !waitsForApproval(quote)) return null;
    const discounts = { items: linesToApprove(linesOfQuote(quote), flaggedLines(quote)), bucketItemIds: [] };
    const { live, nextId } = await readQuoteRequest(quote);
    if (live) return 'asked';
    const { success, message } = await submitDiscountApproval({
      ...requestFor(quote, userId, discounts),
      id: nextId,
    });
    if (success) return 'asked';
    return message === NO_APPROVERS ? 'no approvers' : 'not sent';
  } catch (error) {
    console.error('Discount approval submission failed:', error);
    return 'not sent';
  }
}
