import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { formatCurrency, toCents } from '@/ui/amounts/money';
import { ask, askAll } from '../requests';

interface Handover {
  companyId: string;
  driverId: string;
  driverName: string;
  amount: number;
  currency: string;
  referenceNumber: string;
}

export interface HandoverNotice {
  sent: boolean;
  recipientCount: number;
  reason?: string;
}

/** Tells the company's cashiers, once for a reference and total however often it is called. Never throws. */
export async function notifyCashHandover(handover: Handover): Promise<HandoverNotice> {
  const { companyId, driverId, driverName, amount, currency, referenceNumber } = handover;
  try {
    const roles = await askAll<{ id: string; user_id: string | null; role_name: string | null }>(
      'notifyCashHandover roles',
      () => supabase.from('user_roles').select('id, user_id, role_name').eq('company_id', companyId),
    );
    const cashiers = roles.filter(({ role_name }) => /cashier|finance|accountant/i.test(role_name ?? ''));
    const recipients = [...new Set(cashiers.map(({ user_id }) => user_id))].filter(
      (id) => id && id !== driverId,
    );
    if (!recipients.length) throw new Error('No cashier/finance role holder found for this company');

    const alerts = recipients.map((user_id) => ({
      id: derivedId(driverId, `handover ${referenceNumber} of ${toCents(amount)} to ${user_id}`),
      company_id: companyId,
      user_id,
      source_user_id: driverId,
      type: 'alert',
      title: `Cash handover: ${driverName}`,
      message: `${driverName} is handing over ${formatCurrency(amount, currency)} — ref ${referenceNumber}`,
      entity_type: 'cod_handover',
      priority: 2,
      action_required: false,
      status: 'unread',
      metadata: {
        reference_number: referenceNumber,
        amount,
        currency,
        driver_id: driverId,
        driver_name: driverName,
      },
    }));
    await ask(
      'notifyCashHandover insert',
      supabase.from('inbox_items').upsert(alerts, { ignoreDuplicates: true }),
    );
    return { sent: true, recipientCount: recipients.length };
  } catch (error) {
    return { sent: false, recipientCount: 0, reason: messageOf(error, 'Unknown error') };
  }
}
