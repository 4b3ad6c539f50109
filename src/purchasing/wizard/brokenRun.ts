/*
 * Finishes an interrupted submission, judged by the arrivals that are recorded for the receipt.
 * settleBrokenRun first counts those arrivals, then rebuilds the lines as they were submitted,
 * marks each by what arrived of it, and has receiveRun settle receipt and order accordingly. True
 * means that the run is over, false that settling was itself cut off.
 */
import { isChangedAt } from '@/app/backend/writing/changeTime';
import { showAlert } from '@/ui/asking/alerts';
import { less } from '../quantities';
import { type Arrival, countArrival, getArrivals, syncOrderStatus } from '../receipts/arrivals';
import { getGoodsReceiptItems } from '../receipts/receiptLines';
import { type GoodsReceipt, getGoodsReceipt } from '../receipts/receipts';
import { getPurchaseOrderItemsForGRN } from '../receipts/receivableOrders';
import { inState, type ReceiveLine, toReceiveLines } from './lines';
import { readReceivingAgain } from './readReceivingAgain';
import { type OwedRun, type RunOutcome, receiveRun } from './receiveRun';

/**
 * Ends a run whose screen is gone, by bringing receipt and order into line with what has entered stock. It sends no goods: by now
 * a colleague may have received them on another receipt.
 */
export async function settleBrokenRun({ companyId, receiptId, stamp }: OwedRun): Promise<boolean> {
  const receipt = await getGoodsReceipt(companyId, receiptId);
  const orderId = receipt?.purchase_order_id;
  // Nothing is left to settle for a receipt that is gone, has no order, is a draft, or no longer
  // bears this run's stamp because something else has written it since.
  if (!orderId || receipt.status === 'draft' || !isChangedAt(receipt, stamp)) return true;
  const ownArrivals = () => getArrivals(companyId, { goods_receipt_id: receiptId });

  const arrivals = await ownArrivals();
  // No list is not the same as an empty one: nothing can be concluded about the stock, so the user
  // is asked to look.
  if (!arrivals) {
    showAlert(
      'Receipt interrupted',
      `${receipt.grn_number} was not finished. Check the stock before you receive its goods again.`,
    );
    return true;
  }
  for (const arrival of arrivals) await countArrival(arrival);
  // In any other status the receipt is left as it is, and the order's status follows if something
  // arrived.
  if (receipt.status !== 'partial' && receipt.status !== 'pending_qc') {
    if (arrivals.length) await syncOrderStatus(companyId, orderId);
    return true;
  }

  const lines = await linesAsSubmitted(receipt, arrivals);
  const run = receiveRun({ draft: receipt, userId: null, warehouseId: receipt.warehouse_id ?? '', stamp });
  const settleWith = (arrived: Arrival[]) =>
    run.settleAs({
      lines: lines.map((line) => withState(line, arrived)),
      note: receipt.notes ?? '',
      linkedDocumentId: receipt.linked_document_id ?? undefined,
    });
  let outcome = await settleWith(arrivals);
  // A request that was still on its way is refused from here on, but may have landed just before.
  const latest = (await ownArrivals()) ?? arrivals;
  // A longer list means that goods landed during the first settling, which had marked their lines
  // as failed.
  if (latest.length > arrivals.length) outcome = await settleWith(latest);
  if (outcome.isCutOff) return false;
  readReceivingAgain();
  tell(receipt, outcome);
  return true;
}

/** The receipt's counts, against the order as it would stand without them. */
async function linesAsSubmitted({ id, company_id, purchase_order_id }: GoodsReceipt, arrivals: Arrival[]) {
  const [ordered, rows] = await Promise.all([
    getPurchaseOrderItemsForGRN(company_id, purchase_order_id as string),
    getGoodsReceiptItems(company_id, id),
  ]);
  // The arrivals were counted before this read, so the order includes them. With 10 ordered and 4
  // received, all from this receipt, the line goes back to 0 received and 10 remaining.
  const without = ordered.map((line) => ({
    ...line,
    received_quantity: less(line.received_quantity, arrivedOf(line.id, arrivals)),
  }));
  // The stored counts are put back as they are, because toReceiveLines limits them to what remains
  // and can reset them to 0.
  return toReceiveLines(without, rows).map((line) =>
    line.row ? { ...line, received: line.row.received_qty, accepted: line.row.accepted_qty } : line,
  );
}

const arrivedOf = (lineId: string, arrivals: Arrival[]) =>
  arrivals.find((one) => one.purchase_order_item_id === lineId)?.quantity ?? 0;

function withState(line: ReceiveLine, arrivals: Arrival[]): ReceiveLine {
  const accepted = arrivedOf(line.poItem.id, arrivals);
  // Without an arrival a line has failed if something was accepted on it; otherwise there was
  // nothing to bring in.
  if (!accepted) return line.accepted ? { ...line, receiveState: 'failed' } : line;
  // What arrived outweighs the count: 3 received and accepted with an arrival of 4 become 4 and 4.
  return { ...line, accepted, received: Math.max(line.received, accepted), receiveState: 'success' };
}

function tell({ grn_number }: GoodsReceipt, { lines, finalStatus, warnings }: RunOutcome) {
  const missing = inState(lines, 'failed').map((line) => line.name);
  const result =
    finalStatus === 'draft'
      ? `Nothing of ${grn_number} entered stock. It is a draft again: resume it in Receiving.`
      : missing.length
        ? `Of ${grn_number}, these did not enter stock: ${missing.join(', ')}. Receive them on a new receipt.`
        : `The goods on ${grn_number} are in stock. Do not receive them again.`;
  showAlert('Receipt interrupted', [result, ...warnings].join('\n\n'));
}
