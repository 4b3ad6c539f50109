import { getCurrentUserId } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { owe } from '@/app/backend/once/owedWork';
import { ownRow } from '@/app/backend/ownCompany';
import { changeTime } from '@/app/backend/writing/changeTime';
import type { VendorBillRecord, VendorBillStatus } from '../records';
import { createVendorBillJournalEntry, type OwedJournal, type UnpostedJournal } from './billJournal';

export type BillDecision = 'approved' | 'rejected';

export class AlreadyDecided extends Error {
  constructor(readonly bill: VendorBillRecord) {
    super(`${bill.bill_number} has already been ${bill.approval_status ?? 'decided'}.`);
  }
}

/**
 * Sets a bill's status or, with an action, decides it: only while it waits for approval, else `AlreadyDecided`. Who has decided
 * the same before, perhaps unheard, succeeds again. An approval is followed by the journal, and answers why if that was not
 * posted. The backend frees a rejected bill's receipt in the same write.
 */
export async function updateVendorBillStatus(
  billId: string,
  status: VendorBillStatus,
  action?: BillDecision,
): Promise<UnpostedJournal | undefined> {
  const match = ownRow(billId);
  const changeId = newId();
  const write = () =>
    changeOnce<VendorBillRecord>(changeId, {
      table: 'vendor_bills',
      match,
      guard: ['status'],
      change: (bill) => {
        if (action && bill.status !== 'pending_approval') throw new AlreadyDecided(bill);
        return {
          status,
          updated_at: changeTime(),
          updated_by: getCurrentUserId(),
          ...(action && decided(action)),
        };
      },
    }).then(
      ({ after }) => after,
      (error) => {
        if (!(error instanceof AlreadyDecided)) throw error;
        const { approval_status, updated_by } = error.bill;
        if (approval_status !== action || updated_by !== getCurrentUserId()) throw error;
        return error.bill;
      },
    );
  if (action !== 'approved') return void (await write());

  const end = await owe<OwedJournal>({
    kind: 'billJournal',
    id: billId,
    companyId: match.company_id,
    approvalId: changeId,
  });
  try {
    const unposted = await createVendorBillJournalEntry(await write());
    await end(!unposted?.isOwed);
    return unposted;
  } catch (error) {
    await end(!isPassing(error));
    throw error;
  }
}

const decided = (approval_status: BillDecision): Partial<VendorBillRecord> =>
  approval_status === 'approved'
    ? {
        approval_status,
        status: 'unpaid',
        approved_by: getCurrentUserId(),
        approved_at: nowIso(),
      }
    : { approval_status, status: 'cancelled' };
