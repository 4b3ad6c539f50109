import { supabase } from '@/app/backend/client';
import { isInDoubt, messageOf, notKnown } from '@/app/backend/failures';
import type { InboxActionResult } from './inboxRecords';

interface Actor {
  userId: string;
  companyId: string;
}

/** Has the backend act on the record that a notice is about. Never throws. */
export async function executeInboxAction(
  action: Actor & {
    actionType: string;
    entityType: string;
    entityId: string;
    payload?: Record<string, unknown>;
  },
): Promise<InboxActionResult> {
  try {
    const { data, error } = await supabase.rpc('execute_inbox_action', {
      p_action_type: action.actionType,
      p_entity_type: action.entityType,
      p_entity_id: action.entityId,
      p_user_id: action.userId,
      p_company_id: action.companyId,
      p_payload: action.payload ?? {},
    });
    if (!error) return data ?? { success: false, message: 'No response from server' };
    const message = isInDoubt(error) ? notKnown('this was done') : messageOf(error, 'Action failed');
    return { success: false, message };
  } catch (error) {
    console.error('Error executing an inbox action:', error);
    return { success: false, message: 'Failed to execute action. Please try again.' };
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
  });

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
