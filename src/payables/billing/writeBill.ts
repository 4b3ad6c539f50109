import { getCurrentUserId, supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { insertRenumbering } from '@/app/backend/writing/insertRenumbering';
import type { UnpostedJournal } from '../bills/billJournal';
import { generateBillNumber } from '../bills/billNumbers';
import { findBill, getVendorBillById, type VendorBillDetail } from '../bills/billReads';
import type { VendorBillItemRecord, VendorBillRecord } from '../records';
import { followUp } from './followUp';
import { takeReceipt } from './receiptLink';

export interface BillDraft {
  row: Partial<VendorBillRecord> & Pick<VendorBillRecord, 'company_id'>;
  lines: Partial<VendorBillItemRecord>[];
  /** Throws when the receipt or document can no longer be billed. Asked after a clash with a colleague's bill. */
  recheck: () => Promise<unknown>;
  /** Ties the receipt or document to the bill. With this write the bill is whole. */
  claim: (bill: VendorBillRecord) => Promise<void>;
}

export type CreatedBill = VendorBillDetail & { unposted?: UnpostedJournal };

/** A bill is several writes. One that doesn't become whole is withdrawn: at once, or when the network is back. */
export async function writeBill(draft: BillDraft): Promise<CreatedBill> {
  const companyId = draft.row.company_id;
  const number = await generateBillNumber(companyId);
  const work = { kind: 'bill', id: draft.row.id ?? newId(), companyId };
  const end = await owe(work);
  let bill: VendorBillRecord;
  try {
    bill = await insertNumbered(work.id, number, draft);
    const lines = draft.lines.map((line, index) => ({
      ...line,
      id: derivedId(work.id, `line ${index}`),
      vendor_bill_id: work.id,
    }));
    if (lines.length) await supabase.from('vendor_bill_items').insert(lines).throwOnError();
    await draft.claim(bill);
  } catch (error) {
    const whole = await keepOrWithdraw(work).catch(async () => {
      await end(false);
      throw new Error(
        `${messageOf(error)}. It is not known whether the bill was created; this is put right when you are back online.`,
      );
    });
    if (!whole) {
      await end(true);
      throw error;
    }
    bill = whole;
  }

  const { unposted, isDone } = await followUp(bill);
  await end(isDone);
  const detail = await getVendorBillById(bill.id).catch((error) => {
    throw new Error(`${bill.bill_number} was created, but could not be loaded: ${messageOf(error)}`);
  });
  return { ...detail, unposted };
}

function insertNumbered(id: string, bill_number: string, { row, recheck }: BillDraft) {
  const bill = {
    bill_number,
    amount_paid: 0,
    payment_status: 'unpaid',
    match_status: 'pending',
    created_by: getCurrentUserId(),
    ...row,
    id,
  };
  return insertRenumbering<VendorBillRecord>('vendor_bills', 'bill_number', bill, async () => {
    await recheck();
    return generateBillNumber(row.company_id);
  });
}

/** Answers the bill if it stays: when it is whole, or somebody has approved or paid it meanwhile. Otherwise it is gone afterwards. */
async function keepOrWithdraw({ companyId: company_id, id }: Work): Promise<VendorBillRecord | null> {
  const bill = await findBill(company_id, id);
  if (!bill || bill.status === 'cancelled') return null;
  const [table, sourceId, link] = bill.document_id
    ? ['document_uploads', bill.document_id, 'posted_record_id']
    : ['goods_receipts', bill.goods_receipt_id, 'vendor_bill_id'];
  const source = sourceId
    ? await readRow<Record<string, unknown>>(table, { id: sourceId, company_id })
    : null;
  if (source?.[link] === id) return bill;
  await supabase
    .from('vendor_bills')
    .delete()
    .match({ id, company_id, amount_paid: 0 })
    .is('approved_at', null)
    .throwOnError();
  const kept = await findBill(company_id, id);
  // Its receipt must not go on being offered, nor its payment stand in the books without it.
  if (kept?.goods_receipt_id) await takeReceipt(kept);
  return kept;
}

/** Finishes a bill that a gap in the network or the end of the app has broken off. */
export async function settleBill(work: Work): Promise<boolean> {
  const bill = await keepOrWithdraw(work);
  return !bill || (await followUp(bill)).isDone;
}

/** What this phone left half-written must not stand in the way of the next try. */
export const settleEarlierBills = () => finishOwedWork({ bill: settleBill });
