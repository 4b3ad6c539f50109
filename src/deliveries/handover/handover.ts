/*
 * Alerts a company's cashiers that a driver is handing over cash. The role holders are looked up
 * first, the driver is taken out, and one alert for the rest is sent under a key derived from the
 * driver, the reference and the totals. A failure on the way comes back as a result with `sent:
 * false` and a reason, so a caller has to look at the result instead of catching.
 */
import { activeRoleHolders } from '@/app/access/people';
import { send } from '@/app/backend/commit/send';
import { messageOf } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { withTimeout } from '@/app/backend/requests';
import { noticeWrites } from '@/app/notifications/noticeWrites';
import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { TIME_LIMIT } from '../requests';

/**
 * Matches anywhere in a text and in either case, so "Senior Cashier" fits too.
 */
const CASHIER_ROLES = /cashier|finance|accountant/i;

interface Handover {
  companyId: string;
  driverId: string;
  driverName: string;
  amount: number;
  /** All that the driver has collected that day, by which a second handover of the same amount is another one. */
  collected: number;
  currency: string;
  referenceNumber: string;
}

export interface HandoverNotice {
  sent: boolean;
  recipientCount: number;
  reason?: string;
}

/** Tells the company's cashiers, once for a reference and its totals however often it is called. Never throws. */
export async function notifyCashHandover(handover: Handover): Promise<HandoverNotice> {
  const { companyId, driverId, driverName, amount, collected, currency, referenceNumber } = handover;
  try {
    const cashiers = await withTimeout(
      activeRoleHolders(companyId, CASHIER_ROLES),
      TIME_LIMIT,
      'notifyCashHandover roles',
    );
    // A driver who holds such a role himself is not told of his own handover.
    const recipients = cashiers.filter((id) => id !== driverId);
    // Caught below, so the caller gets this text as the reason.
    if (!recipients.length) throw new Error('No cashier/finance role holder found for this company');

    const alert = {
      company_id: companyId,
      source_user_id: driverId,
      type: 'alert',
      title: `Cash handover: ${driverName}`,
      message: `${driverName} is handing over ${formatCurrency(amount, currency)} — ref ${referenceNumber}`,
      entity_type: 'cod_handover',
      priority: 2,
      action_required: false,
      metadata: {
        reference_number: referenceNumber,
        amount,
        currency,
        driver_id: driverId,
        driver_name: driverName,
      },
    };
    // Equal inputs give an equal key. Handing over 500 of 500 collected and later another 500 of
    // 1000 gives two keys, since the second total differs.
    const key = derivedId(
      driverId,
      `handover ${referenceNumber} of ${roundToCents(amount)} of ${roundToCents(collected)}`,
    );
    await send(key, noticeWrites(alert, recipients));
    return { sent: true, recipientCount: recipients.length };
  } catch (error) {
    return { sent: false, recipientCount: 0, reason: messageOf(error, 'Unknown error') };
  }
}
