import { supabase } from '@/app/backend/client';
import { check, insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { isMissingColumn, isPassing } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { companyDay } from '@/app/company/tenantClock';

export interface NoteToPay {
  id: string;
  company_id: string;
  cod_collected: boolean | null;
  cod_collected_at: string | null;
  cod_collected_by: string | null;
  cod_collected_amount: number | null;
  invoice: { id: string; customer_id: string | null } | null;
}

interface Cash {
  amount: number;
  payment_method: string;
  collected_by_driver: string;
  collected_at?: string;
}

/** Whether payments can name the delivery that they come from. An older backend lacks the columns. */
export async function canNameDelivery(): Promise<boolean> {
  const columns = 'is_cod_payment, collected_by_driver, delivery_note_id';
  const { error } = await supabase.from('payments').select(columns).limit(0);
  if (isPassing(error)) throw error;
  return !isMissingColumn(error);
}

/** Makes sure that nobody has recorded cash for the note since it was read. Comes before its completion, which may mark the cash itself. */
export const checkCash = ({ id, company_id, cod_collected }: NoteToPay) =>
  check('delivery_notes', { id, company_id }, { cod_collected });

/**
 * Marks the cash on the note, and pays the invoice that the note names. The payment may be refused: the customer has his goods, and the
 * cashier settles what the note says.
 */
export function recordCODPayment(note: NoteToPay, cash: Cash, namesDelivery: boolean): Write[] {
  const { id, company_id, invoice, cod_collected } = note;
  const { amount, payment_method, collected_by_driver } = cash;
  // The same cash may be on the note already: from an earlier try, or marked by a backend that pays no invoice with it.
  const isThisCash = note.cod_collected_by === collected_by_driver && note.cod_collected_amount === amount;
  // A note holds one collection, which the cashier settles. A second one would be missing there, so it is refused.
  if (cod_collected && !isThisCash)
    throw new Error(
      'Cash is already recorded for this delivery. Tell the office what you handed over and collected',
    );
  // Cash that is on the note already keeps its time, by which its payment is known.
  const collected_at = (cod_collected && note.cod_collected_at) || cash.collected_at || nowIso();
  const collection = {
    cod_collected: true,
    cod_collected_amount: amount,
    cod_collected_at: collected_at,
    cod_collected_by: collected_by_driver,
    cod_payment_method: payment_method,
  };
  const mark = update('delivery_notes', { id, company_id }, { set: collection });
  if (!invoice) return [mark];
  const payment = {
    // The same cash is refused a second time. What is collected once the office has taken the delivery back is another payment.
    id: derivedId(id, `payment ${Date.parse(collected_at)}`),
    company_id,
    payment_type: 'received',
    entity_type: 'customer',
    entity_id: invoice.customer_id,
    invoice_id: invoice.id,
    amount,
    payment_date: companyDay(collected_at),
    payment_method,
    reference_number: `COD-${id.slice(0, 8)}`,
    notes: 'COD payment collected during delivery',
    status: 'completed',
    ...(namesDelivery && { is_cod_payment: true, collected_by_driver, delivery_note_id: id }),
  };
  return [mark, mayFail([insert('payments', payment)])];
}
