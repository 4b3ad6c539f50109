import { getCurrentUserId } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { owe } from '@/app/backend/once/owedWork';
import { ownRow } from '@/app/backend/ownCompany';
import { changeTime, nowIso } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
import type { VendorBillRecord, VendorBillStatus } from '../records';
import { createVendorBillJournalEntry, type UnpostedJournal } from './billJournal';

export type BillDecision = 'approved' | 'rejected';

export class AlreadyDecided extends Error {
  constructor({ bill_number }: VendorBillRecord) {
    super(`${bill_number} has already been decided.`);
  }
}

/**
 * Sets a bill's status or, with an action, decides it: only while it waits for approval, else `AlreadyDecided`. An approval is
 * followed by the journal, and answers why if that was not posted. The backend frees a rejected bill's receipt in the same write.
 */
export async function updateVendorBillStatus(
  billId: string,
  status: VendorBillStatus,
  action?: BillDecision,
): Promise<UnpostedJournal | undefined> {
  const match = ownRow(billId);
  const write = () =>
    conditionalUpdate<VendorBillRecord>({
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
    });
  if (action !== 'approved') return void (await write());

  const end = await owe({ kind: 'billJournal', id: billId, companyId: match.company_id });
  const { after } = await write().catch(async (error) => {
    await end(!isPassing(error));
    throw error;
  });
  const unposted = await createVendorBillJournalEntry(after);
  await end(!unposted?.isOwed);
  return unposted;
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
