import { commit, pressKey } from '@/app/backend/commit/commit';
import { ChangedMeanwhile } from '@/app/backend/commit/ends';
import { check, type Write } from '@/app/backend/commit/writes';
import {
  type Counts,
  createGoodsReceiptItem,
  getGoodsReceiptItems,
  updateGoodsReceiptItem,
} from '../receipts/receiptLines';
import type { GoodsReceipt } from '../receipts/receipts';
import type { GoodsReceiptItemRecord } from '../records';
import { countsOf, type ReceiveLine, receivableHere, withRows } from './lines';

/**
 * Thrown when a colleague has counted the same lines meanwhile. Whoever saves again, with the colleague's `rows` as the stored
 * ones, replaces those counts.
 */
export class CountedMeanwhile extends Error {
  constructor(
    lines: readonly ReceiveLine[],
    readonly rows: GoodsReceiptItemRecord[],
  ) {
    const counts = lines.map(
      ({ name, row }) => `“${name}”: received ${row?.received_qty}, accepted ${row?.accepted_qty}`,
    );
    super(
      `The receipt holds another count by now:\n\n${counts.join('\n')}\n\nContinue again to replace it with yours.`,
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
  const counted = receivableHere(lines).filter((line) => line.row || line.received);
  const writes = counted.map((line): Write[] =>
    line.row
      ? [updateGoodsReceiptItem(company_id, line.row.id, countsOf(line), line.row)]
      : createLine(receipt, warehouseId, line),
  );
  // Once a receipt is submitted, its lines say what is in stock. So they may only be changed while it is a draft.
  const isDraft = check('goods_receipts', { id, company_id }, { status: 'draft' });
  try {
    const key = await pressKey(`count ${id}`, counted.map(countsOf));
    const answers = await commit<(Partial<GoodsReceiptItemRecord> & { after?: GoodsReceiptItemRecord })[]>(
      key,
      [isDraft, ...writes.flat()],
    );
    return answers.flatMap((answer) => {
      const row = answer?.after ?? answer;
      return row && 'purchase_order_item_id' in row ? [row as GoodsReceiptItemRecord] : [];
    });
  } catch (error) {
    if (!(error instanceof ChangedMeanwhile)) throw error;
    if (error.write === isDraft) throw new AlreadySubmitted();
    const rows = await getGoodsReceiptItems(company_id, id);
    const now = withRows(lines, rows);
    // Counts that an earlier press of this phone has written, without an answer, are not a colleague's.
    const others = now.filter(
      (line, index) =>
        line.row && ![countsOf(line), lines[index]?.row].some((known) => hasCounts(line.row, known)),
    );
    if (others.length) throw new CountedMeanwhile(others, rows);
    return saveLines(receipt, warehouseId, now);
  }
}

const hasCounts = (row: Counts | null, known?: Counts | null) =>
  row?.received_qty === known?.received_qty && row?.accepted_qty === known?.accepted_qty;

export class AlreadySubmitted extends Error {
  constructor() {
    super('This receipt has already been submitted.');
  }
}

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
