import { getCurrentUserId, supabase } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { beforeWriting, causeOf, isReferenceBroken, messageOf } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { withdrawChange } from '@/app/backend/once/landedChanges';
import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { insertAllOnce, PerhapsWritten } from '@/app/backend/writing/insertOnce';
import { type Entered, insertRenumbering } from '@/app/backend/writing/insertRenumbering';
import { generateBillNumber } from '../bills/billNumbers';
import { findBill, getVendorBillById, type VendorBillDetail } from '../bills/billReads';
import type { VendorBillItemRecord, VendorBillRecord } from '../records';
import { type FollowUp, followUp } from './followUp';
import { takeReceipt } from './receiptLink';

export interface BillDraft {
  /** A form keeps one for all its tries. */
  id: string;
  row: Partial<VendorBillRecord> & Pick<VendorBillRecord, 'company_id'>;
  lines: Partial<VendorBillItemRecord>[];
  /** Throws when the receipt or document can no longer be billed. Asked after a clash with a colleague's bill. */
  recheck: () => Promise<unknown>;
  /** Ties the receipt or document to the bill. With this write the bill is whole. */
  claim: (bill: VendorBillRecord) => Promise<void>;
}

export type CreatedBill = VendorBillDetail & Pick<FollowUp, 'unposted' | 'refused'>;

interface OwedBill extends Work {
  /** Of the insert of its row. */
  changeId: string;
}

const ENTERED: Entered<VendorBillRecord> = {
  subject: ['goods_receipt_id', 'document_id', 'supplier_id', 'total_amount'],
  // They move on by themselves.
  stamps: ['status', 'approval_status', 'match_status'],
};

/** A bill is several writes. One that doesn't become whole is withdrawn: at once, or when the network is back. */
export async function writeBill(draft: BillDraft): Promise<CreatedBill> {
  const companyId = draft.row.company_id;
  const number = await generateBillNumber(companyId).catch(beforeWriting);
  const work: OwedBill = { kind: 'bill', id: draft.id, companyId, changeId: newId() };
  const end = await owe(work);
  let bill: VendorBillRecord;
  try {
    bill = await insertBill(work, number, draft);
    if (bill.status === 'cancelled')
      throw new AlreadyRecorded(
        `${bill.bill_number} was made by an earlier try, and has been cancelled since.`,
      );
    const lines = draft.lines.map((line, index) => ({
      ...line,
      id: derivedId(work.id, `line ${index}`),
      vendor_bill_id: work.id,
    }));
    if (lines.length) await insertAllOnce('vendor_bill_items', lines);
    await draft.claim(bill);
  } catch (error) {
    const whole = await keepOrWithdraw(work).catch(async (lost) => {
      await end(false);
      throw new PerhapsWritten(
        `${messageOf(error)}. It is not known whether the bill was created; this is put right when you are back online.`,
        { cause: lost },
      );
    });
    if (!whole || causeOf(error, AlreadyRecorded)) {
      await end(true);
      return beforeWriting(error);
    }
    bill = whole;
  }

  const { unposted, refused, isDone } = await followUp(bill);
  await end(isDone);
  // It stands, also where it can't be shown.
  const detail = await getVendorBillById(bill.id).catch(() => ({ ...bill, items: [] }));
  return { ...detail, unposted, refused };
}

function insertBill({ id, changeId }: OwedBill, bill_number: string, { row, recheck }: BillDraft) {
  const bill = {
    bill_number,
    amount_paid: 0,
    payment_status: 'unpaid',
    match_status: 'pending',
    created_by: getCurrentUserId(),
    ...row,
    id,
  };
  const draw = async () => {
    await recheck();
    return generateBillNumber(row.company_id);
  };
  return insertRenumbering('vendor_bills', 'bill_number', bill, draw, { ...ENTERED, changeId });
}

/** Answers the bill if it stays: when it is whole, or somebody has approved or paid it meanwhile. Otherwise it is gone afterwards. */
async function keepOrWithdraw({ companyId: company_id, id, changeId }: OwedBill) {
  await withdrawChange(changeId);
  const bill = await findBill(company_id, id);
  if (!bill || bill.status === 'cancelled') return null;
  const [table, sourceId, link] = bill.document_id
    ? ['document_uploads', bill.document_id, 'posted_record_id']
    : ['goods_receipts', bill.goods_receipt_id, 'vendor_bill_id'];
  const source = sourceId
    ? await readRow<Record<string, unknown>>(table, { id: sourceId, company_id })
    : null;
  if (source?.[link] === id) return bill;
  const { error } = await supabase
    .from('vendor_bills')
    .delete()
    .match({ id, company_id, amount_paid: 0 })
    .is('approved_at', null);
  // A payment holds the bill from the moment it is recorded, before it counts there.
  if (error && !isReferenceBroken(error)) throw error;
  const kept = await findBill(company_id, id);
  // Its receipt must not go on being offered, nor its payment stand in the books without it.
  if (kept?.goods_receipt_id) await takeReceipt(kept);
  return kept;
}

/** Finishes a bill that a gap in the network or the end of the app has broken off. */
export async function settleBill(work: OwedBill): Promise<boolean> {
  const bill = await keepOrWithdraw(work);
  if (!bill) return true;
  const { unposted, refused, isDone } = await followUp(bill);
  if (!isDone) return false;
  if (unposted) refused.push(`Its journal was not posted: ${unposted.reason}`);
  if (refused.length) throw new Error(`${bill.bill_number}. ${refused.join('. ')}`);
  return true;
}

/** What this phone left half-written must neither stand in the way of the next try nor be withdrawn from under it. */
export async function settleEarlierBills(id: string) {
  await finishOwedWork({ bill: settleBill });
  if (!(await finishOwedWork({ bill: settleBill }, (work) => work.id === id)))
    throw new Error('The earlier try could not be checked yet. Please try again.');
}
