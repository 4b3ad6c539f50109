import { commit } from '@/app/backend/commit/commit';
import { AlreadyRecorded, ChangedMeanwhile } from '@/app/backend/commit/errors';
import type { Write } from '@/app/backend/commit/writes';
import {
  checkCounts,
  createGoodsReceiptItem,
  getGoodsReceiptItems,
  hasCounts,
  rowsIn,
  updateGoodsReceiptItem,
} from '../receipts/receiptLines';
import { checkReceiptStatus, type GoodsReceipt, getGoodsReceipt } from '../receipts/receipts';
import type { GoodsReceiptItemRecord } from '../records';
import { countsOf, type ReceiveLine, receivableHere, withRows } from './lines';

const inWords = (lines: readonly ReceiveLine[]) =>
  lines
    .flatMap(({ name, row }) =>
      row ? `“${name}”: received ${row.received_qty}, accepted ${row.accepted_qty}` : [],
    )
    .join('\n');

/**
 * Thrown when a colleague has counted the same lines meanwhile. Whoever saves again, with the colleague's `rows` as the stored
 * ones, replaces those counts.
 */
export class CountedMeanwhile extends ChangedMeanwhile {
  constructor(
    lines: readonly ReceiveLine[],
    readonly rows: GoodsReceiptItemRecord[],
  ) {
    super(null);
    this.message = `Somebody else has counted meanwhile:\n\n${inWords(lines)}\n\n“Continue” replaces that count with yours. If yours is only a part, go back and enter what was received and accepted in all.`;
  }
}

/** Thrown when the receipt has been submitted with other counts, by a colleague or by an earlier press without an answer. */
export class AlreadySubmitted extends AlreadyRecorded {
  constructor(lines: readonly ReceiveLine[]) {
    super(
      `This receipt has already been submitted:\n\n${inWords(lines)}\n\nIf your pieces are not among these, receive them on a new receipt.`,
    );
  }
}

/**
 * Saves the counts of a draft receipt, when the storekeeper leaves the counting step. Answers the stored rows. Throws
 * `CountedMeanwhile` or `AlreadySubmitted` where another phone was faster.
 */
export async function saveLines(
  receipt: GoodsReceipt,
  warehouseId: string,
  lines: readonly ReceiveLine[],
): Promise<GoodsReceiptItemRecord[]> {
  const { id, company_id } = receipt;
  const count = receivableHere(lines).map((line) => [line.poItem.id, countsOf(line)]);
  const answers = await commit({ on: ['goods_receipts', id], typed: { count } }, async ({ earlier }) => {
    const [stored, rows] = await Promise.all([
      getGoodsReceipt(company_id, id),
      getGoodsReceiptItems(company_id, id),
    ]);
    const now = withRows(lines, rows);
    if (stored?.status !== 'draft') throw new AlreadySubmitted(now);
    // What this phone has read or written itself, also without an answer.
    const own = [...lines.flatMap(({ row }) => row ?? []), ...rowsIn(earlier?.answers ?? [])];
    const others = now.filter(
      (line) =>
        line.row &&
        !hasCounts(line.row, countsOf(line)) &&
        !own.some((known) => known.id === line.row?.id && hasCounts(line.row, known)),
    );
    if (others.length) throw new CountedMeanwhile(others, rows);
    // Once a receipt is submitted, its lines say what is in stock. So they may only be changed while it is a draft.
    return [checkReceiptStatus(stored), ...rows.map(checkCounts), ...writeCounts(receipt, warehouseId, now)];
  });
  return rowsIn(answers);
}

/**
 * Makes the receipt's rows hold what was counted, of lines that know their stored row. What an inspector has decided is never
 * overwritten.
 */
export const writeCounts = (receipt: GoodsReceipt, warehouseId: string, lines: readonly ReceiveLine[]) =>
  receivableHere(lines).flatMap((line): Write[] => {
    if (!line.row) return line.received ? createLine(receipt, warehouseId, line) : [];
    if (line.row.inspected_at) return [];
    return updateGoodsReceiptItem(line.row, countsOf(line));
  });

function createLine({ id, company_id }: GoodsReceipt, warehouse_id: string, line: ReceiveLine) {
  const { product_id, custom_product_id, sales_order_item_id, unit_price } = line.poItem;
  return createGoodsReceiptItem(company_id, {
    ...countsOf(line),
    goods_receipt_id: id,
    purchase_order_item_id: line.poItem.id,
    product_id,
    custom_product_id,
    sales_order_item_id,
    description: line.name,
    ordered_qty: line.orderedQty,
    unit: line.unit,
    unit_cost: unit_price || 0,
    warehouse_id,
  });
}
