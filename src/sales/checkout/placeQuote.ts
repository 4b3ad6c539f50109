import { withTimeout } from '@/app/requests';
import { submitDiscountApproval } from '@/approvals/discountApproval';
import type { QuoteCreateInput, QuoteRecord } from '@/quotes/quoteRecords';
import { createQuote } from '@/quotes/quotes';
import type { BucketItem } from '@/sales/bucketItems';
import { clearBucket, clearLines, clearSessionCart } from '@/sales/cart';
import type { SaleCustomer } from '@/sales/saleCustomer';
import { approvalLines } from './checkoutQuote';

const QUOTE_LIMIT_MS = 30_000;

/** Writes the quote. Its id was made on the phone, so that a second try after a lost answer writes no second quote. */
export const writeQuote = (quote: QuoteCreateInput & { id: string }): Promise<QuoteRecord> =>
  withTimeout(createQuote(quote), QUOTE_LIMIT_MS, 'Quote');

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
  sessionId: string | null,
  hasOtherSessions: boolean,
): Promise<boolean> {
  const clear = async () => {
    if (!hasOtherSessions) return (await clearBucket()).success;
    const quoted = await clearLines(items.map(({ id }) => id));
    return quoted && (await clearSessionCart(sessionId)).success;
  };
  return (await clear()) || (await clear());
}
