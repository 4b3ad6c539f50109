import { commit } from '@/app/backend/commit/commit';
import { call, check, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { postedAs } from '../documents/postedAs';
import type { DocumentUploadRecord, VendorBillRecord } from '../records';
import { billReceipt } from './billWrites';

/** Takes the receipt for billed with this bill, unless one of the two has changed since they were shown. */
export const tieReceipt = (receipt: { id: string }, bill: VendorBillRecord) => {
  const { id, company_id } = bill;
  const { checks, links } = billReceipt({ ...receipt, company_id }, [], id);
  return commit({ on: ['goods_receipts', receipt.id], typed: { billed_as: id } }, [
    asShown(bill),
    ...checks,
    ...links,
    // Closes its task, as a new bill would.
    mayFail([
      call('resolve_task_triggers', {
        p_company_id: company_id,
        p_resolution_event: 'vendor_bill.created',
        p_entity_type: 'vendor_bill',
        p_entity_id: id,
      }),
    ]),
  ]);
};

/** The same for a scanned invoice that has been approved. */
export const tieDocument = ({ id, company_id, status }: DocumentUploadRecord, bill: VendorBillRecord) =>
  commit({ on: ['document_uploads', id], typed: { billed_as: bill.id } }, [
    asShown(bill),
    update(
      'document_uploads',
      { id, company_id },
      { set: { ...postedAs('vendor_bills', bill.id), updated_at: nowIso() }, was: { status } },
    ),
  ]);

/** Without it, something could be tied to a bill that was rejected at the same moment, and would never be billed. */
const asShown = ({ id, company_id, status }: VendorBillRecord): Write =>
  check('vendor_bills', { id, company_id }, { status });
