import { always, commit } from '@/app/backend/commit/commit';
import { isSame } from '@/app/backend/commit/edits';
import { Refused } from '@/app/backend/commit/ends';
import type { WorkOut } from '@/app/backend/commit/send';
import { type Changed, update, type Write } from '@/app/backend/commit/writes';
import { leftOver } from '../quantities';
import { receiveCustomProduct, receiveRegularProduct } from '../receipts/intoStock';
import { countIntoOrder } from '../receipts/orderProgress';
import { type Counts, getGoodsReceiptItems, updateGoodsReceiptItem } from '../receipts/receiptLines';
import { type GoodsReceipt, getGoodsReceipt, updateGoodsReceiptStatus } from '../receipts/receipts';
import { getPurchaseOrderItemsForGRN, type OrderLineForReceipt } from '../receipts/receivableOrders';
import { markLinkedDocumentPosted } from '../receipts/scannedDocuments';
import type { GoodsReceiptItemRecord } from '../records';
import { acceptedLines, countsOf, inState, type ReceiveLine, receiptStatusOf, receivableHere } from './lines';
import { AlreadySubmitted } from './saveLines';

export interface Delivery {
  /**
   * As this phone last read it. When another phone has submitted the draft since, the status differs and `AlreadySubmitted` is
   * thrown.
   */
  receipt: GoodsReceipt;
  userId: string | null;
  warehouseId: string;
  lines: readonly ReceiveLine[];
  note: string;
  linkedDocumentId?: string;
}

/**
 * Puts the accepted goods of a receipt into stock. The purchase order, the receipt's status, the linked document and tasks are
 * updated in the same commit. When the backend refuses a line, the others are sent again without it. Answers each line's state.
 */
export async function receiveLinesIntoStock(delivery: Delivery): Promise<readonly ReceiveLine[]> {
  const { receipt, lines, note } = delivery;
  const wanted = acceptedLines(lines).filter((line) => line.receiveState !== 'success');
  /** Why lines were refused, by the order line. */
  const refusals = new Map<string, string>();

  const counts = wanted.map((line) => [line.poItem.id, countsOf(line)]);
  /** What an earlier press without an answer has received. */
  let received: unknown[] | undefined;

  const workOut: WorkOut = async ({ earlier }) => {
    if (isSame((earlier?.typed as { receive?: unknown } | undefined)?.receive, counts)) {
      received = earlier?.answers;
      return [writeNote(delivery)];
    }
    const [stored, ordered, rows] = await Promise.all([
      getGoodsReceipt(receipt.company_id, receipt.id),
      getPurchaseOrderItemsForGRN(receipt.company_id, receipt.purchase_order_id as string),
      getGoodsReceiptItems(receipt.company_id, receipt.id),
    ]);
    if (stored?.status !== receipt.status) throw new AlreadySubmitted();
    for (const line of wanted) {
      const refusal = refusalOf(line, ordered, rows);
      if (refusal) refusals.set(line.poItem.id, refusal);
    }
    return deliveryWrites(delivery, withStates(lines, wanted, refusals), ordered, rows);
  };

  for (;;) {
    try {
      const press = {
        on: ['goods_receipts', receipt.id],
        typed: { receive: counts, note },
        counts: always,
      } as const;
      const answers = await commit<unknown[]>(press, workOut);
      // What counts is which lines were written, not which were refused just now.
      const written = new Set(
        (received ?? answers).map((answer) => (answer as Changed<{ id: string }> | null)?.after?.id),
      );
      for (const { poItem } of wanted) {
        if (written.has(poItem.id)) refusals.delete(poItem.id);
        else if (!refusals.has(poItem.id)) refusals.set(poItem.id, 'Receive failed with no error message');
      }
      return withStates(lines, wanted, refusals);
    } catch (error) {
      const refused = error instanceof Refused && error.write?.do === 'call' && error.write.arguments;
      if (!refused) throw error;
      const { p_purchase_order_item_id: lineId } = refused as { p_purchase_order_item_id: string };
      refusals.set(lineId, (error as Refused).message);
    }
  }
}

function refusalOf(
  { poItem, accepted }: ReceiveLine,
  ordered: readonly OrderLineForReceipt[],
  rows: readonly GoodsReceiptItemRecord[],
): string | null {
  const line = ordered.find(({ id }) => id === poItem.id);
  if (!line) return 'This line is no longer on the purchase order';
  const { po_number, status } = line.purchase_order;
  if (status === 'cancelled' || status === 'rejected') return `${po_number} was ${status}`;
  const due = leftOver(line.quantity, line.received_quantity);
  if (accepted > due) return `Only ${due} of this line remain to be received`;
  const isInspected = rows.some((row) => row.purchase_order_item_id === poItem.id && row.inspected_at);
  return isInspected
    ? 'This line has been inspected without its goods. Receive them on a new receipt.'
    : null;
}

const withStates = (
  lines: readonly ReceiveLine[],
  sent: readonly ReceiveLine[],
  refusals: ReadonlyMap<string, string>,
) =>
  lines.map((line): ReceiveLine => {
    if (!sent.includes(line)) return line;
    const receiveError = refusals.get(line.poItem.id) ?? null;
    return { ...line, receiveState: receiveError ? 'failed' : 'success', receiveError };
  });

/** It may have been typed after a press whose answer got lost. */
const writeNote = ({ receipt: { id, company_id }, note }: Delivery) =>
  update('goods_receipts', { id, company_id }, { set: { notes: note.trim() || null } });

const NOTHING: Counts = { received_qty: 0, accepted_qty: 0, rejected_qty: 0, rejection_reason: null };

function deliveryWrites(
  { receipt, userId, warehouseId, lines: before, note, linkedDocumentId }: Delivery,
  lines: readonly ReceiveLine[],
  ordered: readonly OrderLineForReceipt[],
  rows: readonly GoodsReceiptItemRecord[],
): Write[] {
  const status = receiptStatusOf(lines);
  const notes = note.trim() || null;
  if (status === 'draft') return updateGoodsReceiptStatus(receipt, status, { notes });
  const arriving = inState(lines, 'success').filter((line) => !before.includes(line));
  return [
    ...writeCounts(receipt, lines, rows),
    ...arriving.map((line) => receive(line, receipt, userId, warehouseId)),
    ...countIntoOrder(ordered, new Map(arriving.map(({ poItem, accepted }) => [poItem.id, accepted]))),
    ...(linkedDocumentId ? [markLinkedDocumentPosted(receipt.company_id, linkedDocumentId, receipt.id)] : []),
    ...updateGoodsReceiptStatus(receipt, status, { notes, emitReceiptEvent: true }),
  ];
}

/**
 * Saves this phone's counts, since a colleague may have saved others to the draft. A refused line is set to 0, because the
 * supplier's bill is made from these rows.
 */
const writeCounts = (
  { company_id }: GoodsReceipt,
  lines: readonly ReceiveLine[],
  rows: readonly GoodsReceiptItemRecord[],
) =>
  receivableHere(lines).flatMap((line) => {
    const row = rows.find((item) => item.purchase_order_item_id === line.poItem.id);
    // What an inspector has decided is never overwritten.
    if (!row || row.inspected_at) return [];
    return [
      updateGoodsReceiptItem(company_id, row.id, line.receiveState === 'failed' ? NOTHING : countsOf(line)),
    ];
  });

function receive(
  { poItem, accepted }: ReceiveLine,
  { id, company_id }: GoodsReceipt,
  userId: string | null,
  warehouse_id: string,
): Write {
  const { custom_product_id, sales_order_item: sold } = poItem;
  const goods = {
    goods_receipt_id: id,
    purchase_order_item_id: poItem.id,
    warehouse_id,
    accepted_qty: accepted,
    unit_cost: poItem.unit_price || 0,
  };
  if (!custom_product_id)
    return receiveRegularProduct(company_id, userId, { ...goods, product_id: poItem.product_id as string });
  return receiveCustomProduct(company_id, userId, {
    ...goods,
    custom_product_id,
    sales_order_item_id: poItem.sales_order_item_id as string,
    sales_order_id: sold?.order_id ?? sold?.sales_order?.id ?? '',
  });
}
