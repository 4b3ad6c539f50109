import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { causeOf } from '@/app/backend/failures';
import {
  createGoodsReceiptItem,
  getGoodsReceiptItems,
  recountGoodsReceiptItem,
} from '../receipts/receiptLines';
import type { GoodsReceipt } from '../receipts/receipts';
import type { GoodsReceiptItemRecord } from '../records';
import { readDraft } from './flowData';
import { countable, countsOf, type ReceiveLine } from './lines';

/**
 * Writes the counts into the draft, one line after another, and tells what is stored of each as soon as it is known. Throws at a
 * line that somebody else has counted meanwhile; saved again, this phone's count takes its place.
 */
export async function saveLines(
  receipt: GoodsReceipt,
  warehouseId: string,
  lines: readonly ReceiveLine[],
  onSaved: (line: ReceiveLine, row: GoodsReceiptItemRecord) => void,
) {
  // The lines of a receipt that another phone has submitted say what is in stock.
  await readDraft(receipt.company_id, receipt.id);
  for (const line of countable(lines)) {
    if (!line.row && !line.received) continue;
    const counts = countsOf(line);
    const row = line.row
      ? await recountGoodsReceiptItem(line.row, counts)
      : await createLine(receipt, warehouseId, line);
    onSaved(line, row);
    if (row.received_qty !== counts.received_qty || row.accepted_qty !== counts.accepted_qty)
      throw new Error(
        `“${line.name}” has been counted by somebody else meanwhile: received ${row.received_qty}, accepted ${row.accepted_qty}. Continue again to keep your own count.`,
      );
  }
}

async function createLine({ id, company_id }: GoodsReceipt, warehouse_id: string, line: ReceiveLine) {
  const { product_id, custom_product_id, sales_order_item_id, unit_price } = line.poItem;
  try {
    return await createGoodsReceiptItem(company_id, {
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
  } catch (error) {
    const rows = causeOf(error, AlreadyRecorded) ? await getGoodsReceiptItems(company_id, id) : [];
    const theirs = rows.find((row) => row.purchase_order_item_id === line.poItem.id);
    if (!theirs) throw error;
    return theirs;
  }
}
