import { tryTwice } from '@/app/backend/requests';
import type { BucketItem } from '../cart/bucketItems';
import { clearLines, getBucketV2 } from '../cart/cart';
import { getSessionSummary } from '../sessions/sessions';

/** Another phone of the employee may have quoted or changed the cart meanwhile. Without an answer the lines count as there. */
export async function areStillInCart(items: readonly BucketItem[], sessionId?: string | null) {
  const cart = await getBucketV2(sessionId);
  const isThere = ({ id, quantity, discountAmount }: BucketItem) =>
    cart.items.some(
      (line) => line.id === id && line.quantity === quantity && line.discount_amount === discountAmount,
    );
  return !cart.success || items.every(isThere);
}

/** Takes the quoted lines out of the cart, at the second try if need be. Every other session keeps its own. */
export const emptyQuotedCart = (items: readonly BucketItem[]) =>
  tryTwice(() => clearLines(items.map(({ id }) => id)));

/** Whether the session still holds lines, be it in the cart of a colleague who takes part; null without an answer. */
export async function holdsLines(sessionId: string): Promise<boolean | null> {
  const summary = await getSessionSummary(sessionId);
  return summary && Number(summary.bucket.items_count) > 0;
}
