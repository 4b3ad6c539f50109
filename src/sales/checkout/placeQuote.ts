import { tryTwice, withTimeout } from '@/app/requests';
import { submitDiscountApproval } from '@/approvals/discountApproval';
import type { QuoteCreateInput, QuoteRecord } from '@/quotes/quoteRecords';
import { createQuote } from '@/quotes/quotes';
import type { BucketItem } from '@/sales/bucketItems';
import { clearBucket, clearLines, getBucketV2 } from '@/sales/cart';
import type { SaleCustomer } from '@/sales/saleCustomer';
import { approvalLines } from './checkoutQuote';

const QUOTE_LIMIT_MS = 30_000;

/** Writes the quote. What has not arrived by the limit is stopped, so that it can't get in the way of the next try. */
export async function writeQuote(quote: QuoteCreateInput): Promise<QuoteRecord> {
  const stop = new AbortController();
  try {
    return await withTimeout(createQuote(quote, stop.signal), QUOTE_LIMIT_MS, 'Quote');
  } finally {
    stop.abort();
  }
}

/** Another phone of the employee may have quoted the cart meanwhile. Without an answer the lines count as there. */
export async function areStillInCart(items: readonly BucketItem[], sessionId?: string | null) {
  const cart = await getBucketV2(sessionId);
  return !cart.success || items.every(({ id }) => cart.items.some((line) => line.id === id));
}

interface Approval {
  quote: QuoteRecord;
  sale: SaleCustomer;
  flagged: BucketItem[];
  totalAmount: number;
  totalDiscount: number;
}

/** Asks for the discounts above their limit. Answers whether somebody was asked. */
export async function requestApproval({ quote, sale, flagged, ...totals }: Approval): Promise<boolean> {
  const userId = quote.created_by;
  if (!userId) return false;
  try {
    const request = submitDiscountApproval({
      companyId: quote.company_id,
      userId,
      ...(sale.sessionId && { sessionId: sale.sessionId }),
      ...approvalLines(flagged),
      ...totals,
      quoteId: quote.id,
      quoteNumber: quote.quote_number,
    });
    const answer = await withTimeout(request, undefined, 'Discount approval');
    console.log('🧾 [CREATE QUOTE] Approval:', answer);
    return answer.success;
  } catch (error) {
    console.warn('🧾 [CREATE QUOTE] Approval failed:', error);
    return false;
  }
}

/** Takes the quoted lines out of the cart, at the second try if need be. Other customers of the salesperson keep theirs. */
export async function emptyQuotedCart(
  items: readonly BucketItem[],
  hasOtherSessions: boolean,
): Promise<boolean> {
  return tryTwice(async () =>
    hasOtherSessions ? clearLines(items.map(({ id }) => id)) : (await clearBucket()).success,
  );
}
