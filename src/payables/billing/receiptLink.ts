import { supabase } from '@/app/backend/client';
import type { VendorBillRecord } from '../records';

export interface ReceiptToBill {
  id: string;
  grn_number: string;
  status: string;
  supplier_id: string | null;
  purchase_order_id: string | null;
  vendor_bill_id: string | null;
  purchase_order: { payment_terms_days: number | null } | null;
  bills: Pick<VendorBillRecord, 'id' | 'bill_number' | 'status'>[];
}

/** The receipt, if this bill can be made of it or was. Else it throws why not, with the number of the bill that it has. */
export async function readBillableReceipt(
  company_id: string,
  id: string,
  billId: string,
): Promise<ReceiptToBill> {
  const { data: receipt } = await supabase
    .from('goods_receipts')
    .select(`*, purchase_order:purchase_orders!goods_receipts_purchase_order_id_fkey(payment_terms_days),
      bills:vendor_bills!vendor_bills_goods_receipt_id_fkey(id, bill_number, status)`)
    .match({ id, company_id })
    .maybeSingle<ReceiptToBill>()
    .throwOnError();
  if (!receipt) throw new Error('Goods Receipt not found');
  const bill = receipt.bills.find((one) => one.status !== 'cancelled' && one.id !== billId);
  if (bill) throw new Error(`${receipt.grn_number} is already billed as ${bill.bill_number}.`);
  if (receipt.vendor_bill_id && receipt.vendor_bill_id !== billId)
    throw new Error(`${receipt.grn_number} is already billed.`);
  if (receipt.status !== 'approved')
    throw new Error(`${receipt.grn_number} is not approved, so it can't be billed.`);
  return receipt;
}

/** Takes the receipt for this bill, unless it has been taken or turned down since it was read. Answers whether it did. */
export async function takeReceipt({ id, company_id, goods_receipt_id }: VendorBillRecord) {
  const { data } = await supabase
    .from('goods_receipts')
    .update({ vendor_bill_id: id })
    .match({ id: goods_receipt_id, company_id, status: 'approved' })
    .or(`vendor_bill_id.is.null,vendor_bill_id.eq.${id}`)
    .select('id')
    .throwOnError();
  return data.length > 0;
}

export async function linkReceipt(bill: VendorBillRecord) {
  if (!(await takeReceipt(bill)))
    throw new Error('This receipt has just been billed or changed by somebody else.');
}
