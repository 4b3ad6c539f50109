import { withTimeout } from '@/app/backend/requests';
import { submitDiscountApproval } from '@/approvals/discounts/discountApproval';
import type { DiscountApprovalRequest } from '@/approvals/discounts/discountRequest';
import { showAlert } from '@/ui/alerts';
import type { QuoteRecord } from '../quoteRecords';

/** The lines over their limit, and where the quote comes from. */
type Discounts = Pick<DiscountApprovalRequest, 'items' | 'bucketItemIds' | 'sessionId'>;

/** Asks for the discounts of a quote that was just saved. Answers whether somebody was asked. */
export async function askForApproval(
  quote: QuoteRecord,
  userId: string | null | undefined,
  discounts: Discounts,
): Promise<boolean> {
  if (!userId) return false;
  try {
    const request = submitDiscountApproval({
      ...discounts,
      companyId: quote.company_id,
      userId,
      totalAmount: quote.grand_total,
      totalDiscount: quote.discount_amount,
      quoteId: quote.id,
      quoteNumber: quote.quote_number,
    });
    return (await withTimeout(request, undefined, 'Discount approval')).success;
  } catch (error) {
    console.error('Discount approval submission failed:', error);
    return false;
  }
}

export const tellOfApproval = (event: 'Created' | 'Updated', { quote_number }: QuoteRecord, asked: boolean) =>
  showAlert(
    `Quote ${event} — Approval Needed`,
    asked
      ? `Quote ${quote_number} is flagged for manager approval. Approvers have been notified.`
      : `Quote ${quote_number} is flagged for approval, but no approvers were found. Ask an admin to configure approval rules.`,
  );
