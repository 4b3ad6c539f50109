import { supabase } from '@/app/backend/client';
import { isPassing, messageOf } from '@/app/backend/failures';
import { withdrawChange } from '@/app/backend/once/landedChanges';
import type { Work } from '@/app/backend/once/owedWork';
import type { VendorBillRecord } from '../records';
import { findBill } from './billReads';

export interface UnpostedJournal {
  reason: string;
  /** The failure will pass, and the phone asks again by itself. */
  isOwed: boolean;
}

/** Has the backend credit the payables, which it does once for a bill. Never throws; answers nothing when it is posted. */
export async function createVendorBillJournalEntry(
  bill: VendorBillRecord,
): Promise<UnpostedJournal | undefined> {
  const { data, error } = await supabase.rpc('create_vendor_bill_journal', {
    p_company_id: bill.company_id,
    p_vendor_bill_id: bill.id,
    p_amount: bill.total_amount,
  });
  if (!error && data?.success !== false) return;
  const reason = messageOf(error ?? data.error);
  console.error(`Vendor bill ${bill.id}: journal NOT posted (AP not credited):`, reason);
  return { reason, isOwed: isPassing(error) };
}

/** A text for the user, followed by what they must know of the journal. */
export function withJournalWarning(text: string, unposted: UnpostedJournal | undefined) {
  if (!unposted) return text;
  const advice = unposted.isOwed
    ? 'It will be posted when you are back online.'
    : 'Please tell your accountant.';
  return `${text}\n\nIts journal was not posted: ${unposted.reason}. ${advice}`;
}

export interface OwedJournal extends Work {
  /** The change that approves the bill. */
  approvalId: string;
}

/** Finishes an approval that was broken off before its journal. One that hasn't arrived by now is given up. */
export async function settleBillJournal({ companyId, id, approvalId }: OwedJournal): Promise<boolean> {
  await withdrawChange(approvalId);
  const bill = await findBill(companyId, id);
  if (bill?.approval_status !== 'approved') return true;
  const unposted = await createVendorBillJournalEntry(bill);
  if (unposted && !unposted.isOwed) throw new Error(`${bill.bill_number}: ${unposted.reason}`);
  return !unposted;
}
