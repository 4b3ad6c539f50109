import { supabase } from '@/app/backend/client';
import { isPassing, messageOf } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { raiseTask } from '@/operations/tasks/tasks';
import { evaluateTaskTriggers } from '@/operations/tasks/taskTriggers';
import { createApprovalInboxItem } from '../bills/approvers';
import { createVendorBillJournalEntry, type UnpostedJournal } from '../bills/billJournal';
import type { BillDiscrepancy } from '../bills/matchRules';
import { calculate3WayMatch } from '../bills/threeWayMatch';
import type { VendorBillRecord } from '../records';

const TWO_DAYS = 172_800_000;

export interface FollowUp {
  unposted?: UnpostedJournal;
  /** What was refused for good besides the journal, in words for the user. */
  refused: string[];
  /** False while some of it is to be asked for again. */
  isDone: boolean;
}

/** What follows a bill that is whole: its event, its match, and its notices or its journal. Safe to run again; never throws. */
export async function followUp(bill: VendorBillRecord): Promise<FollowUp> {
  const { id, company_id, bill_number } = bill;
  const refused: string[] = [];
  let isDone = true;
  const tell = (failed: string) => (error: unknown) => {
    console.error(`${failed}:`, error);
    if (isPassing(error)) isDone = false;
    else refused.push(`${failed}: ${messageOf(error)}`);
  };
  const waits = bill.status === 'pending_approval';
  const [unposted] = await Promise.all([
    waits ? undefined : createVendorBillJournalEntry(bill),
    waits && createApprovalInboxItem(bill).catch(tell('Its approvers could not be asked')),
    !bill.document_id && match(bill).catch(tell('It could not be compared with its order and receipt')),
    evaluateTaskTriggers(company_id, 'vendor_bill.created', 'vendor_bill', id, { bill_number }).catch(
      tell('Its tasks could not be raised'),
    ),
  ]);
  return { unposted, refused, isDone: isDone && !unposted?.isOwed };
}

async function match(bill: VendorBillRecord) {
  const { status, discrepancies } = await calculate3WayMatch(bill);
  await supabase
    .from('vendor_bills')
    .update({ match_status: status })
    .match({ id: bill.id, company_id: bill.company_id })
    .throwOnError();
  if (status === 'mismatch') await createMismatchTask(bill, discrepancies);
}

async function createMismatchTask(bill: VendorBillRecord, discrepancies: BillDiscrepancy[]) {
  const high = discrepancies.filter(({ severity }) => severity === 'high').length;
  const urgency = high ? `${high} HIGH severity issues require immediate attention.` : '';
  const task = {
    id: derivedId(bill.id, 'mismatch task'),
    company_id: bill.company_id,
    title: `Investigate Bill Mismatch: ${bill.bill_number}`,
    description: `Vendor bill ${bill.bill_number} has ${discrepancies.length} discrepancy(ies) with PO/GRN. ${urgency}`,
    task_type: 'vendor_bill_mismatch',
    entity_type: 'vendor_bill',
    entity_id: bill.id,
    priority: high ? 'high' : 'medium',
    status: 'pending',
    due_date: new Date(Date.now() + TWO_DAYS).toISOString(),
    metadata: { discrepancies },
    created_by: bill.created_by,
  };
  await raiseTask(task);
}
