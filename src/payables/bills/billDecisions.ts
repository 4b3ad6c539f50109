import { getCurrentUserId } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { update, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';
import { closeNotices } from '@/app/notifications/noticeWrites';
import { notPosted } from '../documents/postedAs';
import type { VendorBillRecord, VendorBillStatus } from '../records';
import { createVendorBillJournalEntry, refusalsIn } from './billJournal';
import { readBill } from './billReads';

export type BillDecision = 'approved' | 'rejected';

export class AlreadyDecided extends Error {
  constructor({ bill_number, approval_status }: VendorBillRecord) {
    super(`${bill_number} has already been ${approval_status ?? 'decided'}.`);
  }
}

/**
 * Sets a bill's status. With an `action` it approves or rejects the bill, and throws `AlreadyDecided` when the bill no longer
 * waits for that. An approval also posts the journal; the reasons are answered when that was refused. A rejected bill's receipt
 * and scan can be billed again. Who decides in the inbox has it done by `execute_inbox_action`: the two must do the same.
 */
export async function updateVendorBillStatus(
  billId: string,
  status: VendorBillStatus,
  action?: BillDecision,
): Promise<string[]> {
  const answers = await commit({ on: ['vendor_bills', billId], typed: { status, action } }, async () => {
    const bill = await readBill(billId);
    if (action && bill.status !== 'pending_approval') throw new AlreadyDecided(bill);
    const stamps = { updated_at: nowIso(), updated_by: getCurrentUserId() };
    const set = { ...stamps, status, ...(action && decided(action)) };
    return [
      update('vendor_bills', ownRow(billId), { set, was: { status: bill.status } }),
      ...(action ? [closeNotices(bill.company_id, billId), ...FOLLOWED_BY[action](bill)] : []),
    ];
  });
  return refusalsIn(answers);
}

const decided = (approval_status: BillDecision): Partial<VendorBillRecord> =>
  approval_status === 'approved'
    ? { approval_status, status: 'unpaid', approved_by: getCurrentUserId(), approved_at: nowIso() }
    : { approval_status, status: 'cancelled' };

const FOLLOWED_BY: Record<BillDecision, (bill: VendorBillRecord) => Write[]> = {
  approved: (bill) => [createVendorBillJournalEntry(bill)],
  rejected: ({ id, company_id }) => [
    updateAll('goods_receipts', { vendor_bill_id: id, company_id }, { vendor_bill_id: null }),
    updateAll('document_uploads', { posted_record_id: id, company_id }, notPosted),
  ],
};
