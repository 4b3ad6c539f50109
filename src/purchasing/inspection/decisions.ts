/*
 * Turns an inspector's input into a decision and says what stands in its way. buildQAPayload
 * derives the stored status from quantities, obstacleTo tests an accepted quantity against the
 * receipt, its bill and the order, and decisionOf goes back from a line to the form's choice.
 * deriveGRNQAState sums up a receipt's lines for a list. Nothing is written here; the functions
 * work on what they are given, apart from today's date.
 */
import { daysBetween, tenantToday } from '@/app/company/tenantClock';
import { clamp, leftOver } from '../quantities';
import type { OrderLineForReceipt } from '../receipts/receivableOrders';
import {
  type GoodsReceiptItemRecord,
  type GoodsReceiptRecord,
  QA_TERMINAL_STATUSES,
  type QaStatus,
} from '../records';

export const QA_REJECTION_REASONS = [
  'Damaged in Transit',
  'Defective',
  'Wrong Specifications',
  'Wrong Item',
  'Poor Quality',
  'Expired',
  'Other',
];

export type GrnQaState = 'pending' | 'in_review' | 'completed' | 'overdue';
type QaDecision = 'pass_all' | 'partial' | 'fail_all';

export interface QAPayload {
  qa_status: QaStatus;
  accepted_qty: number;
  rejected_qty: number;
  rejection_reason: string | null;
}

export interface Inspected {
  qa_status: QaStatus | null;
}

export interface LineForQA extends GoodsReceiptItemRecord {
  /** Null for goods that came without an order. */
  ordered: OrderLineForReceipt | null;
  receipt: Pick<GoodsReceiptRecord, 'status' | 'grn_number' | 'purchase_order_id' | 'vendor_bill_id'>;
}

const DAYS_TO_INSPECT = 3;

/**
 * A missing status counts as pending, so a line needs no stored status before its inspection.
 */
export const isPending = ({ qa_status }: Inspected) => !qa_status || qa_status === 'pending';

export function deriveGRNQAState(lines: readonly Inspected[], receiptDate: string): GrnQaState {
  if (!lines.length) return 'pending';
  // The empty case has to be handled before this, since every() is true for no lines and would
  // report 'completed'.
  if (lines.every(({ qa_status }) => qa_status && QA_TERMINAL_STATUSES.includes(qa_status)))
    return 'completed';
  // One decided line is enough for 'in_review', so a receipt that is partly inspected never
  // becomes 'overdue'.
  if (!lines.every(isPending)) return 'in_review';
  // Three days are still in time: a difference of 3 gives 'pending', 4 gives 'overdue'.
  return daysBetween(receiptDate, tenantToday()) > DAYS_TO_INSPECT ? 'overdue' : 'pending';
}

export function buildQAPayload(
  decision: QaDecision,
  received: number,
  typed: number,
  reason: string,
): QAPayload {
  const rejection_reason = reason.trim() || null;
  if (decision === 'fail_all')
    return { qa_status: 'failed', accepted_qty: 0, rejected_qty: received, rejection_reason };
  // An unreadable entry (NaN) counts as 0. With 10 received and 8 typed, 'partial' leads to 8
  // accepted, 2 rejected.
  const accepted_qty = decision === 'pass_all' ? received : clamp(typed || 0, received);
  // The quantity outweighs the chosen decision: 'partial' with all 10 of 10 becomes 'passed', and
  // a typed reason is dropped.
  if (accepted_qty === received)
    return { qa_status: 'passed', accepted_qty, rejected_qty: 0, rejection_reason: null };
  const qa_status = accepted_qty ? 'partial' : 'failed';
  return { qa_status, accepted_qty, rejected_qty: leftOver(received, accepted_qty), rejection_reason };
}

/** Why the inspector can't accept this quantity, as a title and an advice; null when nothing speaks against it. */
export function obstacleTo(
  accepted: number,
  { receipt, ordered, accepted_qty }: LineForQA,
): [title: string, advice: string] | null {
  if (receipt.status === 'draft')
    return [
      'Still a draft',
      `The goods on ${receipt.grn_number} have not entered stock. Submit it in Receiving first.`,
    ];
  if (accepted !== (accepted_qty ?? 0) && receipt.vendor_bill_id)
    return [
      'Already billed',
      `The supplier's bill is for the ${accepted_qty ?? 0} that were accepted. Please tell your accountant what you have found.`,
    ];
  if (accepted > 0 && !accepted_qty)
    return [
      'Not in stock',
      'Nothing of this line is in stock, so complete it with 0 accepted. If the goods are here, also have them received on a new receipt.',
    ];
  // The line's own accepted quantity is already part of the order's received_quantity, so it is
  // added back. With 7 accepted here, 3 from another receipt and 10 ordered, most is 7 + 0 = 7.
  // Without an order the limit equals the request and never refuses.
  const most = accepted_qty + (ordered ? leftOver(ordered.quantity, ordered.received_quantity) : accepted);
  if (accepted > accepted_qty && accepted > most)
    return [
      'More than ordered',
      `At most ${most} can be accepted here: the order is for ${ordered?.quantity}, and other receipts have brought the rest.`,
    ];
  return null;
}

/** The decision that the form starts with: the stored one, else what was decided at the door. */
export function decisionOf(line: Inspected & Pick<LineForQA, 'accepted_qty' | 'received_qty'>): QaDecision {
  // An undecided line gets its status from the door count: 8 accepted of 10 gives 'partial', 10
  // gives 'passed', 0 gives 'failed'.
  const { qa_status } = isPending(line)
    ? buildQAPayload('partial', line.received_qty, line.accepted_qty, '')
    : line;
  if (qa_status === 'passed') return 'pass_all';
  return qa_status === 'failed' ? 'fail_all' : 'partial';
}
