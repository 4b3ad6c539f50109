import { useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency, roundToCoin } from '@/ui/amounts/money';
import { withoutTraces } from '@/ui/amounts/sums';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import { dotted } from '@/ui/words';
import { type DeliveryDetail, fetchDeliveryDetail } from '../details/deliveryDetail';
import { type DeliveryDetailItem, type Mark, unansweredMarks } from '../notes/noteLines';
import { positionIfAny } from '../notes/positionIfAny';
import { type PodAnswer, submitPOD } from '../proof/podQueue';
import type { PodSubmission } from '../proof/podStore';
import { sendWaitingProofs } from '../proof/sendWaitingProofs';

/** A note as the screen that opens the form knows it. */
type NoteToDeliver = Pick<
  DeliveryDetail,
  'id' | 'delivery_number' | 'cod_required' | 'cod_collected' | 'cod_amount' | 'items'
>;

/** What the driver got from the customer. */
export interface Cash {
  /** Null while no amount can be read. */
  amount: number | null;
  method: string;
}

/** How long to wait for the note. The driver can't complete the delivery before, so this is short. */
const READ_LIMIT = 4_000;

interface Start {
  /** The sheet has no check box for a part delivery, so there the quantities tell. Its cash isn't collected until the driver says so. */
  isSheet: boolean;
  onSent: (answer: PodAnswer) => void;
}

export type ProofForm = ReturnType<typeof useProofForm>;

/** The form that completes a delivery at the customer's door, for `DeliverySheet` and `DeliveryCompletionScreen`. */
export function useProofForm(given: NoteToDeliver, { isSheet, onSent }: Start) {
  const { user, companyId } = useAuth();
  const [unanswered, setUnanswered] = useState<Mark[]>([]);
  // The customer may have paid at the till since the screen before was read, and items may have been marked. Without an answer the
  // form shows what that screen knew.
  const read = useRead({
    question: ['deliveries', 'to hand over', companyId, given.id],
    read: async () => {
      // Before the note, which tells of those that are answered meanwhile.
      setUnanswered(await unansweredMarks());
      return withTimeout(fetchDeliveryDetail(given.id, companyId ?? ''), READ_LIMIT);
    },
    enabled: !!companyId,
    fresh: true,
    logAs: 'Error loading what is to be handed over:',
  });
  const note = read.data ?? given;
  // What was marked on the details screen counts, whether or not an answer came.
  const items = note.items.map((item) => ({ ...item, ...unanswered.find(({ id }) => id === item.id) }));
  const isCancelled = read.data?.status === 'cancelled';
  /** Not every backend lowers the cash on the note when its invoice is paid at the till. */
  const isInvoicePaid = read.data?.invoice?.status === 'paid';
  const isCashDue = !isCancelled && !!note.cod_required && !note.cod_collected;

  const [receiver, setReceiver] = useState('');
  const [signature, setSignature] = useState<string | null>(null);
  const [photos, setPhotos] = useState<string[]>([]);
  const [collected, setCollected] = useState(!isSheet);
  const [enteredCash, setCash] = useState<Cash>();
  const [chosenPartial, setPartial] = useState<boolean>();
  const [quantities, setQuantities] = useState<Record<string, number>>({});
  const [notes, setNotes] = useState('');

  const due = note.cod_amount ?? 0;
  const cash = enteredCash ?? { amount: due, method: 'cash' };
  // Once a line is marked as handed over on the details screen, all count as they stand there: one at 0 stays in the van. Without any
  // such mark, whole lines are handed over, but for those taken back with "Undo".
  const isAnyMarked = items.some(({ delivered_qty }) => delivered_qty > 0);
  const quantityAtStart = (item: DeliveryDetailItem) =>
    isAnyMarked || item.is_marked ? item.delivered_qty : item.quantity;
  // The details show a mark without an answer as 0. Beside a marked line that reads as left in the van, so the quantities have to be seen.
  const isPartInDetails =
    given.items.some(({ delivered_qty }) => delivered_qty > 0) &&
    given.items.some(({ delivered_qty, quantity }) => delivered_qty < quantity);
  const startsPartial = isPartInDetails || items.some((item) => quantityAtStart(item) < item.quantity);
  const quantityOf = (item: DeliveryDetailItem) => quantities[item.id] ?? quantityAtStart(item);
  const partial = isSheet
    ? items.some((item) => quantityOf(item) < item.quantity)
    : (chosenPartial ?? startsPartial);
  /** The question that the driver has answered with "Yes". If that press didn't complete the delivery, the next one doesn't ask again. */
  const agreed = useRef('');
  const handedOver = (item: DeliveryDetailItem) => (partial ? quantityOf(item) : item.quantity);
  /** As much of that as can have been in the van. */
  const brought = (item: DeliveryDetailItem) =>
    Math.min(handedOver(item), withoutTraces(item.quantity - item.awaited_qty));

  /** Asks about goods that have not come yet or were called off. "No" takes them out of the quantities, for the next press. */
  async function confirmAwaited(): Promise<boolean> {
    const awaited = items.filter((item) => handedOver(item) > brought(item));
    // Whoever brings nothing else has them: not every company receives made-to-order goods in the app.
    if (!awaited.length || !items.some((item) => brought(item) > 0)) return true;
    const names = awaited.map(
      (item) => `${withoutTraces(handedOver(item) - brought(item))} × “${item.product_name}”`,
    );
    const question = `Did you hand over ${dotted(...names)} as well? As far as the app knows, that is still to come or was called off. “No” takes it off this delivery: then complete it again.`;
    if (agreed.current === question || (await confirm('Handed Over Too?', question, 'Yes'))) {
      agreed.current = question;
      return true;
    }
    setQuantities(Object.fromEntries(items.map((item) => [item.id, brought(item)])));
    setPartial(true);
    return false;
  }

  const [submit, submitting] = useSingleRun(async () => {
    if (!companyId || !user) return showAlert('Error', 'Missing required information');
    // The office may have opened it again since, and then its cash is due.
    if (isCancelled) return read.refresh({ quiet: true });
    const codCollected = isCashDue && collected;
    const codAmount = codCollected && cash.amount !== null ? roundToCoin(cash.amount) : null;
    // Without a network the customer may have paid at the till meanwhile, so 0 is possible too. It always is on the sheet, since that has
    // no "Not Collected".
    const mayBeNothing = read.status === 'failed' || isSheet;
    if (codCollected && (codAmount === null || (!codAmount && !mayBeNothing)))
      return showAlert('Invalid Amount', 'Please enter a valid COD amount');
    if (!(await confirmAwaited())) return;
    // Asks when more than due was typed, since the cashier later settles exactly this amount. Less than 1 over is taken as
    // rounding. The screen starts with "Collect Payment" below what is in view, so there it also asks when the invoice is paid.
    const owed = isInvoicePaid && !isSheet ? 0 : due;
    const question = `${formatCurrency(owed)} is due. Did you collect ${formatCurrency(codAmount ?? 0)}?`;
    if (
      codAmount &&
      codAmount >= roundToCoin(owed) + 1 &&
      !(await confirm('More Than Is Due', question, 'Yes'))
    )
      return;
    const proof: PodSubmission = {
      companyId,
      driverId: user.id,
      deliveryId: note.id,
      deliveryNumber: note.delivery_number,
      partialDelivery: partial,
      items: partial ? items.map((item) => ({ itemId: item.id, qtyDelivered: quantityOf(item) })) : null,
      receiverName: receiver.trim(),
      codRequired: isCashDue,
      codCollected,
      codAmount,
      codPaymentMethod: codCollected ? cash.method : null,
      signatureDataUrl: signature,
      photoLocalUris: photos,
      notes: notes || undefined,
    };
    const here = await positionIfAny('Could not get delivery location:');
    const located = { deliveryLocationLat: here?.latitude, deliveryLocationLng: here?.longitude };
    let answer: PodAnswer;
    try {
      answer = await submitPOD({ ...proof, ...located });
    } catch (error) {
      console.error('Error completing delivery:', error);
      // Its cash may be recorded already, or no longer be due. The next press has to go by that.
      read.retry();
      return showAlert('Error', messageOf(error, 'Failed to complete delivery. Please try again.'));
    }
    onSent(answer);
    void sendWaitingProofs();
  });

  return {
    items,
    /** Whether to show the cash fields: also when a payment was made or taken back since the list was read. */
    hasCash: !isCancelled && (given.cod_required || note.cod_required),
    isCashDue,
    isInvoicePaid,
    isCancelled,
    read,
    quantityOf,
    startsPartial,
    step: (item: DeliveryDetailItem, by: number) =>
      setQuantities((all) => ({
        ...all,
        [item.id]: Math.min(item.quantity, Math.max(0, withoutTraces(quantityOf(item) + by))),
      })),
    partial,
    setPartial,
    receiver,
    setReceiver,
    signature,
    setSignature,
    photos,
    setPhotos,
    collected,
    setCollected,
    cash,
    setCash,
    notes,
    setNotes,
    submit,
    submitting,
  };
}
