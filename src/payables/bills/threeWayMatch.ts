/*
 * Computes the 3-way match of a bill from freshly read rows. Order and receipt are read side by
 * side, each only if the bill names one, and their totals go to `compareTotals` with the bill's.
 */
import { readAll } from '@/app/backend/readAll';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { linesOfReceipt } from '@/purchasing/receipts/receiptLines';
import type { VendorBillRecord } from '../records';
import { type PricedLine, receiptAmounts } from './amounts';
import { compareTotals, type ThreeWayMatchResult } from './matchRules';

export interface ReceiptLine extends PricedLine {
  id: string;
  purchase_order_item_id: string | null;
  product_id: string | null;
  description: string | null;
  sku: string | null;
  unit: string | null;
}

export const readReceiptLines = (company_id: string, goods_receipt_id: string) =>
  readAll<ReceiptLine>(() => linesOfReceipt(company_id, goods_receipt_id).order('created_at'));

/** Compares a bill with its order and receipt as they are now. Throws when one can't be read: it is not worth 0 for that. */
export async function calculate3WayMatch(bill: VendorBillRecord): Promise<ThreeWayMatchResult> {
  const { company_id, purchase_order_id, goods_receipt_id } = bill;
  const [order, lines] = await Promise.all([
    purchase_order_id
      ? readRow<{ total_amount: number | null }>('purchase_orders', { id: purchase_order_id, company_id })
      : null,
    goods_receipt_id ? readReceiptLines(company_id, goods_receipt_id) : null,
  ]);
  // Null means the bill names no order or receipt, and `compareTotals` lets null agree with
  // anything. An order without a total counts as 0 instead. No order, a receipt of 400 and a bill
  // of 500 give "partial".
  return compareTotals(
    order && (order.total_amount ?? 0),
    lines && receiptAmounts(lines).total_amount,
    bill.total_amount,
  );
}
