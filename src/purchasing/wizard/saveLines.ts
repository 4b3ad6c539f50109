import { commit, pressKey } from '@/app/backend/commit/commit';
import { ChangedMeanwhile } from '@/app/backend/commit/ends';
import { check, type Write } from '@/app/backend/commit/writes';
import { createGoodsReceiptItem, updateGoodsReceiptItem } from '../receipts/receiptLines';
import type { GoodsReceipt } from '../receipts/receipts';
import type { GoodsReceiptItemRecord } from '../records';
import { countable, countsOf, type ReceiveLine } from './lines';

/** The draft holds another count, such as a colleague's. Saved again with its `row` as the known one, the new count takes its place. */
export class CountedMeanwhile extends Error {
  constructor(
    readonly line: ReceiveLine,
    readonly row: GoodsReceiptItemRecord,
  ) {
    super(
      `The receipt holds another count of “${line.name}” by now: received ${row.received_qty}, accepted ${row.accepted_qty}. Continue again to replace it with yours.`,
    );
  }
}

/** Writes the counts into the draft, and answers what is stored of each line. */
export async function saveLines(
  receipt: GoodsReceipt,
  warehouseId: string,
  lines: readonly ReceiveLine[],
): Promise<GoodsReceiptItemRecord[]> {
  const { id, company_id } = receipt;
  const counted = countable(lines).filter((line) => line.row || line.received);
  const writes = counted.map((line): Write[] =>
    line.row
      ? [updateGoodsReceiptItem(company_id, line.row.id, countsOf(line), line.row)]
      : createLine(receipt, warehouseId, line),
  );
  // The lines of a receipt that another phone has submitted say what is in stock.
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
    const line = counted.find((_, index) => writes[index]?.includes(error.write as Write));
    throw line && error.row ? new CountedMeanwhile(line, error.row as GoodsReceiptItemRecord) : error;
  }
}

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
