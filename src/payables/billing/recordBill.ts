import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { withTimeout } from '@/app/backend/requests';
import { fetchApproverIds } from '../bills/approvers';
import { refusalsIn } from '../bills/billJournal';
import { generateBillNumber } from '../bills/billNumbers';
import { getVendorBillById, type VendorBillDetail } from '../bills/billReads';
import type { VendorBillRecord } from '../records';
import { type BillDraft, billWrites } from './billWrites';

/** `refused` says what the backend would not do beside the bill itself, such as its journal. */
export type CreatedBill = VendorBillDetail & { refused: string[] };

interface Entered extends Partial<VendorBillRecord> {
  /** The form's, for all its tries. */
  id: string;
}

const DETAIL_MS = 3_000;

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
      const row = { created_by: getCurrentUserId(), ...draft.row };
      return billWrites(entered.id, number, approvers, { ...draft, row });
    },
  );
  // The bill stands. Its user isn't kept waiting where the network goes away after it.
  const detail = await withTimeout(getVendorBillById(row.id), DETAIL_MS).catch(() => ({ ...row, items: [] }));
  return { ...detail, refused: refusalsIn(answers) };
}
