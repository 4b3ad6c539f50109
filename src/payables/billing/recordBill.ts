import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { absent, insert, type Write } from '@/app/backend/commit/writes';
import { taskTriggers } from '@/operations/tasks/taskTriggers';
import { createApprovalInboxItem, fetchApproverIds } from '../bills/approvers';
import { createVendorBillJournalEntry, refusalsIn } from '../bills/billJournal';
import { generateBillNumber } from '../bills/billNumbers';
import { getVendorBillById, type VendorBillDetail } from '../bills/billReads';
import type { VendorBillItemRecord, VendorBillRecord } from '../records';

type Columns = Omit<Partial<VendorBillRecord>, 'id'> & Pick<VendorBillRecord, 'company_id' | 'total_amount'>;

export interface BillDraft {
  row: Columns;
  lines: Partial<VendorBillItemRecord>[];
  /** Makes sure that what is billed still waits for its bill … */
  checks: Write[];
  /** … and ties it to the bill. */
  ties: Write[];
}

/** `refused` says what the backend would not do beside the bill itself, such as its journal. */
export type CreatedBill = VendorBillDetail & { refused: string[] };

interface Entered extends Partial<VendorBillRecord> {
  /** The form's, for all its tries. */
  id: string;
}

/** Writes a bill with its lines, its tie to what is billed, its approvers' notices or its journal, and its tasks, in one commit. */
export async function recordBill(
  companyId: string,
  entered: Entered,
  draftBill: () => Promise<BillDraft>,
): Promise<CreatedBill> {
  const subject = ['goods_receipt_id', 'document_id', 'supplier_id'];
  const { row, answers } = await commitRecord<VendorBillRecord>(
    { table: 'vendor_bills', entered, subject },
    async () => {
      const [draft, number, approvers] = await Promise.all([
        draftBill(),
        generateBillNumber(companyId),
        fetchApproverIds(companyId),
      ]);
      return billWrites(entered.id, number, approvers, draft);
    },
  );
  // It stands, also where it can't be shown.
  const detail = await getVendorBillById(row.id).catch(() => ({ ...row, items: [] }));
  return { ...detail, refused: refusalsIn(answers) };
}

function billWrites(id: string, bill_number: string, approvers: string[], draft: BillDraft): Write[] {
  const { row, lines, checks, ties } = draft;
  const bill = {
    amount_paid: 0,
    payment_status: 'unpaid',
    match_status: 'pending',
    created_by: getCurrentUserId(),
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
    ...ties,
    ...taskTriggers(company_id, 'vendor_bill.created', 'vendor_bill', id, { bill_number }),
    status === 'pending_approval'
      ? createApprovalInboxItem(bill, approvers)
      : createVendorBillJournalEntry(bill),
  ];
}
