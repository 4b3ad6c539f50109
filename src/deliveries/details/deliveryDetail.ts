import { supabase } from '@/app/backend/client';
import { type DeliveryListItem, listItemOf, NOTE_WITH_PARTIES, type NoteWithParties } from '../list/listItem';
import { firstPoint } from '../maps/distance';
import { ask } from '../requests';
import { fetchNoteLines, lineName, lineSku, type NoteLine } from '../stops/noteLines';

const itemOf = (line: NoteLine) => ({
  id: line.id,
  product_id: line.product_id ?? line.custom_product_id,
  product_name: lineName(line) || 'Unknown Product',
  sku: lineSku(line) || 'N/A',
  quantity: Number(line.ordered_quantity ?? 0),
  delivered_qty: Number(line.delivered_quantity ?? 0),
  unit: line.unit || 'pcs',
  image_url: line.product?.image_url ?? null,
  sales_order_item_id: line.sales_order_item_id,
  delivery_status: line.sales_order_item?.delivery_status || 'pending',
});

export type DeliveryDetailItem = ReturnType<typeof itemOf>;

export interface DeliveryDetail extends DeliveryListItem {
  items: DeliveryDetailItem[];
}

/** Null when the company has no such note. */
export async function fetchDeliveryDetail(id: string, companyId: string): Promise<DeliveryDetail | null> {
  const [note, lines] = await Promise.all([
    ask<NoteWithParties | null>(
      'loadDelivery',
      supabase
        .from('delivery_notes')
        .select(NOTE_WITH_PARTIES)
        .match({ id, company_id: companyId })
        .maybeSingle(),
      'Failed to load delivery details',
    ),
    fetchNoteLines(id, companyId),
  ]);
  if (!note) return null;
  const point = firstPoint(
    [note.customer_lat, note.customer_lng],
    [note.order?.delivery_lat, note.order?.delivery_lng],
  );
  return {
    ...listItemOf(note),
    customer_lat: point?.latitude ?? null,
    customer_lng: point?.longitude ?? null,
    items: lines.map(itemOf),
  };
}

export const isItemDone = (item: DeliveryDetailItem) => item.delivered_qty >= item.quantity;
export const isItemPartial = (item: DeliveryDetailItem) => item.delivered_qty > 0 && !isItemDone(item);
