import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { isRefusal, Refusal } from '@/app/waiting/refusal';
import { ask } from '../requests';
import { isCompleted } from '../statusRules';
import { readNoteState } from '../stops/noteState';
import { recordCODPayment } from './codPayment';

export interface DeliveryCompletionInput {
  delivery_id: string;
  /** Who completes the note and collects the cash. */
  driver_id: string;
  company_id: string;
  invoice_id?: string | null;
  signature_url?: string;
  photo_urls?: string[];
  delivery_notes?: string;
  receiver_name: string;
  cod_amount?: number;
  cod_payment_method?: string;
  /** When the cash was taken; now, if left out. */
  collected_at?: string;
  partial_delivery: boolean;
  delivered_items?: { item_id: string; qty_delivered: number }[];
  delivery_location_lat?: number;
  delivery_location_lng?: number;
}

/** The note is completed, with this status, and its cash is still to be recorded. */
export class CashNotRecorded extends Error {
  constructor(
    readonly completedAs: string,
    cause: unknown,
  ) {
    super(messageOf(cause), { cause });
  }
}

/** Completes the note and records its cash. Safe to repeat; throws `CashNotRecorded` when only the cash is missing. */
export async function completeDelivery(
  input: DeliveryCompletionInput,
): Promise<{ success: true; status: string }> {
  const status = await completeNote(input);
  await recordCash(input).catch((error) => {
    console.error('COD payment recording failed (delivery already completed):', error);
    throw new CashNotRecorded(status, error);
  });
  return { success: true, status };
}

/** Answers the note's new status. A note that turns out to be completed is done, whatever became of the call. */
export async function completeNote(input: DeliveryCompletionInput): Promise<string> {
  try {
    return await callProcedure(input);
  } catch (error) {
    const note = await readNoteState(input.delivery_id, input.company_id).catch((unread) => {
      // A no that can't be checked may only mean that an earlier sending got through.
      throw isRefusal(error) ? unread : error;
    });
    if (note && isCompleted(note.status)) return note.status;
    console.error('Error completing delivery:', error);
    throw error;
  }
}

export async function recordCash(input: DeliveryCompletionInput): Promise<void> {
  if (!input.cod_amount || input.cod_amount < 0) return;
  await recordCODPayment({
    delivery_note_id: input.delivery_id,
    company_id: input.company_id,
    invoice_id: input.invoice_id,
    amount: input.cod_amount,
    payment_method: input.cod_payment_method || 'cash',
    collected_by_driver: input.driver_id,
    collected_at: input.collected_at,
  });
}

async function callProcedure(input: DeliveryCompletionInput): Promise<string> {
  const items = input.partial_delivery ? (input.delivered_items ?? []) : [];
  const answer = await ask<{ success?: boolean; status?: string; error?: string } | null>(
    'completeDelivery',
    supabase.rpc('complete_delivery_note', {
      p_company_id: input.company_id,
      p_dn_id: input.delivery_id,
      p_actor: input.driver_id,
      p_items: items.length
        ? items.map(({ item_id, qty_delivered }) => ({ item_id, qty: qty_delivered }))
        : null,
      p_signature_url: input.signature_url || null,
      p_photo_urls: input.photo_urls?.length ? input.photo_urls : null,
      p_proof_notes: input.delivery_notes || null,
      p_receiver_name: input.receiver_name || null,
      p_location_lat: input.delivery_location_lat ?? null,
      p_location_lng: input.delivery_location_lng ?? null,
    }),
    'Failed to complete delivery',
  );
  if (answer?.success === true) return answer.status || 'delivered';
  const reason = answer?.error || 'complete_delivery_note returned no result';
  throw answer?.success === false ? new Refusal(reason) : new Error(reason);
}
