import { type BucketItem, type CartTotals, itemOfLine, repriced, totalsOf } from '@/sales/bucketItems';
import { getBucketV2, removeBucketItem, updateBucketItem } from '@/sales/cart';
import { readTypedNumber } from '@/ui/typedNumber';
import { createLineQueue } from './lineQueue';

export interface CartState {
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
  quantity?: number;
  discountAmount?: number;
  removed?: true;
}

/**
 * The cart of one session, or of none. What the salesperson changes shows at once and is sent afterwards. A change that does
 * not arrive is sent once more before the cart is read again; only what the backend then still refuses is undone.
 */
export function createCart(sessionId: string | null) {
  let state: CartState = {
    status: 'loading',
    items: [],
    totals: totalsOf([]),
    drafts: {},
  };
  let latestRead = 0;
  let unsaved = new Map<string, LineChanges>();
  const listeners = new Set<() => void>();

  function change(part: Partial<CartState>) {
    state = { ...state, ...part };
    for (const listener of listeners) listener();
  }

  const changeItems = (items: BucketItem[]) => change({ items, totals: totalsOf(items) });
  const changeItem = (lineId: string, next: (item: BucketItem) => BucketItem) =>
    changeItems(state.items.map((item) => (item.id === lineId ? next(item) : item)));
  const find = (lineId: string) => state.items.find(({ id }) => id === lineId);

  const products = new Map<string, string | null>();
  const queue = createLineQueue<LineChanges>(async (lineId, changes, isLatest) => {
    const all = { ...unsaved.get(lineId), ...changes };
    unsaved.delete(lineId);
    if (!(await save(lineId, all, isLatest))) void load();
  });

  /** Answers whether the backend has taken the changes; those that it has not are kept. */
  async function save(lineId: string, changes: LineChanges, isLatest: () => boolean): Promise<boolean> {
    const { removed, ...rest } = changes;
    const productId = products.get(lineId);
    const answer = removed
      ? { success: await removeBucketItem(lineId, productId) }
      : await updateBucketItem(lineId, rest, productId);
    if (!answer.success) unsaved.set(lineId, { ...changes, ...unsaved.get(lineId) });
    else if (!removed && isLatest()) {
      const { requiresApproval = false, maxAllowed } = answer;
      changeItem(lineId, (item) => ({ ...item, requiresApproval, maxAllowed }));
    }
    return answer.success;
  }

  async function saveAgain() {
    const again = unsaved;
    unsaved = new Map();
    for (const [lineId, changes] of again) await save(lineId, changes, () => !unsaved.has(lineId));
  }

  /** Answers whether the cart now is as the backend has it. Waits for what is being sent, and only the latest read counts. */
  async function load(): Promise<boolean> {
    latestRead += 1;
    const read = latestRead;
    if (!state.items.length) change({ status: 'loading' });
    await queue.settled();
    await saveAgain();
    const answer = await getBucketV2(sessionId);
    if (read !== latestRead) return state.status === 'ready';
    if (!queue.isIdle()) return load();
    if (!answer.success) {
      change({ status: 'failed', error: answer.error });
      return false;
    }
    unsaved.clear();
    const items = answer.items.map(itemOfLine);
    for (const { id, productId } of items) products.set(id, productId);
    const { subtotal, total_discount, total, requires_approval } = answer.totals;
    change({
      status: 'ready',
      items,
      totals: {
        subtotal,
        totalDiscount: total_discount,
        totalAmount: total,
        requiresApproval: requires_approval,
      },
    });
    return true;
  }

  function applyDiscount(lineId: string) {
    const draft = state.drafts[lineId];
    const item = find(lineId);
    if (!draft || draft.applied || !item) return;
    const amount = draft.text.trim() ? readTypedNumber(draft.text) : 0;
    if (amount === null || amount < 0 || item.sellingPrice * item.quantity <= 0) return;
    const next = repriced(item, { discountAmount: amount });
    change({ drafts: { ...state.drafts, [lineId]: { ...draft, applied: true } } });
    changeItem(lineId, () => next);
    queue.change(lineId, { discountAmount: next.discountAmount });
  }

  return {
    sessionId,
    get: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    load,

    changeQuantity(lineId: string, step: number) {
      applyDiscount(lineId);
      const item = find(lineId);
      if (!item) return;
      const next = repriced(item, { quantity: Math.max(1, item.quantity + step) });
      change({ drafts: { ...state.drafts, [lineId]: undefined } });
      changeItem(lineId, () => next);
      const cut = next.discountAmount !== item.discountAmount && { discountAmount: next.discountAmount };
      queue.change(lineId, { quantity: next.quantity, ...cut });
    },

    typeDiscount: (lineId: string, text: string) =>
      change({ drafts: { ...state.drafts, [lineId]: { text, applied: false } } }),
    applyDiscount,

    remove(lineId: string) {
      changeItems(state.items.filter(({ id }) => id !== lineId));
      queue.change(lineId, { removed: true });
    },

    /**
     * Takes over what is still being typed and waits until everything is saved. False when it could not be, or when the cart
     * has turned out to be another than the one on the screen.
     */
    async settle(): Promise<boolean> {
      for (const lineId of Object.keys(state.drafts)) applyDiscount(lineId);
      await queue.settled();
      if (!unsaved.size && state.status === 'ready') return true;
      const shown = fingerprint(state.items);
      return (await load()) && fingerprint(state.items) === shown;
    },
  };
}

const fingerprint = (items: readonly BucketItem[]) =>
  JSON.stringify(items.map(({ id, quantity, discountAmount }) => [id, quantity, discountAmount]));

export type Cart = ReturnType<typeof createCart>;
