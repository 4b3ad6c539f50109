/*
 * Reads bills, their items and the receipts behind them, and reshapes the joined rows for display.
 * The select strings embed supplier, order and receipt as nested objects, which `flatten` turns
 * into plain name and number fields; the list returns just those, while the detail keeps the
 * nested objects as well. The detail also adds the 3-way match, computed on each read from the
 * totals of order, receipts and bill. Totals of receipts come from `receiptAmounts`, both here and
 * for receipts that still await a bill.
 */
import { supabase } from '@/app/backend/client';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import { READY } from '../documents/postedAs';
import type { DocumentUploadRecord, VendorBillItemRecord, VendorBillRecord } from '../records';
import { type PricedLine, receiptAmounts } from './amounts';
import { compareTotals, type ThreeWayMatchResult } from './matchRules';

/** The first part of the query keys under which bills are cached. `readAgain([BILLS])` reads them all again. */
export const BILLS = 'vendor bills';

/**
 * The rows that `BILL` embeds, under the aliases it gives them. `flatten` reads them with `?.`, as
 * a bill can lack each of them.
 */
interface Links {
  supplier?: { id: string; name: string; email: string | null; phone: string | null };
  purchase_order?: { id: string; po_number: string; total_amount: number | null };
  goods_receipt?: { id: string; grn_number: string };
}

export interface VendorBillListEntry extends VendorBillRecord {
  supplier_name?: string;
  supplier_email?: string | null;
  supplier_phone?: string | null;
  po_number?: string;
  grn_number?: string;
}

/**
 * A row as `RECEIVED` selects it; the two must change together.
 */
export interface Received {
  id: string;
  grn_number: string;
  lines: PricedLine[];
}

/**
 * An item as `ITEM` selects it. Both joins are null for an item that was entered without a product
 * or an order line.
 */
interface JoinedItem extends VendorBillItemRecord {
  product: { id: string; name: string; sku: string | null } | null;
  po_item: { id: string; quantity: number; unit_price: number; received_quantity: number | null } | null;
}

export interface VendorBillDetail extends VendorBillListEntry, Links {
  items: (JoinedItem & {
    product_name?: string;
    po_quantity?: number;
    grn_quantity?: number | null;
    variance: number;
  })[];
  match_details?: ThreeWayMatchResult;
}

/**
 * The constraint names after `!` tell which foreign key to follow. Bills and receipts point at
 * each other, by `goods_receipt_id` and `vendor_bill_id`, so without the name the backend would
 * refuse the join as ambiguous.
 */
const BILL = `*, supplier:suppliers!vendor_bills_supplier_id_fkey(id, name, email, phone),
  purchase_order:purchase_orders!vendor_bills_purchase_order_id_fkey(id, po_number, total_amount),
  goods_receipt:goods_receipts!vendor_bills_goods_receipt_id_fkey(id, grn_number)`;

const ITEM = `*, product:products!vendor_bill_items_product_id_fkey(id, name, sku),
  po_item:purchase_order_items!vendor_bill_items_purchase_order_item_id_fkey(id, quantity, unit_price, received_quantity)`;

/** A receipt's columns that tell which it is and what it is worth. */
export const RECEIVED =
  'id, grn_number, lines:goods_receipt_items(accepted_qty, unit_price, tax_percent, line_total)';

/**
 * Takes the nested objects out of the row, so that a list entry holds none of them.
 */
const flatten = ({
  supplier,
  purchase_order,
  goods_receipt,
  ...bill
}: VendorBillRecord & Links): VendorBillListEntry => ({
  ...bill,
  supplier_name: supplier?.name,
  supplier_email: supplier?.email,
  supplier_phone: supplier?.phone,
  po_number: purchase_order?.po_number,
  grn_number: goods_receipt?.grn_number,
});

export async function getVendorBills(companyId: string): Promise<VendorBillListEntry[]> {
  const bills = await readAll<VendorBillRecord & Links>(() =>
    supabase
      .from('vendor_bills')
      .select(BILL)
      .eq('company_id', companyId)
      .order('created_at', { ascending: false }),
  );
  return bills.map(flatten);
}

export async function getVendorBillById(billId: string): Promise<VendorBillDetail> {
  // The three reads don't depend on each other and run side by side; one that rejects fails the
  // whole detail. `named` embeds the same receipt as `goods_receipt` a second time, now with its
  // priced lines.
  const [{ data }, items, billed] = await Promise.all([
    supabase
      .from('vendor_bills')
      .select(`${BILL}, named:goods_receipts!vendor_bills_goods_receipt_id_fkey(${RECEIVED})`)
      .match(ownRow(billId))
      .single()
      .throwOnError(),
    // Unsorted, they come as they were entered.
    dataOf<JoinedItem[]>(supabase.from('vendor_bill_items').select(ITEM).eq('vendor_bill_id', billId)),
    readAll<Received>(() =>
      supabase.from('goods_receipts').select(RECEIVED).eq('vendor_bill_id', billId).order('grn_number'),
    ),
  ]);
  // `named` serves the match alone and is split off so that it doesn't end up in the returned
  // bill.
  const { named, ...bill } = data as unknown as VendorBillRecord & Links & { named: Received | null };
  // A bill can be for several receipts and names only one of them. Once it is cancelled, that name is all it has.
  const lines = billed.length ? billed.flatMap((receipt) => receipt.lines) : named?.lines;
  // The fields after `flatten` override its own: `grn_number` lists all billed receipts, as in
  // "GRN-1, GRN-2", and falls back to the named one when the joined text is empty. An item's
  // variance is what was billed beyond what was received: 12 billed and 10 received give 2.
  // Without an order line its own quantity stands in, which gives 0.
  return {
    ...flatten(bill),
    supplier: bill.supplier ?? undefined,
    purchase_order: bill.purchase_order ?? undefined,
    goods_receipt: bill.goods_receipt ?? undefined,
    grn_number: billed.map(({ grn_number }) => grn_number).join(', ') || bill.goods_receipt?.grn_number,
    items: items.map((item) => ({
      ...item,
      product_name: item.product?.name,
      po_quantity: item.po_item?.quantity,
      grn_quantity: item.po_item?.received_quantity,
      variance: item.quantity - (item.po_item?.received_quantity || item.quantity),
    })),
    match_details: calculate3WayMatch(bill, lines),
  };
}

/** The 3-way match: compares the bill's total with those of its order and receipts. Undefined where it lacks one of them. */
function calculate3WayMatch(
  { purchase_order, total_amount }: VendorBillRecord & Links,
  received: PricedLine[] | undefined,
): ThreeWayMatchResult | undefined {
  // A list without lines still passes here; `received` is undefined when no receipt points at the
  // bill and it names none.
  if (!purchase_order || !received) return undefined;
  return compareTotals(purchase_order.total_amount ?? 0, receiptAmounts(received).total_amount, total_amount);
}

/**
 * Throws unless exactly one row is found, so callers get a bill or an error and never null. The
 * status changes and payments built on it pass the values read here as `was`.
 */
export async function readBill(id: string): Promise<VendorBillRecord> {
  const { data } = await supabase.from('vendor_bills').select().match(ownRow(id)).single().throwOnError();
  return data;
}

export interface BillableReceipt {
  id: string;
  grn_number: string;
  receipt_date: string | null;
  status: string;
  supplier: { id: string; name: string } | null;
  purchase_order: { id: string; po_number: string } | null;
  /** What its bill will come to. The order's total may cover several receipts. */
  total_amount: number;
}

/** The approved goods receipts that have no bill yet and of which something was accepted. */
export async function getGRNsForBilling(companyId: string): Promise<BillableReceipt[]> {
  // `!inner` lets the filter on `accepted` drop the receipt itself when no line passes; a plain
  // join would keep it with an empty list. Lines of which nothing was accepted are left out of the
  // total too.
  const receipts = await readAll<Omit<BillableReceipt, 'total_amount'> & { accepted: PricedLine[] }>(() =>
    supabase
      .from('goods_receipts')
      .select(`id, grn_number, receipt_date, status, supplier:suppliers!goods_receipts_supplier_id_fkey(id, name),
        purchase_order:purchase_orders!goods_receipts_purchase_order_id_fkey(id, po_number),
        accepted:goods_receipt_items!inner(accepted_qty, unit_price, tax_percent, line_total)`)
      .match({ company_id: companyId, status: 'approved' })
      .is('vendor_bill_id', null)
      .gt('accepted.accepted_qty', 0)
      .order('receipt_date', { ascending: false }),
  );
  // The lines are replaced by their total with tax: 10 accepted at 20 with 5 percent tax come to
  // 210.
  return receipts.map(({ accepted, ...receipt }) => ({
    ...receipt,
    total_amount: receiptAmounts(accepted).total_amount,
  }));
}

/** No screen uses it yet. */
export const getDocumentsForBilling = (companyId: string) =>
  readAll<DocumentUploadRecord>(() =>
    supabase
      .from('document_uploads')
      .select()
      .match({ company_id: companyId, document_type: 'purchase_invoice' })
      .in('status', READY)
      .is('posted_record_id', null)
      .order('created_at', { ascending: false }),
  );
