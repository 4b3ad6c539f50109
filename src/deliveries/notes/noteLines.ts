import { commit } from '@/app/backend/commit/commit';
import { isSame } from '@/app/backend/commit/edits';
import { PartlyRecorded } from '@/app/backend/commit/errors';
import { check, update } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import { listOf, objectsOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';
import { DAY_MS } from '@/app/company/tenantClock';
import type { DeliveryNoteItemRecord, DeliveryNoteRecord } from '../records';
import { canAssign } from '../statusRules';

type Goods = { name: string | null; sku: string | null; image_url?: string | null } | null;

export interface NoteLine extends DeliveryNoteItemRecord {
  product: Goods;
  custom_product: Goods;
  sales_order_item: {
    name: string | null;
    delivery_status: string | null;
    quantity_delivered: number | null;
    goods_received: boolean | null;
    received_qty: number | null;
  } | null;
}

/** Selects a note's lines along with it. Give them a fixed order: `.order('id', { referencedTable: 'items' })`. */
export const WITH_LINES = `items:delivery_note_items(*, product:products(name, sku, image_url),
  custom_product:custom_products(name, sku),
  sales_order_item:sales_order_items(name, delivery_status, quantity_delivered, goods_received, received_qty))`;

export interface Mark extends Pick<DeliveryDetailItem, 'id' | 'delivered_qty' | 'is_marked'> {
  at: number;
}

const WORKDAY_MS = DAY_MS / 2;

/** What was marked on this phone and the backend may not tell. Of each kind the last hundred are kept. */
const marks = storedValue('delivery.undoneLines.v1', ({ ids, unanswered }) => ({
  /** Lines taken back with "Undo". The backend holds 0 for them, as for a line that nobody has marked, and which is handed over in full. */
  ids: listOf<string>(ids),
  /** The last mark on each line, until it is answered. It is forgotten before the same goods go out again on another day. */
  unanswered: objectsOf<Mark>(unanswered).filter(({ at }) => at > Date.now() - WORKDAY_MS),
}));

const readMarks = () => marks.read().catch(() => ({ ids: [] as string[], unanswered: [] as Mark[] }));
export const unansweredMarks = async () => (await readMarks()).unanswered;

export async function itemsOf(lines: NoteLine[]) {
  const { ids } = await readMarks();
  return lines.map((line) => itemOf(line, ids.includes(line.id)));
}

/** All of a line that the office has called off, and of a made-to-order one what its supplier has not brought. */
function awaitedQuantity({ ordered_quantity, custom_product_id, sales_order_item: sold }: NoteLine): number {
  const quantity = Number(ordered_quantity ?? 0);
  if (sold?.delivery_status === 'cancelled') return quantity;
  if (!custom_product_id || !sold || sold.goods_received || sold.delivery_status === 'ready_to_deliver')
    return 0;
  const there = Number(sold.received_qty ?? 0) - Number(sold.quantity_delivered ?? 0);
  return Math.max(0, quantity - Math.max(0, there));
}

const itemOf = (line: NoteLine, isUndone: boolean) => ({
  id: line.id,
  product_id: line.product_id ?? line.custom_product_id,
  // As it was sold: an item can be renamed on the quote.
  product_name:
    line.sales_order_item?.name ||
    line.product?.name ||
    line.custom_product?.name ||
    line.description ||
    'Unknown Product',
  sku: line.product?.sku || line.custom_product?.sku || 'N/A',
  quantity: Number(line.ordered_quantity ?? 0),
  delivered_qty: Number(line.delivered_quantity ?? 0),
  /** Somebody has said how much of the line was handed over, which can be nothing. */
  is_marked: isUndone || Number(line.delivered_quantity) > 0,
  /** What can't be in the van, as far as the app knows. */
  awaited_qty: awaitedQuantity(line),
  unit: line.unit || 'pcs',
  image_url: line.product?.image_url ?? null,
  sales_order_item_id: line.sales_order_item_id,
  delivery_status: line.sales_order_item?.delivery_status || 'pending',
});

export type DeliveryDetailItem = ReturnType<typeof itemOf>;

/** Marks how much of a line was handed over, while its note still has the status that the screen shows. */
export async function writeDeliveredQuantity(
  note: Pick<DeliveryNoteRecord, 'id' | 'status'>,
  lineId: string,
  quantity: number,
) {
  // Nothing is handed over before the start, so "Undo" only takes back a wrong tap then.
  const isUndone = !quantity && !canAssign(note.status);
  const mark = { id: lineId, delivered_qty: quantity, is_marked: quantity > 0 || isUndone, at: Date.now() };
  const noted = marks.change(({ ids, unanswered }) => ({
    ids: isUndone ? [...ids, lineId].slice(-100) : ids,
    unanswered: [...unanswered.filter(({ id }) => id !== lineId), mark].slice(-100),
  }));
  // Only an "Undo" can't do without it: the line would count as one that nobody has marked.
  await (isUndone ? noted : noted.catch(console.error));
  let isAnswered = true;
  try {
    await commit({ on: ['delivery_note_items', lineId], typed: { deliver: quantity } }, [
      check('delivery_notes', { id: note.id }, { status: note.status }),
      update(
        'delivery_note_items',
        { id: lineId, delivery_note_id: note.id },
        { set: { delivered_quantity: quantity } },
      ),
    ]);
  } catch (error) {
    isAnswered = !isPassing(error instanceof PartlyRecorded ? error.reason : error);
    throw error;
  } finally {
    // A refused mark doesn't count, and the backend tells of one that was taken.
    if (isAnswered)
      await marks
        .change(({ ids, unanswered }) => ({
          ids,
          unanswered: unanswered.filter((one) => !isSame(one, mark)),
        }))
        .catch(console.error);
  }
}
