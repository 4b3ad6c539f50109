/** No screen uses this file yet. */

import { pickDefined } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { send } from '@/app/backend/commit/send';
import { remove, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { sumBy } from '@/ui/amounts/sums';
import { linesOfCompany } from '../receipts/receivableOrders';
import type { PurchaseOrderItemRecord as Line } from '../records';
import { getPurchaseOrder } from './orders';

const TABLE = 'purchase_order_items';

/**
 * Works the order's totals out from its lines and stores them. Each line's tax is taken before the order's discount, and
 * nothing is rounded. This is sent by itself after the line's change, because the backend works out `line_total` only then.
 */
async function recalculatePOTotals(orderId: string): Promise<void> {
  await send(newId(), async () => {
    const { items, discount_amount, shipping_cost, updated_at } = await getPurchaseOrder(orderId);
    const subtotal = sumBy(items, (line) => line.line_total);
    const tax_amount = sumBy(items, (line) => (line.line_total * line.tax_percent) / 100);
    const total_amount = subtotal - discount_amount + tax_amount + shipping_cost;
    const set = { subtotal, tax_amount, total_amount, updated_at: nowIso() };
    return [update('purchase_orders', ownRow(orderId), { set, was: { updated_at } })];
  });
}

/** Runs after a line was changed. A failure is only logged, since the line itself is stored. */
const recalculate = (orderId: string) =>
  recalculatePOTotals(orderId).catch((error) => console.error('PO totals update failed:', error));

const ownLine = (id: string) => linesOfCompany(requireCompany(), 'purchase_order_id').eq('id', id);

export async function addPurchaseOrderItem(orderId: string, line: Partial<Line> & { quantity: number }) {
  await getPurchaseOrder(orderId);
  const entered = {
    ...pickDefined(line, ['product_id', 'description', 'sku', 'quantity', 'unit_price', 'notes']),
    id: line.id ?? newId(),
    purchase_order_id: orderId,
    unit: line.unit || 'pcs',
    discount_percent: line.discount_percent ?? 0,
    tax_percent: line.tax_percent ?? 0,
  };
  const subject = ['product_id', 'description'];
  const { row } = await commitRecord<Line>({ table: TABLE, entered, subject });
  await recalculate(orderId);
  return row;
}

export async function updatePurchaseOrderItem(id: string, changes: Partial<Line>): Promise<Line> {
  const { purchase_order_id } = await dataOf<Line>(ownLine(id).single());
  const set = { ...changes, purchase_order_id };
  const [{ after }] = await commit<[{ after: Line }]>({ on: [TABLE, id], typed: changes }, [
    update(TABLE, { id }, { set }),
  ]);
  await recalculate(purchase_order_id);
  return after;
}

export async function removePurchaseOrderItem(id: string): Promise<void> {
  const line = await dataOf<Line | null>(ownLine(id).maybeSingle());
  if (!line) return;
  await commit({ on: [TABLE, id], typed: 'delete' }, [remove(TABLE, { id })]);
  await recalculate(line.purchase_order_id);
}
