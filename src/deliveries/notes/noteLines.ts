import { commit } from '@/app/backend/commit/commit';
import { check, update } from '@/app/backend/commit/writes';
import { listOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';
import type { DeliveryNoteItemRecord, DeliveryNoteRecord } from '../records';
import { canAssign } from '../statusRules';

type Goods = { name: string | null; sku: string | null; image_url?: string | null } | null;

export interface NoteLine extends DeliveryNoteItemRecord {
  product: Goods;
  custom_product: Goods;
  sales_order_item: { name: string | null; delivery_status: string | null } | null;
}

/** Selects a note's lines along with it. Give them a fixed order: `.order('id', { referencedTable: 'items' })`. */
export const WITH_LINES = `items:delivery_note_items(*, product:products(name, sku, image_url),
  custom_product:custom_products(name, sku), sales_order_item:sales_order_items(name, delivery_status))`;

/**
 * The last hundred lines that were taken back with "Undo" on this phone. The backend holds 0 for them, as for a line that nobody has
 * marked, and which is handed over in full.
 */
const undone = storedValue('delivery.undoneLines.v1', ({ ids }) => ({ ids: listOf<string>(ids) }));

export async function itemsOf(lines: NoteLine[]) {
  const { ids } = await undone.read().catch(() => ({ ids: [] as string[] }));
  return lines.map((line) => itemOf(line, ids.includes(line.id)));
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
  if (!quantity && !canAssign(note.status))
    await undone.change(({ ids }) => ({ ids: [...ids, lineId].slice(-100) }));
  await commit({ on: ['delivery_note_items', lineId], typed: { deliver: quantity } }, [
    check('delivery_notes', { id: note.id }, { status: note.status }),
    update(
      'delivery_note_items',
      { id: lineId, delivery_note_id: note.id },
      { set: { delivered_quantity: quantity } },
    ),
  ]);
}
