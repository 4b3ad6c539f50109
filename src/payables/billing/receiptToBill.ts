import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { literalPattern } from '@/app/backend/searchText';
import type { VendorBillRecord } from '../records';

interface ReceiptToBill {
  id: string;
  company_id: string;
  grn_number: string;
  status: string;
  supplier_id: string | null;
  purchase_order_id: string | null;
  vendor_bill_id: string | null;
  purchase_order: { payment_terms_days: number | null; total_amount: number | null } | null;
  bills: Pick<VendorBillRecord, 'bill_number' | 'status'>[];
}

/**
 * Reads a receipt in order to bill it. Throws when it can't be billed: not approved, or billed already, with that bill's
 * number. Also throws when the invoice whose number was typed has been scanned and billed.
 */
export async function readBillableReceipt(
  company_id: string,
  id: string,
  invoiceNumber?: string | null,
): Promise<ReceiptToBill> {
  const { data: receipt } = await supabase
    .from('goods_receipts')
    .select(`*, purchase_order:purchase_orders!goods_receipts_purchase_order_id_fkey(payment_terms_days, total_amount),
      bills:vendor_bills!vendor_bills_goods_receipt_id_fkey(bill_number, status)`)
    .match({ id, company_id })
    .maybeSingle<ReceiptToBill>()
    .throwOnError();
  if (!receipt) throw new Error('Goods Receipt not found');
  const bill = receipt.bills.find(({ status }) => status !== 'cancelled');
  if (bill) throw new Error(`${receipt.grn_number} is already billed as ${bill.bill_number}.`);
  if (receipt.vendor_bill_id) throw new Error(`${receipt.grn_number} is already billed.`);
  if (receipt.status !== 'approved')
    throw new Error(`${receipt.grn_number} is not approved, so it can't be billed.`);
  const scanned = invoiceNumber && (await billOfScan(receipt, invoiceNumber));
  if (scanned) throw new Error(`Invoice ${invoiceNumber} is already billed as ${scanned}.`);
  return receipt;
}

/**
 * The number of the bill that the supplier's scanned invoice has become. Bills made from receipts don't count: one invoice for two
 * deliveries is typed for both.
 */
async function billOfScan({ company_id, supplier_id }: ReceiptToBill, invoiceNumber: string) {
  if (!supplier_id) return undefined;
  const bills = await dataOf<Pick<VendorBillRecord, 'bill_number' | 'supplier_invoice_number'>[]>(
    supabase
      .from('vendor_bills')
      .select('bill_number, supplier_invoice_number')
      .match({ company_id, supplier_id, source: 'document_ai' })
      .neq('status', 'cancelled')
      .ilike('supplier_invoice_number', `%${literalPattern(invoiceNumber)}%`),
  );
  const wanted = invoiceNumber.toLowerCase();
  return bills.find((bill) => bill.supplier_invoice_number?.trim().toLowerCase() === wanted)?.bill_number;
}
