import { always, commit } from '@/app/backend/commit/commit';
import { callForSuccess } from '@/app/backend/commit/writes';
import { isEmptyAnswer, messageOf } from '@/app/backend/failures';
import { closeNotices } from '@/app/notifications/noticeWrites';
import type { InboxActionResult } from './inboxRecords';

interface Actor {
  userId: string;
  companyId: string;
}

interface InboxAction extends Actor {
  actionType: string;
  entityType: string;
  entityId: string;
  payload?: Record<string, unknown>;
  /** As in a `Press`: `always` for what adds something, such as a payment. */
  counts?: typeof always;
}

/** Has the backend act on the record that a notice is about. Never throws. */
async function executeInboxAction(action: InboxAction): Promise<InboxActionResult> {
  const { actionType, entityType, entityId, userId, companyId, payload = {}, counts } = action;
  try {
    const press = { on: [entityType, entityId], typed: { [actionType]: payload }, counts } as const;
    const [answer] = await commit<[InboxActionResult]>(press, [
      callForSuccess('execute_inbox_action', {
        p_action_type: actionType,
        p_entity_type: entityType,
        p_entity_id: entityId,
        p_user_id: userId,
        p_company_id: companyId,
        p_payload: payload,
      }),
      closeNotices(companyId, entityId),
    ]);
    return answer;
  } catch (error) {
    console.error('Error executing an inbox action:', error);
    const words = isEmptyAnswer(error) ? 'No response from server' : '';
    return { success: false, message: messageOf(error, words), cause: error };
  }
}

type OnInvoice = Actor & { invoiceId: string };

export const approveInvoice = ({ invoiceId, notes, ...actor }: OnInvoice & { notes?: string }) =>
  executeInboxAction({
    ...actor,
    actionType: 'approve_invoice',
    entityType: 'invoice',
    entityId: invoiceId,
    payload: { notes },
  });

export const rejectInvoice = ({ invoiceId, reason, ...actor }: OnInvoice & { reason: string }) =>
  executeInboxAction({
    ...actor,
    actionType: 'reject_invoice',
    entityType: 'invoice',
    entityId: invoiceId,
    payload: { reason },
  });

/** No screen uses it yet. */
export const recordPayment = ({
  invoiceId,
  userId,
  companyId,
  ...payload
}: OnInvoice & { amount: number; paymentMethod: string; referenceNumber?: string; receiptPhoto?: string }) =>
  executeInboxAction({
    userId,
    companyId,
    actionType: 'record_payment',
    entityType: 'invoice',
    entityId: invoiceId,
    payload,
    counts: always,
  });

/** No screen uses it yet. */
export const markDeliveryComplete = ({
  orderId,
  userId,
  companyId,
  ...payload
}: Actor & { orderId: string; deliveryNotes?: string; photoProof?: string }) =>
  executeInboxAction({
    userId,
    companyId,
    actionType: 'complete_delivery',
    entityType: 'sales_order',
    entityId: orderId,
    payload,
  });
