import { newId } from '@/app/backend/ids';
import { column, type Office, openOffice } from '../testRows';
import { loadReceiveFlow } from './flowData';
import {
  type ReceiveLine,
  receiptStatusOf,
  toReceiveLines,
  withAccepted,
  withReceived,
  withRows,
} from './lines';
import { type Delivery, receiveLinesIntoStock } from './receiveLines';
import { saveLines } from './saveLines';

/** What is received, or that and what is accepted of it. */
type Count = number | readonly [received: number, accepted: number];

/** A phone that has opened the draft, counted its lines and saved them. */
export async function countDraft(
  { companyId, userId, main }: Office,
  grnId: string,
  counts: readonly Count[],
  more: Partial<Delivery> = {},
) {
  const { grn, poItems, existingItems } = await loadReceiveFlow(companyId, { grnId });
  if (!grn) throw new Error('No draft');
  let receipt = grn;
  let lines: readonly ReceiveLine[] = toReceiveLines(poItems, existingItems).map((line, index) => {
    const [received = 0, accepted = received] = [counts[index] ?? 0].flat();
    return { ...withAccepted(withReceived(line, received), accepted), isCounted: true };
  });
  async function save() {
    lines = withRows(lines, await saveLines(receipt, main, lines));
  }
  await save();
  return {
    save,
    /** Also for the lines that were refused before. */
    async submit() {
      lines = await receiveLinesIntoStock({ receipt, userId, warehouseId: main, note: '', ...more, lines });
      receipt = { ...receipt, status: receiptStatusOf(lines) };
      return lines;
    },
  };
}

/** An office where ten chairs and two sofas are on order. `books` tells what has come of them. */
export async function openReceiving() {
  const office = await openOffice();
  const orderId = await office.order([
    { product_id: office.chair, quantity: 10, unit_price: 40, tax_percent: 5 },
    // Its id sorts it behind the chairs, so it is received after them.
    { id: `ffffffff${newId().slice(8)}`, ...(await office.sell('Sofa', 2)), quantity: 2, unit_price: 100 },
  ]);
  await office.own('task_trigger_rules', {
    rule_name: 'Inspect',
    trigger_event: 'goods_receipt.created',
    entity_type: 'goods_receipt',
  });
  const books = async () => ({
    stock: [(await office.held())[0], (await office.rows('sales_order_items'))[0]?.received_qty],
    orderLines: await column(
      'select received_quantity from purchase_order_items where purchase_order_id = $1 order by created_at',
      orderId,
    ),
    billable: (await office.rows('goods_receipt_items')).map((line) => line.line_total),
    order: (await office.rows('purchase_orders'))[0]?.status,
    receipts: (await office.rows('goods_receipts')).map((receipt) => receipt.status),
    tasks: (await office.rows('tasks')).length,
  });
  return { ...office, orderId, books };
}

export const ALL_RECEIVED = {
  stock: [10, 2],
  orderLines: [10, 2],
  billable: [400, 200],
  order: 'received',
  receipts: ['pending_qc'],
  tasks: 1,
};
