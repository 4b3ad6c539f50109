/*
 * Holds what the driver enters to complete a delivery online, and sends it. On submission the
 * entries are checked first; then the position is looked up while the pictures upload, and only
 * after both is the delivery completed. The driver may go on without pictures that failed, or
 * return to the form with all entries kept. Uploaded addresses are remembered as long as the form
 * is mounted, so a further try sends only what is lacking.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { choose } from '@/ui/asking/ChoiceSheet';
import { useSingleRun } from '@/ui/useSingleRun';
import { counted } from '@/ui/words';
import { type DeliveryDetail, type DeliveryDetailItem, isItemDone } from '../details/deliveryDetail';
import { readCollected, stepped } from '../evidence/entries';
import { alertInvalidAmount, type Cash } from '../evidence/ProofFields';
import { positionIfAny } from '../stops/positionIfAny';
import { readDeliveriesAgain } from '../stops/readDeliveriesAgain';
import { completeOnline, uploadPictures } from './completeOnline';

/**
 * Taken from the hook itself, so a change to what it returns reaches the components that use this
 * type.
 */
export type Completion = ReturnType<typeof useCompletion>;

/** What is entered to complete a note online, and its sending. */
export function useCompletion(delivery: DeliveryDetail) {
  const { user, companyId } = useAuth();
  const leave = useLeaveScreen();
  const items = delivery.items ?? [];
  // What was marked on the details screen holds here too.
  const wasMarked = items.some((item) => item.delivered_qty > 0);
  const [receiver, setReceiver] = useState('');
  const [signature, setSignature] = useState<string | null>(null);
  const [photos, setPhotos] = useState<string[]>([]);
  // Starts from what the note demands, but the driver can change it. When it is off, neither an
  // amount nor a method is sent.
  const [collecting, setCollecting] = useState(!!delivery.cod_required);
  // The amount is kept as text while it is edited and is parsed on submission. A note without an
  // amount starts at "0".
  const [cash, setCash] = useState<Cash>({ amount: String(delivery.cod_amount ?? 0), method: 'cash' });
  // Decides on submission whether quantities are sent: when false, `delivered_items` is left out,
  // even if some were changed with `step`.
  const [partial, setPartial] = useState(wasMarked && !items.every(isItemDone));
  const [quantities, setQuantities] = useState<Record<string, number>>({});
  const [notes, setNotes] = useState('');
  // Made once and changed in place by `uploadPictures`. It has to outlive a single submission, or
  // another press would upload the same pictures again.
  const [uploaded] = useState(() => new Map<string, string>());

  // The driver's entry wins. Otherwise, once any line is marked, an unmarked one counts as 0; with
  // no marks at all, each counts in full. Two lines of 2 and 1, with only the first marked at 2,
  // give 2 and 0; without the mark they give 2 and 1.
  const quantityOf = (item: DeliveryDetailItem) =>
    quantities[item.id] ?? (wasMarked ? item.delivered_qty : item.quantity);

  /** Null when the driver would rather go back to the form. */
  async function uploadOrAsk(company: string) {
    // Goes round until nothing is lacking or the driver stops trying. If one of three photos
    // fails, "Try again" uploads only that one, since the other two are in `uploaded`.
    for (;;) {
      const { urls, lacksSignature, lackingPhotos } = await uploadPictures(
        delivery.id,
        company,
        { signature, photos },
        uploaded,
      );
      const lacking = [
        lacksSignature && 'the signature',
        lackingPhotos && counted(lackingPhotos, 'photo'),
      ].filter(Boolean);
      if (!lacking.length) return urls;
      const answer = await choose({
        title: 'Upload Failed',
        message: `Could not upload ${lacking.join(' and ')}.`,
        options: [
          { label: 'Try again', value: 'again' },
          { label: 'Complete anyway', value: 'anyway' },
        ],
      });
      // "Complete anyway" goes on with the addresses that did arrive; closing the sheet without a
      // choice gives null.
      if (answer !== 'again') return answer ? urls : null;
    }
  }

  const [handleCompleteDelivery, busy] = useSingleRun(async () => {
    if (!companyId || !user) return showAlert('Error', 'Missing required information');
    if (!receiver.trim()) return showAlert('Received By Required', 'Please enter who received the delivery');
    // Undefined means that no cash is collected, null that the entered amount can't be used. Only
    // null stops the submission.
    const amount = collecting ? readCollected(cash.amount) : undefined;
    if (amount === null) return alertInvalidAmount();
    try {
      const [position, urls] = await Promise.all([
        positionIfAny('Could not get delivery location:'),
        uploadOrAsk(companyId),
      ]);
      // The driver chose to go back, so nothing has been sent yet and the form stays open.
      if (!urls) return;
      // Also resolves when the delivery was completed but its cash has to wait on the phone; only
      // the message differs then. Other failures throw, and the form stays open for another try.
      const { isCashWaiting } = await completeOnline(
        {
          delivery_id: delivery.id,
          driver_id: user.id,
          company_id: companyId,
          invoice_id: delivery.invoice_id,
          ...urls,
          delivery_notes: notes || undefined,
          receiver_name: receiver.trim(),
          cod_amount: amount,
          cod_payment_method: collecting ? cash.method : undefined,
          partial_delivery: partial,
          delivered_items: partial
            ? items.map((item) => ({ item_id: item.id, qty_delivered: quantityOf(item) }))
            : undefined,
          delivery_location_lat: position?.latitude,
          delivery_location_lng: position?.longitude,
        },
        delivery.delivery_number,
      );
      // Not awaited, so the driver gets the confirmation without waiting for the lists to reload.
      void readDeliveriesAgain();
      const message = isCashWaiting
        ? 'The delivery is completed. Its payment could not be recorded yet: it is saved on this phone and will sync automatically.'
        : 'Delivery has been marked as completed successfully';
      showAlert('Delivery Complete', message, [{ text: 'OK', onPress: leave }]);
    } catch (error) {
      showAlert('Error', messageOf(error, 'Failed to complete delivery. Please try again.'));
    }
  });

  return {
    items,
    quantityOf,
    // Counts from the quantity on show, not from 0: the first step of -1 on an unmarked line of 2,
    // with no other marks, starts at 2.
    step: (item: DeliveryDetailItem, step: number) =>
      setQuantities((all) => ({ ...all, [item.id]: stepped(quantityOf(item), step, item.quantity) })),
    receiver,
    setReceiver,
    signature,
    setSignature,
    photos,
    setPhotos,
    collecting,
    setCollecting,
    cash,
    setCash,
    partial,
    setPartial,
    notes,
    setNotes,
    handleCompleteDelivery,
    busy,
  };
}
