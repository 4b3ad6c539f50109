/*
 * Holds a driver's entries for one stop, decides when they are complete and sends them as proof of
 * delivery. Quantities are kept as changes laid over the lines that were read, so untouched items
 * follow the ordered amount. On submit the cash is checked first, then the position is looked up,
 * and then everything goes to `submitPOD`. The answer is passed on through `onComplete`; a failure
 * shows an alert and leaves the entries as they are.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import { readCollected, stepped } from '../evidence/entries';
import { alertInvalidAmount, type Cash } from '../evidence/ProofFields';
import { submitPOD } from '../proof/podQueue';
import type { RouteStop } from '../route/routeStops';
import { fetchNoteLines, lineName, lineSku } from '../stops/noteLines';
import { positionIfAny } from '../stops/positionIfAny';

/**
 * Put together from the stop's id, the payment and the answer of `submitPOD`. The answer is spread
 * last, so its fields win over others of the same name.
 */
export interface DeliverySheetCompletion {
  stopId: string;
  queued: boolean;
  codCollected: boolean;
  /**
   * Null when no cash was collected, as is the payment method.
   */
  codAmount: number | null;
  codPaymentMethod: string | null;
  status?: string;
}

export interface DeliverySheetItem {
  id: string;
  name: string;
  sku: string;
  unit: string;
  orderedQty: number;
  deliverQty: number;
}

export interface SheetProps {
  stop: RouteStop;
  companyId: string;
  driverId: string;
  onClose: () => void;
  onComplete: (completion: DeliverySheetCompletion) => void;
}

/** What the driver enters at one stop, and its sending. */
export function useDeliverySheet({ stop, companyId, driverId, onClose, onComplete }: SheetProps) {
  // Holds just the lines that the driver has stepped, by line id.
  const [quantities, setQuantities] = useState<Record<string, number>>({});
  const [receiver, setReceiver] = useState('');
  // The amount is kept as text because it is being typed, and starts at the sum due at this stop.
  const [cash, setCash] = useState<Cash>({ amount: String(stop.cod_amount), method: 'cash' });
  const [collected, setCollected] = useState(false);
  const [signature, setSignature] = useState<string | null>(null);
  const [photos, setPhotos] = useState<string[]>([]);

  const lines = useRead({
    question: ['deliveries', 'lines', companyId, stop.id],
    read: () => fetchNoteLines(stop.id, companyId),
    fresh: true,
    logAs: '[DeliverySheet] failed to load items:',
  });
  const items = (lines.data ?? []).map((line): DeliverySheetItem => {
    // A line without an ordered quantity counts as 0.
    const orderedQty = Number(line.ordered_quantity ?? 0);
    return {
      id: line.id,
      name: lineName(line) || 'Item',
      sku: lineSku(line) || '',
      unit: line.unit || 'pcs',
      orderedQty,
      deliverQty: quantities[line.id] ?? orderedQty,
    };
  });

  const [submit, submitting] = useSingleRun(async () => {
    const codCollected = stop.cod_required && collected;
    const codAmount = codCollected ? readCollected(cash.amount, stop.cod_amount > 0) : null;
    // Null has two meanings here: no cash was taken, or the text is not a valid amount. Only the
    // second stops the sending, hence the test of `codCollected` first.
    if (codCollected && codAmount === null) return alertInvalidAmount();
    const payment = { codCollected, codAmount, codPaymentMethod: codCollected ? cash.method : null };
    // One line of 10 stepped down to 8 makes the delivery partial, and then all lines are sent,
    // the unchanged ones too. If every quantity equals the ordered one, or there are no lines,
    // `items` goes out as null.
    const partialDelivery = items.some((item) => item.deliverQty !== item.orderedQty);
    try {
      // Without a position both coordinates are undefined and the delivery is still sent.
      const position = await positionIfAny('[DeliverySheet] no position:');
      const answer = await submitPOD({
        companyId,
        driverId,
        deliveryId: stop.id,
        deliveryNumber: stop.delivery_number,
        invoiceId: stop.invoice_id,
        partialDelivery,
        items: partialDelivery
          ? items.map(({ id, deliverQty }) => ({ itemId: id, qtyDelivered: deliverQty }))
          : null,
        receiverName: receiver.trim(),
        codRequired: stop.cod_required,
        ...payment,
        signatureDataUrl: signature,
        photoLocalUris: photos,
        deliveryLocationLat: position?.latitude,
        deliveryLocationLng: position?.longitude,
      });
      onComplete({ stopId: stop.id, ...payment, ...answer });
    } catch (error) {
      console.error('[DeliverySheet] submit failed:', error);
      showAlert('Error', messageOf(error, 'Failed to complete delivery. Please try again.'));
    }
  });

  function close() {
    // A name, a signature or a photo is enough to ask before closing; a name of spaces alone is
    // not.
    if (!receiver.trim() && !signature && !photos.length) return onClose();
    showAlert('Discard delivery info?', 'You have unsaved information for this stop.', [
      { text: 'Keep editing', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: onClose },
    ]);
  }

  return {
    lines,
    items,
    // Starts from the quantity on display, so the first step counts from the ordered amount. For
    // an untouched line of 10, a step of -1 calls `stepped(10, -1, 10)` and stores the result
    // under the line's id.
    step: (item: DeliverySheetItem, step: number) =>
      setQuantities((all) => ({ ...all, [item.id]: stepped(item.deliverQty, step, item.orderedQty) })),
    receiver,
    setReceiver,
    cash,
    setCash,
    collected,
    setCollected,
    signature,
    setSignature,
    photos,
    setPhotos,
    isComplete: lines.status !== 'loading' && !!receiver.trim() && (!stop.cod_required || collected),
    submit,
    submitting,
    close,
  };
}
