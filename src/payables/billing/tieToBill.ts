import { commit } from '@/app/backend/commit/commit';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { call, check, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { postedAs } from '../documents/postedAs';
import type { DocumentUploadRecord, VendorBillRecord } from '../records';
import { billReceipt } from './billWrites';

/** Takes the receipt for billed with this bill, unless one of the two has changed since they were shown. */
export function tieReceipt(receipt: { id: string }, bill: VendorBillRecord) {
  const { id, company_id } = bill;
  const { checks, links } = billReceipt({ ...receipt, company_id }, [], id);
  const event = {
    p_company_id: company_id,
    p_resolution_event: 'vendor_bill.created',
    p_entity_type: 'vendor_bill',
    p_entity_id: id,
  };
  // The last write closes the receipt's task, as a new bill would.
  return tie(['goods_receipts', receipt.id], bill, [
    ...checks,
    ...links,
    mayFail([call('resolve_task_triggers', event)]),
  ]);
}

/** The same for a scanned invoice that has been approved. */
export const tieDocument = ({ id, company_id, status }: DocumentUploadRecord, bill: VendorBillRecord) =>
  tie(['document_uploads', id], bill, [
    update(
      'document_uploads',
      { id, company_id },
      { set: { ...postedAs('vendor_bills', bill.id), updated_at: nowIso() }, was: { status } },
    ),
  ]);

/** The check keeps out a bill that was rejected at the same moment: what is tied to that would never be billed. */
async function tie(on: [table: string, id: string], bill: VendorBillRecord, writes: Write[]) {
  const { id, company_id, bill_number, status } = bill;
  const asShown = check('vendor_bills', { id, company_id }, { status });
  try {
    await commit({ on, typed: { billed_as: id } }, [asShown, ...writes]);
  } catch (error) {
    if (error instanceof ChangedMeanwhile && error.row && 'bill_number' in error.row)
      error.message = `${bill_number} has changed meanwhile. Please look at it first.`;
    throw error;
  }
}
