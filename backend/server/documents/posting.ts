import { toWire } from '@/app/backend/commit/wire';
import { update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { type BillDraft, billReceipt, billWrites } from '@/payables/billing/billWrites';
import { findSupplierForBill } from '@/payables/billing/findSupplierByName';
import { readInvoice } from '@/payables/billing/readInvoice';
import { type PricedLine, receiptAmounts } from '@/payables/bills/amounts';
import { APPROVER_ROLES, DEFAULT_THRESHOLD } from '@/payables/bills/approvalNotices';
import { compareTotals } from '@/payables/bills/matchRules';
import { numberAfter, numberPrefix } from '@/payables/bills/numberAfter';
import { postedAs } from '@/payables/documents/postedAs';
import type { DocumentUploadRecord, ExtractedDocumentData } from '@/payables/records';
import type { Database } from '../postgres/database';

/** Why a document can't be posted, in words for its reviewer. */
export class NotPosted extends Error {}

const TRIES = 5;
const OTHER_RECORDS = [
  'goods_received_note',
  'grn',
  'delivery_note',
  'purchase_order',
  'expense_receipt',
  'expense',
  'credit_note',
];

/** Makes a reviewed invoice a bill by the app's own rules, whole or not at all. Answers the order and receipts that it belongs to. */
export async function postDocument(db: Database, documentId: string) {
  for (let tries = 0; tries < TRIES; tries++) {
    const { writes, links } = await workOut(db, documentId);
    const [answer] = await db.query<{ outcome: { answers?: object; refused?: { message: string } } }>(
      'select commit_writes($1, $2) as outcome',
      [newId(), JSON.stringify(toWire(writes).sent)],
    );
    if (answer?.outcome.answers) return links;
    if (answer?.outcome.refused) throw new NotPosted(answer.outcome.refused.message);
  }
  throw new NotPosted('A colleague was billing at the same moment. Please try again.');
}

async function workOut(db: Database, documentId: string) {
  const [paper] = await db.query<DocumentUploadRecord & Company>(
    `select paper.*, company.currency, internal.company_day(company.id, now()) as today,
       (select vendor_bill_approval_threshold from company_settings where company_id = company.id) as threshold,
       array(select id from users where company_id = company.id and status <> 'inactive' and not is_deleted
         and id in (select user_id from user_roles where company_id = company.id and role_name = any ($2))) as approvers,
       array(select bill_number from vendor_bills where company_id = company.id) as numbers
     from document_uploads paper join companies company on company.id = company_id where paper.id = $1`,
    [documentId, APPROVER_ROLES],
  );
  if (!paper) throw new NotPosted('Document not found');
  if (paper.status === 'posted') throw new NotPosted('This document is already posted.');
  if (paper.status !== 'validated') throw new NotPosted(`Document not ready. Status: ${paper.status}`);
  if (OTHER_RECORDS.includes(paper.document_type?.toLowerCase() ?? ''))
    throw new NotPosted('This backend posts invoices only.');
  const data: ExtractedDocumentData = paper.extracted_data ?? {};
  if (data.currency && data.currency !== paper.currency)
    throw new NotPosted('This backend posts no invoice in a foreign currency.');
  const { columns, lines } = inWords(() => readInvoice(data, paper.today));
  const supplier = await findSupplier(db, paper.company_id, data.vendor_name ?? '');
  if (!supplier)
    throw new NotPosted(
      'Could not identify supplier. Look under Suppliers: if the firm is there under another name, enter that one here. If it is new, add it there first.',
    );
  const earlier = await billOfInvoice(db, supplier.id, columns.supplier_invoice_number);
  if (earlier)
    throw new NotPosted(`Invoice ${columns.supplier_invoice_number} is already billed as ${earlier}.`);

  const id = newId();
  const orderNumber = data.po_number || (await findWaitingOrder(db, supplier.id, columns.total_amount));
  const delivery = await findDelivery(db, supplier.id, orderNumber, columns.total_amount);
  const billed = delivery?.receipts.map((receipt) => billReceipt(receipt, receipt.lines, id)) ?? [];
  const needsApproval = columns.total_amount >= (paper.threshold || DEFAULT_THRESHOLD);
  const draft: BillDraft = {
    row: {
      ...columns,
      company_id: paper.company_id,
      currency: paper.currency,
      supplier_id: supplier.id,
      purchase_order_id: delivery?.order.id ?? null,
      goods_receipt_id: delivery?.receipts[0]?.id ?? null,
      document_id: paper.id,
      status: needsApproval ? 'pending_approval' : 'unpaid',
      approval_status: needsApproval ? 'pending' : null,
      match_status: delivery?.match?.status ?? 'pending',
      source: 'document_ai',
    },
    lines,
    checks: [
      update(
        'document_uploads',
        { id: paper.id },
        { set: postedAs('vendor_bills', id), was: { status: 'validated' } },
      ),
      ...billed.flatMap(({ checks }) => checks),
    ],
    links: billed.flatMap(({ links }) => links),
    discrepancies: delivery?.match?.discrepancies,
  };
  const prefix = numberPrefix(paper.today);
  const taken = paper.numbers.filter((number) => number.startsWith(prefix));
  const writes = billWrites(id, numberAfter(prefix, taken), paper.approvers, draft);
  return {
    // Turns `mayFail` groups into ordinary writes, since the reviewer would not hear of their failure.
    writes: writes.flatMap((write) => (write.do === 'group' ? write.writes : write)),
    links: delivery && {
      linkedPO: delivery.order.po_number,
      linkedGRN: delivery.receipts.map(({ grn_number }) => grn_number).join(', '),
    },
  };
}

interface Company {
  currency: string;
  today: string;
  threshold: number | null;
  approvers: string[];
  numbers: string[];
}

function inWords<Answer>(read: () => Answer): Answer {
  try {
    return read();
  } catch (error) {
    throw new NotPosted((error as Error).message);
  }
}

export async function findSupplier(db: Database, companyId: string, name: string) {
  const suppliers = await db.query<{ id: string; name: string }>(
    'select id, name from suppliers where company_id = $1 and not is_deleted',
    [companyId],
  );
  return findSupplierForBill(name, suppliers);
}

/** The number of the bill that a supplier's invoice has already become. */
export async function billOfInvoice(db: Database, supplierId: string, invoiceNumber: string | null) {
  const [bill] = await db.query<{ bill_number: string }>(
    `select bill_number from vendor_bills
     where supplier_id = $1 and lower(trim(supplier_invoice_number)) = lower($2) and status <> 'cancelled'`,
    [supplierId, invoiceNumber],
  );
  return bill?.bill_number;
}

/**
 * The order of the supplier's only delivery that waits for a bill of just this amount, for an invoice that names no order. One that an
 * earlier such bill may have been for is left to whoever bills it.
 */
async function findWaitingOrder(db: Database, supplierId: string, total: number) {
  const waiting = await db.query<{ po_number: string; lines: PricedLine[] }>(
    `select po_number, jsonb_agg(line) as lines
     from goods_receipts receipt join goods_receipt_items line on goods_receipt_id = receipt.id
     left join purchase_orders purchase on purchase.id = purchase_order_id
     where receipt.supplier_id = $1 and receipt.status = 'approved' and vendor_bill_id is null and not exists (
       select from vendor_bills bill
       where bill.supplier_id = $1 and bill.total_amount = $2 and bill.purchase_order_id is null and goods_receipt_id is null
         and bill.status <> 'cancelled' and bill.created_at >= receipt_date - 6
     )
     group by receipt.id, po_number`,
    [supplierId, total],
  );
  const [found, ...others] = waiting.filter(({ lines }) => receiptAmounts(lines).total_amount === total);
  return others.length ? undefined : found?.po_number;
}

/** What the bills of a receipt come to, with those for its order that name no receipt. */
async function billedFor(db: Database, orderId: string, receiptId: string) {
  const [bills] = await db.query<{ total: number }>(
    `select coalesce(sum(total_amount), 0) as total from vendor_bills
     where status <> 'cancelled' and (goods_receipt_id = $2 or (purchase_order_id = $1 and goods_receipt_id is null)
       or id = (select vendor_bill_id from goods_receipts where id = $2))`,
    [orderId, receiptId],
  );
  return bills?.total ?? 0;
}

interface Receipt {
  id: string;
  company_id: string;
  grn_number: string;
  status: string;
  bill_number: string | null;
  lines: (PricedLine & { id: string })[];
}

/**
 * Finds the receipts that the invoice is for. An order that came in parts has several. The invoice is for all of them, or all
 * that wait for a bill, where it comes to their sum, but for rounding. Otherwise the one with the nearest amount is taken, even if it
 * has a bill. Where that bill leaves room for it, the invoice is for the rest after a deposit, or for freight, and belongs to no receipt.
 */
async function findDelivery(
  db: Database,
  supplierId: string,
  orderNumber: string | undefined,
  total: number,
) {
  const [order] = await db.query<{ id: string; po_number: string; total_amount: number }>(
    'select id, po_number, total_amount from purchase_orders where supplier_id = $1 and po_number = $2',
    [supplierId, orderNumber],
  );
  if (!order) return null;
  const receipts = await db.query<Receipt>(
    `select receipt.id, receipt.company_id, grn_number, receipt.status, bill_number,
       (select jsonb_agg(line) from goods_receipt_items line where goods_receipt_id = receipt.id) as lines
     from goods_receipts receipt
     left join vendor_bills bill on (bill.id = vendor_bill_id or goods_receipt_id = receipt.id) and bill.status <> 'cancelled'
     where receipt.purchase_order_id = $1 and (receipt.status = 'approved' or bill_number is not null)
       and exists (select from goods_receipt_items where goods_receipt_id = receipt.id and accepted_qty > 0)
     order by bill_number is not null, receipt_date, receipt.id`,
    [order.id],
  );
  const worthOf = (some: Receipt[]) => receiptAmounts(some.flatMap(({ lines }) => lines)).total_amount;
  const distance = (some: Receipt[]) => Math.abs(worthOf(some) - total);
  // One without prices would add nothing to any sum.
  const waiting = receipts.filter((receipt) => !receipt.bill_number && worthOf([receipt]));
  const [found] = [
    ...receipts.map((receipt) => [receipt]),
    ...[waiting, receipts].filter((some) => some.length && distance(some) < 1),
  ].sort((some, others) => distance(some) - distance(others));
  if (!found)
    throw new NotPosted(
      `${order.po_number} has no approved goods receipt yet. Post this invoice once its goods have come.`,
    );
  const billed = found.find(({ bill_number }) => bill_number);
  if (billed) {
    const isFitting = async () => (await billedFor(db, order.id, billed.id)) + total <= worthOf(found) * 1.1;
    if (found.length === 1 && (await isFitting())) return { order, receipts: [] };
    throw new NotPosted(
      `${billed.grn_number} is already billed as ${billed.bill_number}, and this invoice seems to include it. If another delivery still waits for its bill, bill it from its receipt.`,
    );
  }
  return { order, receipts: found, match: compareTotals(order.total_amount, worthOf(found), total) };
}
