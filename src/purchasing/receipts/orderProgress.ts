import { update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { tenantToday } from '@/app/company/tenantClock';
import { withoutTraces } from '@/ui/amounts/sums';
import { type PurchaseOrderRecord, RECEIVABLE_PO_STATUSES } from '../records';
import type { OrderLineForReceipt } from './receivableOrders';

/**
 * Adds accepted quantities (by the order line's id) to the order's lines, and updates the order's status. Receiving calls it
 * with what arrived, inspection with the difference, which is negative when goods are rejected.
 */
export function countIntoOrder(
  lines: readonly OrderLineForReceipt[],
  accepted: ReadonlyMap<string, number>,
): Write[] {
  const after = lines.map((line) => ({
    ...line,
    received_quantity: Math.max(0, withoutTraces(line.received_quantity + (accepted.get(line.id) ?? 0))),
  }));
  return [
    ...after.flatMap((line, index) =>
      accepted.has(line.id)
        ? [updatePurchaseOrderItemReceived(lines[index] as OrderLineForReceipt, line.received_quantity)]
        : [],
    ),
    ...updatePurchaseOrderReceiptStatus(lines, after),
  ];
}

function updatePurchaseOrderItemReceived(line: OrderLineForReceipt, received_quantity: number): Write {
  const isComplete = received_quantity >= line.quantity;
  const status = isComplete ? 'received' : received_quantity > 0 ? 'partial' : 'pending';
  const was = { received_quantity: line.received_quantity };
  return update('purchase_order_items', { id: line.id }, { set: { received_quantity, status }, was });
}

const isReceived = (lines: readonly OrderLineForReceipt[]) =>
  lines.every((line) => line.received_quantity >= line.quantity);

/**
 * Sets the order to "partial" or "received". Compares `updated_at`, so that of two receipts at once the second counts the first
 * one's goods too. An order that the office has closed keeps its status.
 */
function updatePurchaseOrderReceiptStatus(
  before: readonly OrderLineForReceipt[],
  after: readonly OrderLineForReceipt[],
): Write[] {
  const order = before[0]?.purchase_order;
  if (!order) return [];
  const { id, company_id, status, updated_at } = order;
  const progress: Partial<PurchaseOrderRecord> = isReceived(after)
    ? { status: 'received', received_date: tenantToday() }
    : { status: 'partial', received_date: null };
  const follows = RECEIVABLE_PO_STATUSES.includes(status) || (status === 'received' && isReceived(before));
  const set = { updated_at: nowIso(), ...(follows && progress) };
  return [update('purchase_orders', { id, company_id }, { set, was: { status, updated_at } })];
}
