/*
 * Fills the database with the rows that tests of payables start from, and reads back the bills and
 * journals that came of them. All rows are inserted under the one company `OASIS`, which is also
 * the one that signing in selects. The helpers for suppliers, receipts and documents return the
 * new id; that of a receipt or document finds its bills, and a bill's id in turn finds its
 * journal.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import type { DocumentUploadRecord, VendorBillRecord } from './records';

export const OASIS = demoId('company:oasis');
export const NADIA = demoId('user:nadia');

/** The demo company's accountant. Its bills need approval from 10,000 on. */
export function signInAsNadia() {
  setCompanyContext(OASIS);
  setUserContext(NADIA);
}

export async function addSupplier(name = `Supplier ${newId()}`) {
  const id = newId();
  await insert('suppliers', [{ id, company_id: OASIS, name, code: id.slice(0, 8) }]);
  return id;
}

/** A receipt of one line that is worth this much with its 5 % tax, and its order. */
export async function addReceipt(total: number, status = 'approved') {
  // The supplier is inserted here, before the order and the receipt that both refer to it.
  const [id, purchase_order_id, supplier_id] = [newId(), newId(), await addSupplier()];
  const of = { company_id: OASIS, supplier_id };
  await insert('purchase_orders', [
    {
      ...{ ...of, id: purchase_order_id, po_number: `PO-${id}`, total_amount: total },
      ...{ payment_terms_days: 45, status: 'received' },
    },
  ]);
  await insert('goods_receipts', [{ ...of, id, grn_number: `GRN-${id}`, purchase_order_id, status }]);
  // The price is worked back from the total: for 210 it is 210 / 2.1 = 100, so two pieces cost 200
  // and 5 % tax makes 210.
  await insert('goods_receipt_items', [
    { company_id: OASIS, goods_receipt_id: id, accepted_qty: 2, unit_price: total / 2.1, tax_percent: 5 },
  ]);
  return id;
}

/**
 * The given columns come last and so win over the defaults. Leave out `id`, because the one made
 * here is returned.
 */
export async function addDocument(columns: Partial<DocumentUploadRecord>) {
  const id = newId();
  await insert('document_uploads', [
    { id, company_id: OASIS, file_name: 'a.jpg', file_path: `documents/${OASIS}/${id}/a.jpg`, ...columns },
  ]);
  return id;
}

/** An accountant who no longer works there. */
export async function addFormerApprover() {
  const id = newId();
  await insert('users', [{ id, company_id: OASIS, email: `${id}@oasis.example`, status: 'inactive' }]);
  await insert('user_roles', [{ company_id: OASIS, user_id: id, role_name: 'accountant' }]);
}

/**
 * Takes the id of a bill, a receipt or a document alike, and lists the oldest bill first.
 */
export const billsOf = (sourceId: string) =>
  sql<VendorBillRecord>(
    'select * from vendor_bills where $1 in (id, goods_receipt_id, document_id) order by created_at',
    [sourceId],
  );

/** A bill's journal, as "debit 5010 100". */
export const journalOf = async (billId: string) =>
  (
    await sql<{ line: string }>(
      `select concat_ws(' ', direction, account_code, trim_scale(amount)) as line
       from shadow_ledger_entries where journal_id = $1 order by line_number`,
      [billId],
    )
  ).map(({ line }) => line);
