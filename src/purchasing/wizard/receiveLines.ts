import { getCurrentUserId } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { isSame } from '@/app/backend/commit/edits';
import { PartlyRecorded, Refused } from '@/app/backend/commit/errors';
import type { WorkOut } from '@/app/backend/commit/send';
import { forgetPresses } from '@/app/backend/commit/unansweredPresses';
import { absent, check, update, type Write } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import { leftOver } from '../quantities';
import { receiveCustomProduct, receiveRegularProduct } from '../receipts/intoStock';
import { checkOrder, countIntoOrder } from '../receipts/orderProgress';
import { checkCounts, getGoodsReceiptItems, rowsIn } from '../receipts/receiptLines';
import {
  checkReceiptStatus,
  type GoodsReceipt,
  getGoodsReceipt,
  updateGoodsReceiptStatus,
} from '../receipts/receipts';
import { getPurchaseOrderItemsForGRN, type OrderLineForReceipt } from '../receipts/receivableOrders';
import { markLinkedDocumentPosted } from '../receipts/scannedDocuments';
import { acceptedLines, countsOf, type ReceiveLine, receiptStatusOf, withRows } from './lines';
import { AlreadySubmitted, writeCounts } from './saveLines';

const UNEXPLAINED = 'Receive failed with no error message';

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

/** By receipt and order line, what came into stock before a refusal. Only a project without `backend/additions.sql` can't undo it. */
const inStock = new Set<string>();

/**
 * Puts the accepted goods of a receipt into stock. The purchase order, the receipt's status, the linked document and tasks are
 * updated in the same commit. When the backend refuses a line, the others are sent again without it. Answers each line's state.
 */
export async function receiveLinesIntoStock(delivery: Delivery): Promise<readonly ReceiveLine[]> {
  const { receipt, warehouseId, lines, note, linkedDocumentId } = delivery;
  const { id, company_id } = receipt;
  const counts = dueIn(lines).map((line) => [line.poItem.id, countsOf(line)]);
  const typed = { receive: counts, warehouseId, linkedDocumentId, note };
  /** Why lines were refused, by the order line. */
  const refusals = new Map<string, string>();
  /** The lines with what a colleague has counted of them. */
  let counted: readonly ReceiveLine[] | undefined;

  const workOut: WorkOut = async ({ earlier }) => {
    // The same goods are in already, and only the note was corrected.
    if (earlier && isSame({ ...(earlier.typed as object), note }, typed))
      return noteWrites(delivery, rowsIn(earlier.answers));
    const [stored, ordered, rows] = await Promise.all([
      getGoodsReceipt(company_id, id),
      getPurchaseOrderItemsForGRN(company_id, receipt.purchase_order_id as string),
      getGoodsReceiptItems(company_id, id),
    ]);
    counted = withRows(lines, rows);
    if (stored?.status !== receipt.status) throw new AlreadySubmitted(counted);
    for (const line of dueIn(counted)) {
      const refusal = refusalOf(line, ordered);
      if (refusal) refusals.set(line.poItem.id, refusal);
    }
    return deliveryWrites({ ...delivery, receipt: stored }, counted, refusals, ordered);
  };

  for (;;) {
    try {
      const answers = await commit({ on: ['goods_receipts', id], typed, counts: always }, workOut);
      // What counts is which lines the receipt holds, not which were refused just now.
      const received = rowsIn(answers).filter((row) => row.received_qty > 0);
      counted ??= withRows(lines, received);
      for (const { poItem } of dueIn(counted)) {
        if (received.some((row) => row.purchase_order_item_id === poItem.id)) refusals.delete(poItem.id);
        else if (!refusals.has(poItem.id)) refusals.set(poItem.id, UNEXPLAINED);
      }
      return withStates(counted, refusals);
    } catch (error) {
      const reason = error instanceof PartlyRecorded ? error.reason : error;
      const refused = reason instanceof Refused && lineOf(reason.write);
      if (!refused) throw error;
      refusals.set(refused, messageOf(reason, UNEXPLAINED));
      if (!(error instanceof PartlyRecorded)) continue;
      for (const write of error.done) inStock.add(`${id} ${lineOf(write)}`);
      // So that the others can go on.
      await forgetPresses(`goods_receipts ${id}`, getCurrentUserId());
    }
  }
}

/** The order's line that a write receives. */
const lineOf = (write?: Write) =>
  write?.do === 'call'
    ? (write.arguments as { p_purchase_order_item_id?: string }).p_purchase_order_item_id
    : undefined;

/** Writes the note alone. The checks change nothing, and answer the receipt's lines as if they were received now. */
const noteWrites = ({ receipt: { id, company_id }, note }: Delivery, rows: readonly { id: string }[]) => [
  update('goods_receipts', { id, company_id }, { set: { notes: note.trim() || null } }),
  ...rows.map((row) => check('goods_receipt_items', { id: row.id }, {})),
];

/** The lines with accepted goods that are not in stock yet. */
const dueIn = (lines: readonly ReceiveLine[]) =>
  acceptedLines(lines).filter((line) => line.receiveState !== 'success');

function refusalOf({ poItem, accepted, row }: ReceiveLine, ordered: readonly OrderLineForReceipt[]) {
  const line = ordered.find(({ id }) => id === poItem.id);
  if (!line) return 'This line is no longer on the purchase order';
  const { po_number, status } = line.purchase_order;
  if (status === 'cancelled' || status === 'rejected') return `${po_number} was ${status}`;
  const due = leftOver(line.quantity, line.received_quantity);
  if (accepted > due) return `Only ${due} of this line remain to be received`;
  return row?.inspected_at
    ? 'This line was inspected before its goods came. Receive this line alone on a new receipt.'
    : null;
}

function withStates(lines: readonly ReceiveLine[], refusals: ReadonlyMap<string, string>) {
  const due = dueIn(lines);
  return lines.map((line): ReceiveLine => {
    if (!due.includes(line)) return line;
    const receiveError = refusals.get(line.poItem.id) ?? null;
    return { ...line, isCounted: true, receiveState: receiveError ? 'failed' : 'success', receiveError };
  });
}

function deliveryWrites(
  { receipt, userId, warehouseId, note, linkedDocumentId }: Delivery,
  counted: readonly ReceiveLine[],
  refusals: ReadonlyMap<string, string>,
  ordered: readonly OrderLineForReceipt[],
): Write[] {
  const lines = withStates(counted, refusals);
  const status = receiptStatusOf(lines);
  const notes = note.trim() || null;
  const isUnchanged = checkReceiptStatus(receipt);
  if (status === 'draft') return [isUnchanged, ...updateGoodsReceiptStatus(receipt, status, { notes })];
  const arriving = dueIn(counted)
    .filter(({ poItem }) => !refusals.has(poItem.id))
    // In one order for all phones. Two receipts that take the same shelves in different orders would wait for each other.
    .sort((one, other) => (shelfOf(one) < shelfOf(other) ? -1 : 1));
  const accepted = new Map(arriving.map(({ poItem, accepted }) => [poItem.id, accepted]));
  const unseen = counted.flatMap(({ row, poItem }) => (row ? [] : poItem.id));
  return [
    // A colleague may have counted another line since they were read. From here on nobody can.
    isUnchanged,
    absent('goods_receipt_items', { goods_receipt_id: receipt.id, purchase_order_item_id: unseen }),
    ...counted.flatMap(({ row }) => (row && !row.inspected_at ? [checkCounts(row)] : [])),
    ...checkOrder(ordered, accepted),
    // Before the others, since only these can be refused. From here on nothing is compared any more: a backend may count the goods
    // into the order and the receipt itself.
    ...arriving
      .filter(({ poItem }) => !inStock.has(`${receipt.id} ${poItem.id}`))
      .map((line) => receive(line, receipt, userId, warehouseId)),
    // The supplier's bill is made from these rows, so a refused line holds nothing.
    ...writeCounts(
      receipt,
      warehouseId,
      lines.map((line) => (line.receiveState === 'failed' ? { ...line, received: 0, accepted: 0 } : line)),
    ),
    ...countIntoOrder(ordered, accepted),
    ...(linkedDocumentId ? [markLinkedDocumentPosted(receipt.company_id, linkedDocumentId, receipt.id)] : []),
    ...updateGoodsReceiptStatus(receipt, status, { notes, emitReceiptEvent: true }),
  ];
}

const shelfOf = ({ poItem }: ReceiveLine) => poItem.product_id ?? poItem.id;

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
