import { supabase } from '@/app/backend/client';
import { inGroups } from '@/app/backend/inGroups';
import { ownCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { companyDay, shiftIsoDate, startOfDay, tenantToday } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import { extractedAmounts, receiptAmounts } from '../bills/amounts';
import { type BillableReceipt, getGRNsForBilling, RECEIVED, type Received } from '../bills/billReads';
import type { DocumentUploadRecord, ExtractedDocumentData, VendorBillRecord } from '../records';
import { matchSupplier } from './matchSupplier';

/** How much of what something is worth an invoice for it comes to at least: it can have a discount on it. */
export const LEAST_SHARE = 0.9;
/** The same for a deposit: a fifth is common, and can be rounded. */
const LEAST_DEPOSIT = 0.19;

type EarlierBill = VendorBillRecord & {
  purchase_order: { po_number: string } | null;
  goods_receipt: Received | null;
};

/**
 * The earlier bills that may be for this receipt too, the newest first. One invoice can be for several deliveries, also of several orders:
 * such a bill leaves more than half of the receipt's worth to it, after the receipts that were billed with it. Less is freight or a changed
 * price, and more can be missing, since a discount on the whole invoice comes off what is left. A bill without any receipt may be for a
 * deposit on the goods, or for the rest after one.
 */
export async function earlierBillsForReceipt(receipt: BillableReceipt): Promise<VendorBillRecord[]> {
  const { id, purchase_order, supplier, receipt_date, total_amount: worth } = receipt;
  // Nobody knows what a receipt without prices is worth.
  if (!supplier || !worth) return [];
  const daysBefore = (days: number) => shiftIsoDate(receipt_date ?? tenantToday(), -days);
  const bills = await readBillsSince(daysBefore(60), supplier.id, purchase_order?.id);
  const receiptsOf = await readBilledReceipts(bills);
  // An earlier press whose answer got lost has billed it already.
  if (bills.some((bill) => receiptsOf(bill).some((billed) => billed.id === id))) return [];
  const worthOf = ({ lines }: Received) => receiptAmounts(lines).total_amount;
  return bills.filter((bill) => {
    const billed = receiptsOf(bill);
    const isSameOrder = !!purchase_order && bill.purchase_order_id === purchase_order.id;
    // A deposit is invoiced weeks ahead. Of the bills that are typed by hand, most are for something else.
    const since = daysBefore(bill.document_id && !billed.length ? 60 : 6);
    if (!isSameOrder && companyDay(bill.created_at) < since) return false;
    if (!billed.length)
      return (isSameOrder || !bill.purchase_order_id) && bill.total_amount > worth * LEAST_DEPOSIT;
    if (!billed.every(worthOf)) return false;
    return bill.total_amount > worth * LEAST_SHARE && bill.total_amount - sumBy(billed, worthOf) > worth / 2;
  });
}

/** The same for a scanned invoice: a colleague may have billed its delivery before. */
export async function earlierBillsForInvoice(
  { id, company_id }: DocumentUploadRecord,
  data: ExtractedDocumentData,
): Promise<VendorBillRecord[]> {
  const total = extractedAmounts(data)?.total_amount;
  const supplierId = await matchSupplier(company_id, data.vendor_name ?? '');
  if (!total || !supplierId) return [];
  const [bills, receipts] = await Promise.all([
    readBillsSince(shiftIsoDate(tenantToday(), -31), supplierId),
    getGRNsForBilling(company_id),
  ]);
  // An earlier press whose answer got lost may have posted the invoice itself.
  if (bills.some((bill) => bill.document_id === id)) return [];
  const isAbout = ({ total_amount }: { total_amount: number }) =>
    total_amount >= total * LEAST_SHARE && total >= total_amount * LEAST_SHARE;
  // Then the invoice is probably for that delivery, and only what looks the same speaks against it.
  const isAwaited = receipts.some((receipt) => receipt.supplier?.id === supplierId && isAbout(receipt));
  return bills.filter(
    (bill) =>
      mayBeSame(bill.supplier_invoice_number, data.document_number || data.invoice_number) &&
      (isAwaited
        ? // On an invoice for the same amount, but for rounding, the order may be misread, or be the supplier's own number for it.
          Math.abs(bill.total_amount - total) < 1 ||
          (isAbout(bill) && mayBeSame(bill.purchase_order?.po_number, data.po_number))
        : // One that was made from a receipt is for all of the goods, and the invoice may be for a deposit on them.
          bill.total_amount * (bill.source === 'grn' ? LEAST_DEPOSIT : LEAST_SHARE) < total),
  );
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

/** The supplier's bills, and all for this order however old they are. The newest first. */
const readBillsSince = (day: string, supplier_id: string, orderId?: string) => {
  const since = `created_at.gte.${startOfDay(day)}`;
  return dataOf<EarlierBill[]>(
    supabase
      .from('vendor_bills')
      .select(
        `*, purchase_order:purchase_orders!vendor_bills_purchase_order_id_fkey(po_number),
         goods_receipt:goods_receipts!vendor_bills_goods_receipt_id_fkey(${RECEIVED})`,
      )
      .match({ ...ownCompany(), supplier_id })
      .neq('status', 'cancelled')
      .or(orderId ? `${since},purchase_order_id.eq.${orderId}` : since)
      .order('created_at', { ascending: false }),
    'readBillsSince',
  );
};

/** Answers what tells the receipts that a bill was made for: all that name it, and the one that it names. */
async function readBilledReceipts(bills: EarlierBill[]) {
  const read = (ids: string[]) =>
    dataOf<(Received & { vendor_bill_id: string })[]>(
      supabase.from('goods_receipts').select(`vendor_bill_id, ${RECEIVED}`).in('vendor_bill_id', ids),
      'readBilledReceipts',
    );
  const billed = (await Promise.all(inGroups(bills.map(({ id }) => id)).map(read))).flat();
  return ({ id, goods_receipt }: EarlierBill): Received[] => {
    const naming = billed.filter((receipt) => receipt.vendor_bill_id === id);
    const isNamed = goods_receipt && !naming.some((receipt) => receipt.id === goods_receipt.id);
    return isNamed ? [...naming, goods_receipt] : naming;
  };
}
