import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { readBack } from '@/app/backend/requests';
import { fetchApproverIds } from '../bills/approvers';
import { refusalsIn } from '../bills/billJournal';
import { generateBillNumber } from '../bills/billNumbers';
import { getVendorBillById, type VendorBillDetail } from '../bills/billReads';
import type { VendorBillRecord } from '../records';
import { type BillDraft, billWrites } from './billWrites';

/** `refused` holds the reasons why parts beside the bill itself, such as its journal, were not written. */
export type CreatedBill = VendorBillDetail & { refused: string[] };

interface Entered extends Partial<VendorBillRecord> {
  /** Made by the form and kept for all its tries, so that a second try makes no second bill. */
  id: string;
}

/**
 * Stores a new bill with all that belongs to it (see `billWrites`) in one commit. Both `createVendorBillFrom…` functions end
 * here.
 */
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
  const detail = await readBack(getVendorBillById(row.id), { ...row, items: [] });
  return { ...detail, refused: refusalsIn(answers) };
}
