import { supabase } from '@/app/backend/client';
import { fallBackOn, isDuplicate, isMissingColumn } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { getTenantTimezone, tenantDate } from '@/app/company/tenantClock';
import { Refusal } from '@/app/waiting/refusal';
import { formatCurrency, toCents } from '@/ui/amounts/money';
import type { DeliveryNoteRecord } from '../records';
import { ask } from '../requests';

export interface CodPaymentInput {
  delivery_note_id: string;
  company_id: string;
  /** Without one, the note's own is paid. */
  invoice_id?: string | null;
  amount: number;
  payment_method: string;
  collected_by_driver: string;
  /** When the driver took the money, which can be days before it is sent. Now, if left out. */
  collected_at?: string;
  reference_number?: string;
  notes?: string;
}

const COLLECTION = 'invoice_id, cod_collected_amount, cod_collected_at, cod_collected_by, cod_payment_method';
type Collection = Pick<
  DeliveryNoteRecord,
  'invoice_id' | 'cod_collected_amount' | 'cod_collected_at' | 'cod_collected_by' | 'cod_payment_method'
>;

/**
 * Marks the cash on the note and pays it to the note's invoice. Safe to repeat from any point, and throws until both are done.
 * Answers the payment's id; null where there is no invoice to pay.
 */
export async function recordCODPayment(input: CodPaymentInput): Promise<string | null> {
  const collection = await markCollected(input).catch(logged('Error updating delivery note COD status:'));
  const invoiceId = input.invoice_id || collection.invoice_id;
  const amount = Number(collection.cod_collected_amount);
  const paymentId = invoiceId && amount > 0 ? await payOnce(input, collection, invoiceId) : null;
  // A note holds one collection. Money that differs from it must not pass as recorded.
  if (toCents(amount) !== toCents(input.amount)) {
    throw new Refusal(`A collection of ${formatCurrency(amount)} is already recorded for this delivery`);
  }
  return paymentId;
}

const logged = (words: string) => (error: unknown) => {
  console.error(words, error);
  throw error;
};

/** Answers the note's collection: this one, or the one that was there. */
async function markCollected(input: CodPaymentInput): Promise<Collection> {
  const note = { id: input.delivery_note_id, company_id: input.company_id };
  const [marked] = await ask<Collection[]>(
    'recordCODPayment',
    supabase
      .from('delivery_notes')
      .update({
        cod_collected: true,
        cod_collected_amount: input.amount,
        cod_collected_at: input.collected_at ?? nowIso(),
        cod_collected_by: input.collected_by_driver,
        cod_payment_method: input.payment_method,
      })
      .match(note)
      .not('cod_collected', 'is', true)
      .select(COLLECTION),
  );
  return (
    marked ?? ask('recordCODPayment', supabase.from('delivery_notes').select(COLLECTION).match(note).single())
  );
}

async function payOnce(input: CodPaymentInput, collection: Collection, invoiceId: string): Promise<string> {
  const { delivery_note_id, company_id } = input;
  const id = derivedId(delivery_note_id, 'cash on delivery');
  const paid = await findPayment(input);
  if (paid) return paid;

  const invoice = await ask<{ customer_id: string | null }>(
    'recordCODPayment invoice',
    supabase.from('invoices').select('customer_id').match({ id: invoiceId, company_id }).single(),
  ).catch(logged('Error fetching invoice:'));
  const payment = {
    id,
    company_id,
    payment_type: 'received',
    entity_type: 'customer',
    entity_id: invoice.customer_id,
    invoice_id: invoiceId,
    amount: collection.cod_collected_amount,
    payment_date: tenantDate(new Date(collection.cod_collected_at ?? Date.now()), getTenantTimezone()),
    payment_method: collection.cod_payment_method || 'cash',
    reference_number: input.reference_number || `COD-${delivery_note_id.slice(0, 8)}`,
    notes: input.notes || 'COD payment collected during delivery',
    status: 'completed',
  };
  const newerColumns = {
    is_cod_payment: true,
    collected_by_driver: collection.cod_collected_by,
    delivery_note_id,
  };
  const insert = (row: object) => ask('recordCODPayment insert', supabase.from('payments').insert(row));
  await insert({ ...payment, ...newerColumns })
    .catch(fallBackOn(isMissingColumn, () => insert(payment)))
    // Another sending came first.
    .catch((error) => isDuplicate(error) || logged('Error creating payment record:')(error));
  return id;
}

/** Where payments can't name their note, the payment's own id keeps a second one out. */
async function findPayment({ delivery_note_id, company_id }: CodPaymentInput): Promise<string | undefined> {
  const payments = await ask<{ id: string }[]>(
    'recordCODPayment look-up',
    supabase.from('payments').select('id').match({ delivery_note_id, company_id }).limit(1),
  ).catch(fallBackOn(isMissingColumn, () => []));
  return payments[0]?.id;
}
