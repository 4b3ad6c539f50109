import { createGoodsReceiptItem, updateGoodsReceiptItem } from '../receipts/receiptLines';
import type { GoodsReceipt } from '../receipts/receipts';
import { readDraft } from './flowData';
import { countable, countsOf, type ReceiveLine } from './lines';

/** Writes the counts into the draft, one line after another, and tells each row's id as soon as it is known. */
export async function saveLines(
  { id, company_id }: GoodsReceipt,
  warehouseId: string,
  lines: readonly ReceiveLine[],
  onSaved: (line: ReceiveLine, rowId: string) => void,
) {
  // The lines of a receipt that another phone has submitted say what is in stock.
  await readDraft(company_id, id);
  for (const line of countable(lines)) {
    if (line.rowId) await updateGoodsReceiptItem(company_id, line.rowId, countsOf(line));
    else if (line.received > 0) {
      const { product_id, custom_product_id, sales_order_item_id, unit_price } = line.poItem;
      const row = await createGoodsReceiptItem(company_id, {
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
        warehouse_id: warehouseId,
      });
      onSaved(line, row.id);
    }
  }
}
