import { beforeWriting } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { receiptAmounts, receiptLineTotal } from '../bills/amounts';
import { checkApprovalRequired } from '../bills/approvers';
import { readReceiptLines } from '../bills/threeWayMatch';
import { dateFault } from '../typedDate';
import { linkReceipt, readBillableReceipt } from './receiptLink';
import { type CreatedBill, settleEarlierBills, writeBill } from './writeBill';

interface FromReceipt {
  goods_receipt_id: string;
  supplier_invoice_number?: string;
  supplier_invoice_date?: string;
  notes?: string;
  due_date?: string;
}

/** Bills an approved goods receipt, once. From the company's threshold on the bill waits for approval; below it, it is posted. */
export async function createVendorBillFromGRN(
  companyId: string,
  given: FromReceipt,
  id = newId(),
): Promise<CreatedBill> {
  const fault = dateFault(given.supplier_invoice_date) ?? dateFault(given.due_date);
  if (fault) throw new Error(fault);
  const readReceipt = () => readBillableReceipt(companyId, given.goods_receipt_id, id);
  async function prepare() {
    await settleEarlierBills(id);
    const [receipt, lines] = await Promise.all([
      readReceipt(),
      readReceiptLines(companyId, given.goods_receipt_id),
    ]);
    if (!lines.some(({ accepted_qty }) => accepted_qty))
      throw new Error(`Nothing of ${receipt.grn_number} was accepted, so there is nothing to bill.`);
    const amounts = receiptAmounts(lines);
    return {
      receipt,
      lines,
      amounts,
      needsApproval: await checkApprovalRequired(companyId, amounts.total_amount),
    };
  }
  const { receipt, lines, amounts, needsApproval } = await prepare().catch(beforeWriting);
  const payment_terms_days = receipt.purchase_order?.payment_terms_days || 30;
  const bill_date = tenantToday();

  return writeBill({
    id,
    row: {
      ...amounts,
      company_id: companyId,
      supplier_id: receipt.supplier_id,
      supplier_invoice_number: given.supplier_invoice_number || null,
      supplier_invoice_date: given.supplier_invoice_date || null,
      purchase_order_id: receipt.purchase_order_id,
      goods_receipt_id: receipt.id,
      bill_date,
      due_date: given.due_date || shiftIsoDate(bill_date, payment_terms_days),
      payment_terms_days,
      status: needsApproval ? 'pending_approval' : 'unpaid',
      approval_status: needsApproval ? 'pending' : null,
      source: 'grn',
      notes: given.notes || null,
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
    recheck: readReceipt,
    claim: linkReceipt,
  });
}
