/*
 * Loads receipts and their lines for inspection, records the decision on a line and approves a
 * receipt. Every change reads the stored rows again inside commit, compares them with what the
 * caller relied on and returns a list of checks and writes. A decision is tested by obstacleTo
 * against the stored line, and its difference from the door count then goes into the purchase
 * order and the sale. Approval is a separate step that changes the receipt's status.
 */
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { check, update, type Write } from '@/app/backend/commit/writes';
import { oneOf } from '@/app/backend/joinedRow';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { dataOf, trying } from '@/app/backend/requests';
import { withoutTraces } from '@/ui/amounts/sums';
import { checkOrder, countIntoOrder } from '../receipts/orderProgress';
import {
  checkCounts,
  hasCounts,
  linesOfReceipt,
  rowsIn,
  updateGoodsReceiptItem,
} from '../receipts/receiptLines';
import { checkReceiptStatus, getGoodsReceipt, updateGoodsReceiptStatus } from '../receipts/receipts';
import { getPurchaseOrderItemsForGRN, type OrderLineForReceipt } from '../receipts/receivableOrders';
import type { GoodsReceiptRecord, GoodsReceiptStatus } from '../records';
import { attempt, NEWEST_FIRST, withSingle } from '../requests';
import {
  deriveGRNQAState,
  type GrnQaState,
  type Inspected,
  isPending,
  type LineForQA,
  obstacleTo,
  type QAPayload,
} from './decisions';

type Head = Pick<GoodsReceiptRecord, 'id' | 'grn_number' | 'receipt_date' | 'status'>;
/**
 * A receipt as the queue's query returns it, with supplier, lines and bills joined in. entryOf
 * reduces these to a name, counts and a flag.
 */
type QueueRow = Head & { supplier: { name: string } | null; lines: Inspected[]; bills: object[] };

export interface QAQueueEntry extends Head {
  supplier_name: string | null;
  total_items: number;
  pending_items: number;
  qa_state: GrnQaState;
  has_vendor_bill: boolean;
}

/**
 * Only head is spread into the entry, so the joined rows stay out of it and the list carries just
 * what it shows.
 */
const entryOf = ({ supplier, lines, bills, ...head }: QueueRow): QAQueueEntry => ({
  ...head,
  supplier_name: oneOf(supplier)?.name ?? null,
  total_items: lines.length,
  pending_items: lines.filter(isPending).length,
  qa_state: deriveGRNQAState(lines, head.receipt_date),
  has_vendor_bill: bills.length > 0,
});

/** Submitted, and neither approved nor rejected. */
export const WAITS_FOR_APPROVAL: readonly GoodsReceiptStatus[] = ['partial', 'pending_qc'];

/** The newest hundred receipts, and every older one that still waits for its approval. */
export const getQAQueue = (companyId: string) =>
  attempt(companyId, 'QA queue', 'load the QA queue', async () => {
    // A function and not a shared query, because the two reads below add different filters and
    // limits, and each needs a builder of its own.
    const receipts = () =>
      supabase
        .from('goods_receipts')
        .select(
          `id, grn_number, receipt_date, status, supplier:suppliers!goods_receipts_supplier_id_fkey(name),
           lines:goods_receipt_items(id, qa_status), bills:vendor_bills!vendor_bills_goods_receipt_id_fkey(id)`,
        )
        .eq('company_id', companyId)
        .order('receipt_date', NEWEST_FIRST)
        .order('created_at', NEWEST_FIRST);
    // The id settles ties between receipts with equal dates, so the cut at 100 is well defined.
    // The second read has no such limit, so old receipts can't drop out while they wait.
    const [newest, waiting] = await Promise.all([
      dataOf<QueueRow[]>(receipts().order('id').limit(100)),
      readAll<QueueRow>(() => receipts().in('status', WAITS_FOR_APPROVAL)),
    ]);
    // A receipt found by both reads appears once, at its first place, since a Map keeps a key's
    // position when it is set again. Newest [A, B] and waiting [B, C] give A, B, C.
    return [...new Map([...newest, ...waiting].map((row) => [row.id, entryOf(row)])).values()];
  });

export const getGRNItemsForQA = (companyId: string, receiptId: string) =>
  attempt(companyId, 'GRN items for QA', 'load items for inspection', async () => {
    const lines = await readAll<LineForQA>(() => linesOfReceipt(companyId, receiptId, WITH_RECEIPT));
    // The first line is enough to find the order, because all lines belong to the one receipt.
    // Without lines it is undefined and no order is read.
    const orderLines = await readOrderLines(lines[0]);
    return lines.map((line) => withOrdered(line, orderLines));
  });

/**
 * Brings along the receipt fields that obstacleTo and the check before writing need. The functions
 * above read this constant only when they are called, after the module has loaded.
 */
const WITH_RECEIPT = '*, receipt:goods_receipts(status, grn_number, purchase_order_id, vendor_bill_id)';

/** All lines of the order that a receipt line belongs to. */
async function readOrderLines(line?: LineForQA) {
  // The line may come straight from the query here, before withOrdered has made its receipt a
  // single object, hence oneOf.
  const orderId = oneOf(line?.receipt)?.purchase_order_id;
  return line && orderId ? getPurchaseOrderItemsForGRN(line.company_id, orderId) : [];
}

/**
 * Gives a line the shape that the decisions work on: a single receipt, and the matching order line
 * or null. Both loading and recording go through it, so they judge the same shape.
 */
const withOrdered = (line: LineForQA, orderLines: OrderLineForReceipt[]): LineForQA => ({
  ...withSingle(line, 'receipt'),
  ordered: orderLines.find(({ id }) => id === line.purchase_order_item_id) ?? null,
});

/**
 * Records an inspector's decision on one receipt line. Fails when the line's counts have changed since the inspector saw them.
 * The stock stays as it was counted at the door; an accepted quantity that differs from that count is carried into the purchase
 * order and the customer's order.
 */
export async function completeGRNItemInspection(
  seen: LineForQA,
  payload: QAPayload,
  userId: string | null,
  notes: string,
): Promise<void> {
  const { id, company_id } = seen;
  // Refused before anything is read or sent. buildQAPayload turns a blank reason into null, so
  // spaces don't pass either.
  if (payload.rejected_qty > 0 && !payload.rejection_reason) {
    throw new Error('A rejection reason is required when any quantity is rejected');
  }
  await trying('record the inspection', () =>
    commit({ on: ['goods_receipt_items', id], typed: { inspect: payload, notes } }, async ({ earlier }) => {
      // The line is read afresh, since counts, status or bill may have changed while the form was
      // open. seen serves only to find the rows and to compare counts.
      const [stored, orderLines] = await Promise.all([
        dataOf<LineForQA>(
          linesOfReceipt(company_id, seen.goods_receipt_id, WITH_RECEIPT).eq('id', id).single(),
        ),
        readOrderLines(seen),
      ]);
      const line = withOrdered(stored, orderLines);
      const { received_qty, accepted_qty } = line;
      // As the inspector has seen it, or as an earlier press without an answer has left it.
      if (![seen, ...rowsIn(earlier?.answers ?? [])].some((known) => hasCounts(line, known)))
        throw new Error(`its counts have changed to received ${received_qty}, accepted ${accepted_qty}`);
      // Judged on the stored line, so a bill made after the screen was loaded still stops a
      // changed quantity.
      const obstacle = obstacleTo(payload.accepted_qty, line);
      if (obstacle) throw new Error(obstacle.join(': '));
      const decision = {
        ...payload,
        qa_notes: notes.trim() || null,
        inspected_by: userId,
        inspected_at: nowIso(),
      };
      // Status and bill are taken as just read and go into the check below, which ties the writes
      // to the state that obstacleTo has judged.
      const { status, vendor_bill_id } = line.receipt;
      // Only the difference from the present accepted quantity is passed on: 10 accepted after 8
      // gives +2, 0 after 2 gives -2. Passing the full quantity would count goods twice that the
      // order already includes.
      return [
        // A supplier's bill is made from these counts, so they may only change while no bill has been made.
        check('goods_receipts', { id: line.goods_receipt_id, company_id }, { status, vendor_bill_id }),
        checkCounts(line),
        ...updateOrderedAndSold(line, orderLines, withoutTraces(payload.accepted_qty - accepted_qty)),
        ...updateGoodsReceiptItem(line, decision),
      ];
    }),
  );
}

function updateOrderedAndSold(
  { ordered: line, custom_product_id }: LineForQA,
  orderLines: OrderLineForReceipt[],
  extraAccepted: number,
): Write[] {
  // Goods without an order line, or an unchanged quantity, leave order and sale alone; the
  // decision itself is still written by the caller.
  if (!line || !extraAccepted) return [];
  const accepted = new Map([[line.id, extraAccepted]]);
  // Only a line with a custom_product_id is carried into a sale; for others the purchase order
  // alone is updated.
  const sold = custom_product_id ? line.sales_order_item : null;
  const received_qty = withoutTraces((sold?.received_qty ?? 0) + extraAccepted);
  // The flag is worked out anew and can go back to false: 2 received less 2 leaves 0, which is
  // below an ordered quantity of 2.
  const set = { received_qty, goods_received: received_qty >= line.quantity };
  // The order is checked ahead of the writes that count into it. The sale's update names the
  // quantity it was computed from, because the new value is a total and not an increment.
  return [
    ...checkOrder(orderLines, accepted),
    ...(sold
      ? [update('sales_order_items', { id: sold.id }, { set, was: { received_qty: sold.received_qty } })]
      : []),
    ...countIntoOrder(orderLines, accepted),
  ];
}

/** Makes the receipt billable, unless its goods never entered stock or it has been billed. */
export async function approveGoodsReceipt(companyId: string, id: string): Promise<void> {
  await commit({ on: ['goods_receipts', id], typed: 'approve' }, async () => {
    // The receipt is read within the commit, so the refusals below rest on its present status and
    // not on what a screen showed.
    const receipt = await getGoodsReceipt(companyId, id);
    if (!receipt) throw new Error('This receipt was not found.');
    if (receipt.status === 'billed') throw new Error('This receipt has already been billed.');
    if (receipt.status === 'draft')
      throw new Error('This receipt is still a draft: its goods have not entered stock. Submit it first.');
    // The status just read is checked together with the update, so the approval is bound to the
    // status that passed the tests above.
    return [checkReceiptStatus(receipt), ...updateGoodsReceiptStatus(receipt, 'approved')];
  });
}
