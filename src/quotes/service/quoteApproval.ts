import { withTimeout } from '@/app/backend/requests';
import { NO_APPROVERS, submitDiscountApproval } from '@/approvals/discounts/discountApproval';
import type { DiscountApprovalRequest } from '@/approvals/discounts/discountRequest';
import { readQuoteRequest } from '@/approvals/discounts/quoteRequest';
import { showAlert } from '@/ui/asking/alerts';
import type { QuoteRecord } from '../quoteRecords';

/** The lines over their limit, and where the quote comes from. */
type Discounts = Pick<DiscountApprovalRequest, 'items' | 'bucketItemIds' | 'sessionId'>;

export type Asking = 'asked' | 'no approvers' | 'not sent';

/**
 * Sees to it that somebody is asked for the discounts of a quote. A request that is on its way already is not made twice, unless
 * `anew` says that it was about other lines.
 */
export async function askForApproval(
  quote: QuoteRecord,
  userId: string | null | undefined,
  discounts: Discounts,
  { anew = false } = {},
): Promise<Asking> {
  if (!userId) return 'not sent';
  const ask = async (): Promise<Asking> => {
    const { live, nextId } = await readQuoteRequest(quote);
    if (live && !anew) return 'asked';
    const { success, message } = await submitDiscountApproval({
      ...discounts,
      id: nextId,
      companyId: quote.company_id,
      userId,
      totalAmount: quote.grand_total,
      totalDiscount: quote.discount_amount,
      quoteId: quote.id,
      quoteNumber: quote.quote_number,
    });
    if (success) return 'asked';
    return message === NO_APPROVERS ? 'no approvers' : 'not sent';
  };
  try {
    return await withTimeout(ask(), undefined, 'Discount approval');
  } catch (error) {
    console.error('Discount approval submission failed:', error);
    return 'not sent';
  }
}

const OUTCOMES: Record<Asking, string> = {
  asked: 'is flagged for manager approval. Approvers have been notified.',
  'no approvers':
    'is flagged for approval, but no approvers were found. Ask an admin to configure approval rules.',
  'not sent':
    'is flagged for approval, but it is not confirmed that anybody was asked. Check your connection, then press "Send for approval" on the quote.',
};

export const tellOfApproval = (
  event: 'Created' | 'Updated' | null,
  { quote_number }: QuoteRecord,
  asking: Asking,
) =>
  showAlert(
    event ? `Quote ${event} — Approval Needed` : 'Approval Needed',
    `Quote ${quote_number} ${OUTCOMES[asking]}`,
  );
