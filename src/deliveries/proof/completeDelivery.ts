import { supabase } from '@/app/backend/client';
import { send } from '@/app/backend/commit/send';
import { callForSuccess, check, update, type Write } from '@/app/backend/commit/writes';
import { derivedId, newId } from '@/app/backend/ids';
import { dataOf } from '@/app/backend/requests';
import { canAssign } from '../statusRules';
import { canNameDelivery, checkCash, type NoteToPay, recordCODPayment } from './codPayment';

interface DeliveryCompletionInput {
  delivery_id: string;
  /** Who completes the note and collects the cash. */
  driver_id: string;
  company_id: string;
  signature_url?: string;
  photo_urls?: string[];
  delivery_notes?: string;
  receiver_name: string;
  cod_amount?: number;
  cod_payment_method?: string;
  /** When the cash was taken, which can be days before it is sent. Now, if left out. */
  collected_at?: string;
  partial_delivery: boolean;
  delivered_items?: { item_id: string; qty_delivered: number }[];
  delivery_location_lat?: number;
  delivery_location_lng?: number;
}

/** The delivery was completed or called off meanwhile, or the customer got his goods with another one. */
class ClosedMeanwhile extends Error {
  constructor(readonly note: NoteToPay) {
    super('This delivery was already closed without this proof. Tell the office what you handed over');
  }
}

/** The same, but the driver's cash is in the books now. */
export class OnlyCashRecorded extends Error {}

/**
 * Completes a note with its proof and its cash, in one commit. The proof's own key makes it safe to send again. Where the delivery was
 * closed meanwhile the cash is recorded alone: the driver holds it, and the cashier has to ask him for it.
 */
export async function completeDelivery(
  input: DeliveryCompletionInput,
  key = newId(),
): Promise<{ success: true; status: string }> {
  const answers = await send(key, () => completionWrites(input)).catch(async (error) => {
    if (!error.message) throw new Error('complete_delivery_note returned no result');
    if (!(error instanceof ClosedMeanwhile) || !hasCash(input)) throw error;
    const { id, company_id } = error.note;
    await send(derivedId(key, 'cash alone'), async () => [
      checkCash(error.note),
      ...recordCODPayment(error.note, cashOf(input), await canNameDelivery()),
      // The cashier's lists go by the note's driver.
      update('delivery_notes', { id, company_id }, { set: { driver_id: input.driver_id } }),
    ]);
    throw new OnlyCashRecorded(`The cash is recorded. ${error.message}`);
  });
  const answer = (answers as Completion[]).find((one) => one?.success);
  return { success: true, status: answer?.status || 'delivered' };
}

type Completion = { success?: boolean; status?: string } | null;

const hasCash = ({ cod_amount = 0 }: DeliveryCompletionInput) => cod_amount > 0;

const cashOf = (input: DeliveryCompletionInput) => ({
  amount: input.cod_amount ?? 0,
  payment_method: input.cod_payment_method || 'cash',
  collected_by_driver: input.driver_id,
  collected_at: input.collected_at,
});

interface Note extends NoteToPay {
  status: string;
  started_at: string | null;
  order: { id: string; status: string } | null;
  items: {
    id: string;
    ordered_quantity: number;
    sold: { id: string; quantity: number; quantity_delivered: number | null } | null;
  }[];
}

/**
 * Lets a delivery go on that the office, or the driver himself, has called failed or taken back since he was at the door, or that another
 * driver has started since: the customer has signed for the goods, and the cashier asks the note's driver for the cash. It can't where the
 * goods would count twice.
 */
function resumption(
  note: Note,
  { driver_id, delivered_items, collected_at }: DeliveryCompletionInput,
): Write[] {
  const { id, company_id, status, started_at, order, items } = note;
  const isUnderWay = status === 'in_transit';
  if (isUnderWay && !(Date.parse(started_at ?? '') > Date.parse(collected_at ?? ''))) return [];
  const isOwed = items.every(({ id: line, ordered_quantity, sold }) => {
    const brought =
      delivered_items?.find(({ item_id }) => item_id === line)?.qty_delivered ?? ordered_quantity;
    return !sold || brought <= sold.quantity - (sold.quantity_delivered ?? 0);
  });
  if (!(isUnderWay || status === 'failed' || canAssign(status)) || order?.status === 'cancelled' || !isOwed)
    throw new ClosedMeanwhile(note);
  return [
    ...items.flatMap(({ sold }) =>
      sold
        ? check('sales_order_items', { id: sold.id }, { quantity_delivered: sold.quantity_delivered })
        : [],
    ),
    update(
      'delivery_notes',
      { id, company_id },
      { set: { status: 'in_transit', driver_id }, was: { status } },
    ),
  ];
}

async function completionWrites(input: DeliveryCompletionInput): Promise<Write[]> {
  const { delivery_id, company_id, driver_id, partial_delivery, delivered_items = [] } = input;
  const [note, namesDelivery] = await Promise.all([
    dataOf<Note | null>(
      supabase
        .from('delivery_notes')
        .select(`id, company_id, status, started_at, cod_collected, cod_collected_at, cod_collected_by, cod_collected_amount, invoice:invoices(id, customer_id), order:sales_orders(id, status),
        items:delivery_note_items(id, ordered_quantity, sold:sales_order_items(id, quantity, quantity_delivered))`)
        .match({ id: delivery_id, company_id })
        .maybeSingle(),
    ),
    hasCash(input) && canNameDelivery(),
  ]);
  if (!note) throw new Error('Delivery note not found');
  const resumed = resumption(note, input);
  const completion = callForSuccess('complete_delivery_note', {
    p_company_id: company_id,
    p_dn_id: delivery_id,
    p_actor: driver_id,
    p_items:
      partial_delivery && delivered_items.length
        ? delivered_items.map(({ item_id, qty_delivered }) => ({ item_id, qty: qty_delivered }))
        : null,
    p_signature_url: input.signature_url || null,
    p_photo_urls: input.photo_urls?.length ? input.photo_urls : null,
    p_proof_notes: input.delivery_notes || null,
    p_receiver_name: input.receiver_name || null,
    p_location_lat: input.delivery_location_lat ?? null,
    p_location_lng: input.delivery_location_lng ?? null,
  });
  const payment = hasCash(input) ? recordCODPayment(note, cashOf(input), namesDelivery) : [];
  return [
    // The order before the note, as the backend's procedures lock them.
    ...(note.order ? [check('sales_orders', { id: note.order.id }, { status: note.order.status })] : []),
    checkCash(note),
    ...resumed,
    completion,
    ...payment,
  ];
}
