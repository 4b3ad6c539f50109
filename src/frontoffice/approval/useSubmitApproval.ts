/*
 * Sends the lines over the limit as one approval request and tells the user how it went. One id
 * ties the steps together: it is derived from this opening and the cart, goes out with the request
 * and is remembered on success. Leaving the screen waits for the user's OK.
 */
import { useState } from 'react';
import { derivedId, newId } from '@/app/backend/ids';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { submitDiscountApproval } from '@/approvals/discounts/discountApproval';
import { approvalLines } from '@/approvals/discounts/discountRequest';
import type { BucketItem } from '@/sales/cart/bucketItems';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';

interface Cart {
  overLimit: readonly BucketItem[];
  total: number;
  totalDiscount: number;
  sessionId?: string;
}

export function useSubmitApproval({ overLimit, total, totalDiscount, sessionId }: Cart) {
  const { user, companyId } = useAuth();
  const leave = useLeaveScreen();
  // The request's id stays the same through failed tries, unless the screen is opened with another cart.
  const [opening] = useState(newId);
  // A new total, say 450 instead of 500, makes another id and so another request.
  const id = derivedId(opening, JSON.stringify([sessionId, total, overLimit.map((item) => item.id)]));
  const [submittedId, setSubmittedId] = useState<string>();

  const [submit, submitting] = useSingleRun(async () => {
    if (!companyId || !user) return showAlert('Error', 'User session not found. Please log in again.');
    if (!sessionId) return showAlert('Error', 'No active sales session.');
    const { success, message, cause } = await submitDiscountApproval({
      id,
      companyId,
      userId: user.id,
      sessionId,
      ...approvalLines(overLimit),
      totalAmount: total,
      totalDiscount,
    });
    // Returning here leaves submittedId as it was, so the next try goes out under the same id.
    if (!success) return tellFailure(new Error(message, { cause }), 'Submission Failed');
    setSubmittedId(id);
    showAlert(
      'Submitted for Approval',
      'Your cart has been submitted for manager approval. You will be notified once it is reviewed.',
      [{ text: 'OK', onPress: leave }],
    );
  });
  // Compared by id instead of kept as a flag: when another cart comes in, submitted turns false by
  // itself.
  return { submit, submitting, submitted: submittedId === id };
}
