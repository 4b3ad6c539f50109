import { check, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { tenantToday } from '@/app/company/tenantClock';
import { withoutTraces } from '@/ui/amounts/sums';
import { type PurchaseOrderRecord, RECEIVABLE_PO_STATUSES } from '../records';
import type { OrderLineForReceipt } from './receivableOrders';

/** Accepted quantities, by the order line's id. */
type Accepted = ReadonlyMap<string, number>;

/**
 * Makes sure that the order is as it was read, for `countIntoOrder`. It goes in front of whatever else is written: the backend may
 * count goods into the order itself while they are received. `updated_at` tells of another receipt at the same time.
 */
export function checkOrder(lines: readonly OrderLineForReceipt[], accepted: Accepted): Write[] {
  const order = lines[0]?.purchase_order;
  if (!order) return [];
  const { id, company_id, status, updated_at } = order;
  return [
    check('purchase_orders', { id, company_id }, { status, updated_at }),
    ...lines
      .filter((line) => accepted.has(line.id))
      .map(({ id, received_quantity }) => check('purchase_order_items', { id }, { received_quantity })),
  ];
}

/**
 * Adds accepted quantities to the order's lines, and updates the order's status. Receiving calls it with what arrived, inspection
 * with the difference, which is negative when goods are rejected.
 */
export function countIntoOrder(lines: readonly OrderLineForReceipt[], accepted: Accepted): Write[] {
  const after = lines.map((line) => ({
    ...line,
    received_quantity: Math.max(0, withoutTraces(line.received_quantity + (accepted.get(line.id) ?? 0))),
  }));
  return [
    ...after.filter((line) => accepted.has(line.id)).map(updatePurchaseOrderItemReceived),
    ...updatePurchaseOrderReceiptStatus(lines, after),
  ];
}

function updatePurchaseOrderItemReceived({ id, quantity, received_quantity }: OrderLineForReceipt): Write {
  const isComplete = received_quantity >= quantity;
  const status = isComplete ? 'received' : received_quantity > 0 ? 'partial' : 'pending';
  return update('purchase_order_items', { id }, { set: { received_quantity, status } });
}

export const isReceived = (lines: readonly Pick<OrderLineForReceipt, 'quantity' | 'received_quantity'>[]) =>
  lines.every((line) => line.received_quantity >= line.quantity);

/** Sets the order to "partial" or "received". One that the office has closed keeps its status. */
function updatePurchaseOrderReceiptStatus(
  before: readonly OrderLineForReceipt[],
  after: readonly OrderLineForReceipt[],
): Write[] {
  const order = before[0]?.purchase_order;
  if (!order) return [];
  const { id, company_id, status } = order;
  const progress: Partial<PurchaseOrderRecord> = isReceived(after)
    ? { status: 'received', received_date: tenantToday() }
    : { status: 'partial', received_date: null };
  const follows = RECEIVABLE_PO_STATUSES.includes(status) || (status === 'received' && isReceived(before));
  const set = { updated_at: nowIso(), ...(follows && progress) };
  return [mayFail([update('purchase_orders', { id, company_id }, { set })])];
}
