import { replaceEqualDeep } from '@tanstack/react-query';
import { listenerSet } from '@/app/backend/listeners';
import { checkTypedNumber } from '@/ui/fields/typedNumber';
import { type BucketItem, type CartTotals, itemOfLine, repriced, totalsOf } from '../cart/bucketItems';
import { getBucketV2, removeBucketItem, updateBucketItem } from '../cart/cart';
import { coalesced } from '../coalesced';
import { createLineQueue } from './lineQueue';

interface CartState {
  /** A cart whose latest read failed keeps its lines, but they may be out of date. */
  status: 'loading' | 'ready' | 'failed';
  items: BucketItem[];
  totals: CartTotals;
  /** Why the latest read failed. */
  error?: unknown;
  /** What is typed into the lines' discount fields. */
  drafts: Readonly<Record<string, { text: string; applied: boolean } | undefined>>;
}

interface LineChanges {
  /** For the log of enquiries. */
  productId: string | null;
  quantity?: number;
  discountAmount?: number;
  /** The discount was typed since the last request. */
  isTyped?: true;
  removed?: true;
}

/**
 * The cart of one session, or with null the one that has no customer yet. A change by the salesperson shows at once and is sent in the
 * background. One that didn't arrive is sent again before the cart is next read; only one that the backend refuses is undone.
 */
export function createCart(sessionId: string | null) {
  let state: CartState = {
    status: 'loading',
    items: [],
    totals: totalsOf([]),
    drafts: {},
  };
  /**
   * Counts the changes made here. When it rises while the cart is being read, the cart is read again: the answer may not include the
   * change.
   */
  let changes = 0;
  const listeners = listenerSet();

  function change(part: Partial<CartState>) {
    state = { ...state, ...part };
    listeners.tell();
  }

  const changeItems = (items: BucketItem[]) => change({ items, totals: totalsOf(items) });
  const changeItem = (lineId: string, next: (item: BucketItem) => BucketItem) =>
    changeItems(state.items.map((item) => (item.id === lineId ? next(item) : item)));
  const find = (lineId: string) => state.items.find(({ id }) => id === lineId);

  async function save(lineId: string, wanted: LineChanges, isLatest: () => boolean): Promise<boolean> {
    const { removed, productId, ...rest } = wanted;
    if (removed) return removeBucketItem(lineId, productId);
    const sent = { isTyped: false, ...rest };
    const { success, requiresApproval = false, maxAllowed } = await updateBucketItem(lineId, sent, productId);
    if (success && isLatest()) changeItem(lineId, (item) => ({ ...item, requiresApproval, maxAllowed }));
    return success;
  }

  const queue = createLineQueue<LineChanges>(save, () => void load());

  function send({ id, productId }: BucketItem, wanted: Omit<LineChanges, 'productId'>) {
    changes += 1;
    queue.change(id, { productId, ...wanted });
  }

  /** Sends what isn't saved yet, and then reads the cart. */
  async function read() {
    for (;;) {
      await queue.settled();
      const known = changes;
      const answer = await getBucketV2(sessionId);
      if (known === changes) return answer;
    }
  }

  const load = coalesced(async () => {
    if (!state.items.length) change({ status: 'loading' });
    // Sending the unsent changes again takes seconds without a network, while a read fails at once. So a read goes first, to find out.
    const probe = queue.hasUnsent() ? await getBucketV2(sessionId) : null;
    let answer = probe?.success === false ? probe : await read();
    // The cart could be read, so the network is back. Changes that failed get one more try before they are dropped.
    if (answer.success && queue.hasUnsent()) answer = await read();
    if (!answer.success) {
      change({ status: 'failed', error: answer.error });
      return;
    }
    queue.forget();
    // A line that is as before stays the same object, so that it isn't drawn anew.
    const items = replaceEqualDeep(state.items, answer.items.map(itemOfLine));
    change({ status: 'ready', items, totals: totalsOf(items) });
  });

  const isUnreadable = (lineId: string) => !!checkTypedNumber(state.drafts[lineId]?.text ?? '').error;

  function applyDiscount(lineId: string) {
    const draft = state.drafts[lineId];
    const item = find(lineId);
    if (!draft || draft.applied || !item) return;
    const { value, error } = checkTypedNumber(draft.text);
    if (error || item.sellingPrice * item.quantity <= 0) return;
    const next = repriced(item, { discountAmount: value ?? 0 });
    change({ drafts: { ...state.drafts, [lineId]: { ...draft, applied: true } } });
    changeItem(lineId, () => next);
    send(item, { discountAmount: next.discountAmount, isTyped: true });
  }

  return {
    sessionId,
    get: () => state,
    subscribe: listeners.subscribe,
    load,

    changeQuantity(lineId: string, step: number) {
      applyDiscount(lineId);
      const item = find(lineId);
      if (!item) return;
      const next = repriced(item, { quantity: Math.max(1, item.quantity + step) });
      if (!isUnreadable(lineId)) change({ drafts: { ...state.drafts, [lineId]: undefined } });
      changeItem(lineId, () => next);
      // A backend that is sent the quantity alone may keep the discount's percentage and not its amount.
      const discount = item.discountAmount > 0 && { discountAmount: next.discountAmount };
      send(item, { quantity: next.quantity, ...discount });
    },

    typeDiscount: (lineId: string, text: string) =>
      change({ drafts: { ...state.drafts, [lineId]: { text, applied: false } } }),
    applyDiscount,
    /** The first line whose discount field shows an error. */
    unreadableLine: () => state.items.find(({ id }) => isUnreadable(id)),

    remove(lineId: string) {
      const item = find(lineId);
      if (!item) return;
      changeItems(state.items.filter((other) => other !== item));
      send(item, { removed: true });
    },

    /**
     * Applies the discounts that are still being typed, and waits until everything is saved. False when something couldn't be saved, or
     * when the saved cart differs from the one on the screen.
     */
    async settle(): Promise<boolean> {
      for (const lineId of Object.keys(state.drafts)) applyDiscount(lineId);
      if ((await queue.settled()) && state.status === 'ready') return true;
      const shown = fingerprint(state.items);
      await load();
      return state.status === 'ready' && fingerprint(state.items) === shown;
    },
  };
}

const fingerprint = (items: readonly BucketItem[]) =>
  JSON.stringify(items.map(({ id, quantity, discountAmount }) => [id, quantity, discountAmount]));

export type Cart = ReturnType<typeof createCart>;
