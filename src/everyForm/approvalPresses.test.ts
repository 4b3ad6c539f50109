/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { getCurrentUserId } from '@/app/backend/client';
import { takeApprovalAction } from '@/approvals/decisions/approvalAction';
import {
  approvePurchaseOrder,
  approveQuote,
  rejectLeave,
  rejectPurchaseOrder,
  rejectQuote,
} from '@/approvals/decisions/directDecisions';
import { approveInvoice, rejectInvoice } from '@/approvals/inbox/inboxActions';
import {
  archiveInboxItem,
  dismissItem,
  markAllAsRead,
  markItemAsActed,
  markItemAsRead,
  toggleItemReadStatus,
} from '@/approvals/inbox/inboxStatus';
import { press, testPresses } from './everyPress';

const OASIS = demoId('company:oasis');
const [KHALID, LAYLA] = [demoId('user:khalid'), demoId('user:layla')];
/**
 * `map` returns a plain array of strings; the cast restores the fixed length, so each name is a
 * string and not possibly undefined.
 */
const [REQUEST, STEP, BILL, NOTICE] = ['request', 'step', 'bill', 'notice'].map(demoId) as [
  string,
  string,
  string,
  string,
];
/**
 * These three are not inserted below: they are rows of the demo data that the environment's `demo`
 * option asks for.
 */
const [QUOTE, ORDER, LEAVE] = [demoId('quote:1'), demoId('purchase order:1'), demoId('leave:reem:0')];
const DECIDED = 'This has already been decided';

/**
 * A function and not a constant, because the signed-in user has to be looked up at the moment of
 * the press.
 */
const me = () => getCurrentUserId() ?? '';
/**
 * Some decisions answer with `success` and `cause` instead of throwing. Throwing the cause puts
 * them on the same footing as those that throw, such as `approveQuote`.
 */
const orThrow = async (deciding: Promise<{ success: boolean; cause?: unknown }>) => {
  const { success, cause } = await deciding;
  if (!success) throw cause;
};

beforeAll(async () => {
  const own = { company_id: OASIS };
  await insert('approval_instances', [{ ...own, id: REQUEST, source_type: 'expense' }]);
  // Both users are assigned to the one step, so either of them may decide it.
  await insert('approval_steps', [
    { id: STEP, instance_id: REQUEST, level: 1, assigned_to: [KHALID, LAYLA] },
  ]);
  await insert('vendor_bills', [{ ...own, id: BILL, bill_number: 'B-1', total_amount: 900 }]);
  const asking = { action_required: true, entity_type: 'vendor_bill', entity_id: BILL, type: 'approval' };
  // Each user gets a notice of the same bill, tied to it by `entity_id`, so the bill can be
  // decided from either inbox.
  await insert(
    'inbox_items',
    [KHALID, LAYLA].map((user_id) => ({ ...own, ...asking, user_id, title: 'A bill' })),
  );
  await insert('inbox_items', [{ ...own, id: NOTICE, user_id: KHALID, type: 'alert', title: 'A notice' }]);
});

/**
 * Puts the request and its step back to undecided together. The count and the list of actions must
 * be cleared as well, or an earlier approval would still weigh on the next press.
 */
const reopen = async () => {
  await sql(`update approval_instances set status = 'in_progress' where id = $1`, [REQUEST]);
  await sql(
    `update approval_steps set status = 'pending', current_approvals = 0, actions = '[]' where id = $1`,
    [STEP],
  );
};

/** What is done on the side with a notice answers whether it was done, and throws nothing. */
const onNotice = (mark: (input: boolean) => Promise<unknown>) => async (input: boolean) => {
  // Everybody has notices of their own.
  await sql('update inbox_items set user_id = $2 where id = $1', [NOTICE, me()]);
  // A falsy answer becomes the error that React Native's `fetch` throws when the network is gone,
  // so a mark that was not made shows up as a failed press.
  if (!(await mark(input))) throw new TypeError('Network request failed');
};
/**
 * For marks without an opposite: the input is always `true`, the marking functions ignore it, and
 * `other` is null.
 */
const notice = (status: string, mark: () => Promise<unknown>) =>
  press<boolean>({
    row: ['inbox_items', NOTICE],
    one: [true, { status }],
    other: null,
    press: onNotice(mark),
  });

// Each entry names the row that a press changes. `one` pairs an input with the columns expected
// afterwards; `other` pairs a contrary input with what comes of it: columns where the later press
// counts, a message where it is refused.
testPresses(OASIS, [KHALID, LAYLA], {
  'decide a request': press<'approve' | 'reject'>({
    row: ['approval_steps', STEP],
    one: ['approve', { status: 'approved', current_approvals: 1 }],
    other: ['reject', 'Your earlier decision was recorded. The request is approved.'],
    // The step starts from 0 approvals, and one is expected to settle it though two people are
    // assigned. A rejection after that leaves it approved and is answered with the earlier
    // decision.
    press: (action) =>
      orThrow(takeApprovalAction({ instanceId: REQUEST, stepId: STEP, action, userId: me() })),
    before: reopen,
    undo: reopen,
  }),
  'decide a bill from its notice': press<typeof approveInvoice | typeof rejectInvoice>({
    row: ['vendor_bills', BILL],
    one: [rejectInvoice, { status: 'cancelled' }],
    other: [approveInvoice, 'no longer waiting for approval'],
    // Both functions get the same arguments, the reason included. Here the rejection comes first,
    // so it is the approval that finds the bill no longer waiting.
    press: (decide) => orThrow(decide({ invoiceId: BILL, userId: me(), companyId: OASIS, reason: 'Late' })),
    // The bill is inserted without a status, so it has to be made to wait before it can be
    // decided.
    before: () => sql(`update vendor_bills set status = 'pending_approval' where id = $1`, [BILL]),
  }),
  'decide a quote': press<typeof approveQuote>({
    row: ['quotes', QUOTE],
    one: [approveQuote, { status: 'accepted' }],
    other: [rejectQuote, DECIDED],
    press: (decide) => decide(QUOTE),
    // A decided quote would refuse the next decision with `DECIDED`, so it is set back to 'sent'
    // first.
    before: () => sql(`update quotes set status = 'sent' where id = $1`, [QUOTE]),
  }),
  'decide a purchase order': press<typeof approvePurchaseOrder>({
    row: ['purchase_orders', ORDER],
    one: [approvePurchaseOrder, { status: 'approved' }],
    other: [rejectPurchaseOrder, DECIDED],
    // Unlike the quote's decisions, these also take the user who decides.
    press: (decide) => decide(ORDER, me()),
    before: () => sql(`update purchase_orders set status = 'pending' where id = $1`, [ORDER]),
  }),
  'reject a leave': press<string>({
    row: ['wos_leave_applications', LEAVE],
    one: ['Stock-taking', { status: 'rejected', rejection_reason: 'Stock-taking' }],
    other: ['Too late', DECIDED],
    // The input is the reason itself, so the row shows whose press counted: 'Stock-taking' must
    // stay when 'Too late' is refused.
    press: (reason) => rejectLeave(LEAVE, me(), reason),
  }),
  'archive a notice': notice('archived', () => archiveInboxItem(NOTICE)),
  'dismiss a notice': notice('dismissed', () => dismissItem(NOTICE)),
  'act on a notice': notice('acted', () => markItemAsActed(NOTICE)),
  'open a notice': notice('read', () => markItemAsRead(NOTICE)),
  'mark all notices as read': notice('read', () => markAllAsRead()),
  'mark a notice as read or unread': press<boolean>({
    row: ['inbox_items', NOTICE],
    one: [false, { status: 'read' }],
    other: [true, { status: 'unread' }],
    press: onNotice((unread) => toggleItemReadStatus(NOTICE, unread)),
  }),
});
