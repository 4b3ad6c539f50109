/*
 * Flattens a delivery note and its joined order, customer and driver into the item that the list
 * shows, and marks its date. `NoteWithParties` describes by hand what `NOTE_WITH_PARTIES` selects,
 * so the two must change together.
 */
import type { DeliveryNoteRecord } from '../records';
import { isTerminal } from '../statusRules';
import { deliveryNumber } from '../vocabulary';

export const NOTE_WITH_PARTIES = `*, order:sales_orders(order_number, delivery_lat, delivery_lng),
  customer:customers(id, name, phone, address), driver:users!delivery_notes_driver_id_fkey(id, name)`;

export interface NoteWithParties extends DeliveryNoteRecord {
  order: { order_number: string; delivery_lat: number | null; delivery_lng: number | null } | null;
  customer: { id: string; name: string; phone: string | null; address: string | null } | null;
  driver: { id: string; name: string | null } | null;
}

/**
 * The note's own address goes before the customer's. `||` also replaces empty texts and a package
 * count of 0.
 */
export const listItemOf = (note: NoteWithParties) => ({
  ...note,
  delivery_number: deliveryNumber(note),
  order_number: note.order?.order_number || 'N/A',
  customer_name: note.customer?.name || 'Unknown',
  customer_phone: note.customer?.phone,
  customer_address: note.shipping_address || note.customer?.address,
  driver_name: note.driver?.name,
  package_count: note.package_count || 1,
  scheduled_date: note.delivery_date,
});

export type DeliveryListItem = ReturnType<typeof listItemOf>;

/**
 * Compares dates as text, which needs year-month-day: "2026-01-09" sorts before "2026-01-15".
 * Today's date is marked whatever the status; a finished or returned note is never overdue.
 */
export function dateMark(
  { scheduled_date, status }: Pick<DeliveryListItem, 'scheduled_date' | 'status'>,
  today: string,
): 'Today' | 'Overdue' | null {
  if (scheduled_date === today) return 'Today';
  return scheduled_date && scheduled_date < today && !isTerminal(status) && status !== 'returned'
    ? 'Overdue'
    : null;
}
