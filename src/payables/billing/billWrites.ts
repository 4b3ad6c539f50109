import { absent, check, insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { taskTriggers } from '@/operations/tasks/eventWrites';
import { approvalNotices } from '../bills/approvalNotices';
import { createVendorBillJournalEntry } from '../bills/billJournal';
import type { BillDiscrepancy } from '../bills/matchRules';
import type { VendorBillItemRecord, VendorBillRecord } from '../records';

type Columns = Omit<Partial<VendorBillRecord>, 'id'> & Pick<VendorBillRecord, 'company_id' | 'total_amount'>;

export interface BillDraft {
  row: Columns;
  lines: Partial<VendorBillItemRecord>[];
  /** Make the commit fail when the receipt or document has been billed meanwhile. */
  checks: Write[];
  /** Write the bill's id to the receipt or document. */
  links: Write[];
  /** Where the bill's total differs from its order or receipt. Put into the task that a mismatch raises. */
  discrepancies?: BillDiscrepancy[];
}

/**
 * All that a new bill writes: its row and lines, the link from its receipt or document, and its tasks. A bill that needs
 * approval also gets the approvers' notices, any other its journal.
 */
export function billWrites(id: string, bill_number: string, approvers: string[], draft: BillDraft): Write[] {
  const { row, lines, checks, links, discrepancies = [] } = draft;
  const bill = {
    amount_paid: 0,
    payment_status: 'unpaid',
    match_status: 'pending',
    ...row,
    id,
    bill_number,
  } as VendorBillRecord;
  const { company_id, status } = bill;
  return [
    ...checks,
    absent('vendor_bills', { company_id, bill_number }),
    insert('vendor_bills', bill),
    ...lines.map((line) => insert('vendor_bill_items', { ...line, vendor_bill_id: id })),
    ...links,
    ...(bill.match_status === 'mismatch' ? [createMismatchTask(bill, discrepancies)] : []),
    ...taskTriggers(company_id, 'vendor_bill.created', 'vendor_bill', id, { bill_number }),
    status === 'pending_approval'
      ? createApprovalInboxItem(bill, approvers)
      : createVendorBillJournalEntry(bill),
  ];
}

/**
 * The checks and links for billing a goods receipt. When two clerks bill it at once, or its accepted quantities have changed,
 * the later commit fails.
 */
export function billReceipt(
  { id, company_id }: { id: string; company_id: string },
  lines: { id: string; accepted_qty: number | null }[],
  vendor_bill_id: string,
) {
  const counted = lines.map(({ id, accepted_qty }) => check('goods_receipt_items', { id }, { accepted_qty }));
  return {
    checks: [
      check('goods_receipts', { id, company_id }, { status: 'approved', vendor_bill_id: null }),
      ...counted,
    ],
    links: [update('goods_receipts', { id, company_id }, { set: { vendor_bill_id } })],
  };
}

/** The approvers' notices. When they can't be written, the bill is stored all the same and waits in the list of bills. */
const createApprovalInboxItem = (bill: VendorBillRecord, approverIds: string[]): Write =>
  mayFail(approvalNotices(bill, approverIds).map((notice) => insert('inbox_items', notice)));

const TWO_DAYS = 172_800_000;

function createMismatchTask(bill: VendorBillRecord, discrepancies: BillDiscrepancy[]): Write {
  const { id, company_id, bill_number, created_by } = bill;
  const high = discrepancies.filter(({ severity }) => severity === 'high').length;
  const urgency = high ? `${high} HIGH severity issues require immediate attention.` : '';
  const task = {
    company_id,
    title: `Investigate Bill Mismatch: ${bill_number}`,
    description: `Vendor bill ${bill_number} has ${discrepancies.length} discrepancy(ies) with PO/GRN. ${urgency}`,
    task_type: 'vendor_bill_mismatch',
    entity_type: 'vendor_bill',
    entity_id: id,
    priority: high ? 'high' : 'medium',
    status: 'pending',
    due_date: new Date(Date.now() + TWO_DAYS).toISOString(),
    metadata: { discrepancies },
    created_by,
  };
  return mayFail([insert('tasks', task)]);
}
