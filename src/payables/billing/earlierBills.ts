import { supabase } from '@/app/backend/client';
import { ownCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { shiftIsoDate, startOfDay, tenantToday } from '@/app/company/tenantClock';
import { formatCurrency, roundToCoin } from '@/ui/amounts/money';
import { extractedAmounts } from '../bills/amounts';
import type { BillableReceipt } from '../bills/billReads';
import type { DocumentUploadRecord, ExtractedDocumentData, VendorBillRecord } from '../records';
import { matchSupplier } from './matchSupplier';
import { readExcess } from './readExcess';

/** Why an earlier bill may have been for this receipt too, in words for whoever bills it. Undefined where nothing speaks for it. */
export async function doubtAboutReceipt(receipt: BillableReceipt): Promise<string | undefined> {
  const { id, grn_number, purchase_order, supplier, receipt_date, total_amount } = receipt;
  const [excess, bills] = await Promise.all([
    readExcess(receipt),
    supplier ? readBillsSince(shiftIsoDate(receipt_date, -6), supplier.id) : [],
  ]);
  if (excess)
    return `The bills for ${purchase_order?.po_number} exceed the deliveries that they name by ${formatCurrency(excess)}. An earlier invoice may have been for ${grn_number} too.`;
  // An earlier press without an answer has billed it already.
  if (bills.some((bill) => bill.goods_receipt_id === id)) return undefined;
  const same = bills.find(
    (bill) =>
      !bill.purchase_order_id && !bill.goods_receipt_id && roundToCoin(bill.total_amount) === total_amount,
  );
  return (
    same &&
    `${same.bill_number} comes to the same amount and names no delivery. It may have been for ${grn_number}.`
  );
}

/** The same for a scanned invoice: a colleague may have billed its delivery before, and typed no invoice number. */
export async function doubtAboutInvoice(
  { id, company_id }: DocumentUploadRecord,
  data: ExtractedDocumentData,
): Promise<string | undefined> {
  const total = extractedAmounts(data)?.total_amount;
  const supplierId = await matchSupplier(company_id, data.vendor_name ?? '');
  if (!supplierId) return undefined;
  const bills = await readBillsSince(shiftIsoDate(tenantToday(), -31), supplierId);
  // An earlier press whose answer got lost may have posted the invoice itself.
  if (bills.some((bill) => bill.document_id === id)) return undefined;
  const same = bills.find(
    (bill) => !bill.supplier_invoice_number?.trim() && roundToCoin(bill.total_amount) === total,
  );
  return (
    same && `${same.bill_number} comes to the same amount and has no invoice number. It may be for this one.`
  );
}

const readBillsSince = (day: string, supplier_id: string) =>
  dataOf<VendorBillRecord[]>(
    supabase
      .from('vendor_bills')
      .select()
      .match({ ...ownCompany(), supplier_id })
      .neq('status', 'cancelled')
      .gte('created_at', startOfDay(day)),
    'readBillsSince',
  );
