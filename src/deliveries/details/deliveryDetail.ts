/*
 * Reads one delivery note with its invoice status and its lines, and shapes it as a row of the
 * list with those details added. The rules for when a line is done or partial stand here too, and
 * the items card counts lines and picks buttons by them.
 */
import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { type DeliveryListItem, listItemOf, NOTE_WITH_PARTIES, type NoteWithParties } from '../list/listItem';
import { firstPoint } from '../maps/distance';
import { type DeliveryDetailItem, itemsOf, type NoteLine, WITH_LINES } from '../notes/noteLines';

export interface DeliveryDetail extends DeliveryListItem {
  /** What the delivery's cash pays. */
  invoice: { status: string } | null;
  items: DeliveryDetailItem[];
}

interface Row extends NoteWithParties, Pick<DeliveryDetail, 'invoice'> {
  items: NoteLine[];
}

/** Null when the company has no such note. */
export async function fetchDeliveryDetail(id: string, companyId: string): Promise<DeliveryDetail | null> {
  // Matching the company as well makes another company's note come back as null, like one that
  // doesn't exist, because `maybeSingle` doesn't treat zero rows as an error. Ordering by id keeps
  // the lines in place from one read to the next.
  const note = await dataOf<Row | null>(
    supabase
      .from('delivery_notes')
      .select(`${NOTE_WITH_PARTIES}, invoice:invoices(status), ${WITH_LINES}`)
      .match({ id, company_id: companyId })
      .order('id', { referencedTable: 'items' })
      .maybeSingle(),
    'loadDelivery',
  );
  if (!note) return null;
  // The note's own coordinates are offered before those of its order. The point replaces what
  // `listItemOf` gave, so it has to be set after that spread.
  const point = firstPoint(
    [note.customer_lat, note.customer_lng],
    [note.order?.delivery_lat, note.order?.delivery_lng],
  );
  return {
    ...listItemOf(note),
    invoice: note.invoice,
    customer_lat: point?.latitude ?? null,
    customer_lng: point?.longitude ?? null,
    items: await itemsOf(note.items),
  };
}

/**
 * More than ordered counts as done too, and so does a line with quantity 0.
 */
export const isItemDone = (item: DeliveryDetailItem) => item.delivered_qty >= item.quantity;
/**
 * Of 5 ordered, 2 is partial, while 0 and 5 are not.
 */
export const isItemPartial = (item: DeliveryDetailItem) => item.delivered_qty > 0 && !isItemDone(item);
