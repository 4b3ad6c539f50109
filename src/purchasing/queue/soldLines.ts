import { update, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import type { ManufacturingQueueItem } from './queueItems';

/** Takes the sold line out of the queue, unless it has been ordered since it was read. */
export const linkSoldLine = (
  { id, purchase_order_id }: ManufacturingQueueItem,
  orderId: string,
  orderLineId: string,
): Write =>
  update(
    'sales_order_items',
    { id },
    {
      set: {
        purchase_order_created: true,
        purchase_order_id: orderId,
        purchase_order_item_id: orderLineId,
        po_created_at: nowIso(),
      },
      was: { purchase_order_id },
    },
  );

/** Gives the order's sold lines of which nothing has arrived back to the queue. */
export const releaseSoldLines = (company_id: string, purchase_order_id: string): Write =>
  updateAll(
    'sales_order_items',
    { company_id, purchase_order_id, received_qty: 0 },
    {
      purchase_order_created: false,
      purchase_order_id: null,
      purchase_order_item_id: null,
      po_created_at: null,
    },
  );
