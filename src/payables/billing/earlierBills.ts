import { supabase } from '@/app/backend/client';
import { ownCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { shiftIsoDate, startOfDay, tenantToday } from '@/app/company/tenantClock';
import { formatCurrency, roundToCoin } from '@/ui/amounts/money';
import { formatShortDate } from '@/ui/time/dates';
import { extractedAmounts } from '../bills/amounts';
import type { BillableReceipt } from '../bills/billReads';
import type { DocumentUploadRecord, ExtractedDocumentData, VendorBillRecord } from '../records';
import { matchSupplier } from './matchSupplier';
import { readExcess } from './readExcess';

/** How much of what something is worth an invoice for it comes to at least: it can have a discount on it. */
const LEAST_SHARE = 0.9;

/** Why an earlier bill may have been for this receipt too, in words for whoever bills it. Undefined where nothing speaks for it. */
export async function doubtAboutReceipt(receipt: BillableReceipt): Promise<string | undefined> {
  const { id, grn_number, purchase_order, supplier, receipt_date, total_amount } = receipt;
  const [excess, bills] = await Promise.all([
    readExcess(receipt),
    supplier ? readBillsSince(shiftIsoDate(receipt_date ?? tenantToday(), -6), supplier.id) : [],
  ]);
  if (excess)
    return `The bills for ${purchase_order?.po_number} exceed the deliveries that they name by ${formatCurrency(excess)}. An earlier invoice may have been for ${grn_number} too.`;
  // An earlier press without an answer has billed it already. And nobody knows what a receipt without prices is worth.
  if (!total_amount || bills.some((bill) => bill.goods_receipt_id === id)) return undefined;
  return inWords(
    bills.filter(
      (bill) =>
        !bill.purchase_order_id && !bill.goods_receipt_id && bill.total_amount > total_amount * LEAST_SHARE,
    ),
  );
}

/** The same for a scanned invoice: a colleague may have billed its delivery before. */
export async function doubtAboutInvoice(
  { id, company_id }: DocumentUploadRecord,
  data: ExtractedDocumentData,
): Promise<string | undefined> {
  const total = extractedAmounts(data)?.total_amount ?? 0;
  const supplierId = await matchSupplier(company_id, data.vendor_name ?? '');
  if (!supplierId) return undefined;
  const bills = await readBillsSince(shiftIsoDate(tenantToday(), -31), supplierId);
  // An earlier press whose answer got lost may have posted the invoice itself.
  if (bills.some((bill) => bill.document_id === id)) return undefined;
  return inWords(
    bills.filter(
      (bill) =>
        bill.total_amount * LEAST_SHARE < total &&
        mayBeSame(bill.supplier_invoice_number, data.document_number || data.invoice_number) &&
        // On an invoice for just the same amount, the order may be misread, or be the supplier's own number for it.
        (roundToCoin(bill.total_amount) === total ||
          mayBeSame(bill.purchase_order?.po_number, data.po_number)),
    ),
  );
}

/** Names all of them: with the newest alone, whoever sees that it is for other goods would go on. */
function inWords(bills: VendorBillRecord[]): string | undefined {
  const named = bills.map(
    ({ bill_number, bill_date, total_amount, currency }) =>
      `${bill_number} of ${formatShortDate(bill_date)} (${formatCurrency(total_amount, currency)})`,
  );
  return named.length ? `${named.join(', ')} may be for the same goods.` : undefined;
}

type TypedNumber = string | number | null | undefined;

/** Whether two numbers of an invoice or order can be the same one: "1043" is typed for "INV-2026-1043". An empty one can be any. */
function mayBeSame(one: TypedNumber, other: TypedNumber) {
  const [digits, others] = [one, other].map((number) => `${number ?? ''}`.replace(/\D/g, '')) as [
    string,
    string,
  ];
  return digits.includes(others) || others.includes(digits);
}

/** The newest first. */
const readBillsSince = (day: string, supplier_id: string) =>
  dataOf<(VendorBillRecord & { purchase_order: { po_number: string } | null })[]>(
    supabase
      .from('vendor_bills')
      .select('*, purchase_order:purchase_orders!vendor_bills_purchase_order_id_fkey(po_number)')
      .match({ ...ownCompany(), supplier_id })
      .neq('status', 'cancelled')
      .gte('created_at', startOfDay(day))
      .order('created_at', { ascending: false }),
    'readBillsSince',
  );
