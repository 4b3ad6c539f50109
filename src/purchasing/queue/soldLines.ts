import { check, update, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import type { ManufacturingQueueItem } from './queueItems';

/** Makes sure that no colleague has ordered the customer's order line since it was read. */
export const checkSoldLine = ({ id, purchase_order_id }: ManufacturingQueueItem): Write =>
  check('sales_order_items', { id }, { purchase_order_id });

/** Marks a customer's order line as ordered from the supplier, which takes it out of the queue. */
export const linkSoldLine = ({ id }: ManufacturingQueueItem, orderId: string, orderLineId: string): Write =>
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
    },
  );

/**
 * Puts the customers' order lines of a cancelled purchase order back into the queue, except those of which goods have arrived.
 */
export const releaseSoldLines = (company_id: string, purchase_order_id: string): Write[] =>
  [0, null].map((received_qty) =>
    updateAll(
      'sales_order_items',
      { company_id, purchase_order_id, received_qty },
      {
        purchase_order_created: false,
        purchase_order_id: null,
        purchase_order_item_id: null,
        po_created_at: null,
      },
    ),
  );
