import { tryTwice } from '@/app/backend/requests';
import type { BucketItem } from '../cart/bucketItems';
import { clearLines, getBucketV2 } from '../cart/cart';

/** Another phone of the employee may have quoted the cart meanwhile. Without an answer the lines count as there. */
export async function areStillInCart(items: readonly BucketItem[], sessionId?: string | null) {
  const cart = await getBucketV2(sessionId);
  return !cart.success || items.every(({ id }) => cart.items.some((line) => line.id === id));
}

/** Takes the quoted lines out of the cart, at the second try if need be. Every other session keeps its own. */
export const emptyQuotedCart = (items: readonly BucketItem[]) =>
  tryTwice(() => clearLines(items.map(({ id }) => id)));

/** Whether the session's cart has lines beside the quoted ones; null without an answer. */
export async function holdsOtherLines(
  sessionId: string,
  quoted: readonly BucketItem[],
): Promise<boolean | null> {
  const cart = await getBucketV2(sessionId);
  return cart.success ? cart.items.some((line) => !quoted.some(({ id }) => id === line.id)) : null;
}
