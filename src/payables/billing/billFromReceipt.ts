import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { receiptAmounts, receiptLineTotal } from '../bills/amounts';
import { readApprovalThreshold } from '../bills/approvers';
import { compareTotals } from '../bills/matchRules';
import { readReceiptLines } from '../bills/receiptLines';
import { dateFault } from '../typedDate';
import { type BillDraft, billReceipt } from './billWrites';
import { readBillableReceipt } from './receiptToBill';
import { type CreatedBill, recordBill } from './recordBill';

interface FromReceipt {
  goods_receipt_id: string;
  supplier_invoice_number?: string;
  supplier_invoice_date?: string;
  notes?: string;
  due_date?: string;
}

/**
 * Makes a bill from an approved goods receipt. From the company's threshold on it waits for approval; below that its journal is
 * posted at once. Throws when the receipt has a bill already.
 */
export async function createVendorBillFromGRN(
  companyId: string,
  { goods_receipt_id, due_date, ...given }: FromReceipt,
  id = newId(),
): Promise<CreatedBill> {
  const fault = dateFault(given.supplier_invoice_date) ?? dateFault(due_date);
  if (fault) throw new Error(fault);
  const details = {
    supplier_invoice_number: given.supplier_invoice_number?.trim() || null,
    supplier_invoice_date: given.supplier_invoice_date || null,
    notes: given.notes || null,
  };
  return recordBill(
    companyId,
    { id, goods_receipt_id, ...details, due_date: due_date || undefined },
    async (): Promise<BillDraft> => {
      const [receipt, lines, threshold] = await Promise.all([
        readBillableReceipt(companyId, goods_receipt_id, details.supplier_invoice_number),
        readReceiptLines(companyId, goods_receipt_id),
        readApprovalThreshold(companyId),
      ]);
      if (!lines.some(({ accepted_qty }) => accepted_qty))
        throw new Error(`Nothing of ${receipt.grn_number} was accepted, so there is nothing to bill.`);
      const amounts = receiptAmounts(lines);
      const { total_amount } = amounts;
      if (!total_amount)
        throw new Error(
          `${receipt.grn_number} has no prices, so its bill would be ${formatCurrency(0)}. Please scan the supplier's invoice instead.`,
        );
      const order = receipt.purchase_order;
      const needsApproval = total_amount >= threshold;
      const payment_terms_days = order?.payment_terms_days ?? 30;
      const bill_date = tenantToday();
      // The terms run from the invoice's day. One that is still to come was mistyped.
      const { supplier_invoice_date: invoiced } = details;
      const since = invoiced && invoiced < bill_date ? invoiced : bill_date;
      return {
        row: {
          ...details,
          ...amounts,
          company_id: companyId,
          supplier_id: receipt.supplier_id,
          purchase_order_id: receipt.purchase_order_id,
          goods_receipt_id,
          bill_date,
          due_date: due_date || shiftIsoDate(since, payment_terms_days),
          payment_terms_days,
          status: needsApproval ? 'pending_approval' : 'unpaid',
          approval_status: needsApproval ? 'pending' : null,
          // The bill copies the receipt's lines, so it can only differ from the order.
          match_status: compareTotals(order && (order.total_amount ?? 0), total_amount, total_amount).status,
          source: 'grn',
        },
        lines: lines.map((line) => ({
          purchase_order_item_id: line.purchase_order_item_id,
          product_id: line.product_id,
          sku: line.sku,
          description: line.description || 'Item',
          quantity: line.accepted_qty ?? 0,
          unit: line.unit || 'pcs',
          unit_price: line.unit_price ?? 0,
          tax_percent: line.tax_percent ?? 0,
          line_total: receiptLineTotal(line),
        })),
        ...billReceipt(receipt, lines, id),
      };
    },
  );
}
