import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { isRefusal, Refusal } from '@/app/waiting/refusal';
import type { DeliveryNoteItemRecord, DeliveryNoteRecord } from '../records';
import { ask } from '../requests';
import { isCompleted } from '../statusRules';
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

/** This proof came too late: only its cash can still count. */
export class CompletedOtherwise extends Refusal {
  constructor(
    readonly status: string,
    reason = 'This delivery was already completed with another proof',
  ) {
    super(reason);
  }
}

const BOOKED_IN_PART =
  'A colleague has booked a part of this delivery with another proof. Tell the office what you handed over';

interface Sending {
  /** The note's status, where an earlier sending has completed it: only the cash is left. */
  completedAs?: string;
  /** Hears of the completion before the cash is recorded. */
  onCompleted?: (status: string) => Promise<void>;
}

/** Completes the note and records its cash. Safe to repeat until it succeeds. */
export async function completeDelivery(
  input: DeliveryCompletionInput,
  { completedAs, onCompleted }: Sending = {},
): Promise<{ success: true; status: string }> {
  const status = completedAs ?? (await completeNote(input));
  if (!completedAs) await onCompleted?.(status);
  await recordCash(input);
  return { success: true, status };
}

/** Answers the note's new status, also where an earlier sending of this proof turns out to have completed it. */
async function completeNote(input: DeliveryCompletionInput): Promise<string> {
  try {
    return await callProcedure(input);
  } catch (error) {
    const note = await readCompletion(input).catch((unread) => {
      // A no that can't be checked may only mean that an earlier sending got through.
      throw isRefusal(error) ? unread : error;
    });
    if (note && isCompleted(note.status)) {
      if (holds(note, input)) return note.status;
      throw new CompletedOtherwise(note.status, note.status === 'partial' ? BOOKED_IN_PART : undefined);
    }
    // A failed delivery takes no proof once its goods went out again or its order was cancelled.
    if (note?.status === 'failed' && isRefusal(error))
      throw new CompletedOtherwise(note.status, messageOf(error));
    console.error('Error completing delivery:', error);
    throw error;
  }
}

type Completion = DeliveryNoteRecord & { items: DeliveryNoteItemRecord[] };

const readCompletion = ({ delivery_id, company_id }: DeliveryCompletionInput) =>
  ask<Completion | null>(
    'readCompletion',
    supabase
      .from('delivery_notes')
      .select('*, items:delivery_note_items(*)')
      .match({ id: delivery_id, company_id })
      .maybeSingle(),
  );

/** Whether the note was completed with just this proof. What the backend doesn't store can't tell them apart. */
function holds(note: Completion, input: DeliveryCompletionInput): boolean {
  const same = (stored: unknown, sent: unknown) =>
    stored === undefined || JSON.stringify(stored || null) === JSON.stringify(sent || null);
  const photos = input.photo_urls?.length ? input.photo_urls : null;
  return (
    same(note.delivered_by, input.driver_id) &&
    same(note.receiver_name, input.receiver_name) &&
    same(note.signature_url, input.signature_url) &&
    same(note.photo_urls, photos) &&
    brought(input).every(({ item_id, qty_delivered }) =>
      note.items.some((line) => line.id === item_id && Number(line.delivered_quantity) === qty_delivered),
    )
  );
}

/** Nothing for a delivery in full. */
const brought = ({ partial_delivery, delivered_items }: DeliveryCompletionInput) =>
  (partial_delivery && delivered_items) || [];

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
  const items = brought(input);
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
