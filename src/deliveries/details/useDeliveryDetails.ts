/*
 * Reads one note and offers starting it, reporting its failure and marking its lines. Each of
 * these writes to the backend first, and then `change` puts the result into both the note read
 * here and the stop on My Route, without waiting for a new read. Proofs are narrowed down to this
 * note, so the screen can tell whether one still waits or was refused.
 */
import { useState } from 'react';
import { isPassing, messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { type DeliveryDetailItem, writeDeliveredQuantity } from '../notes/noteLines';
import { useFailureReport } from '../notes/useFailureReport';
import { useStart } from '../notes/useStart';
import { useProofs } from '../proof/useProofs';
import { changeStop, type RouteStop } from '../route/routeStops';
import { canAssign } from '../statusRules';
import { fetchDeliveryDetail } from './deliveryDetail';

/** One note, and what can be done with it. */
export function useDeliveryDetails(id: string) {
  const { companyId } = useAuth();
  const read = useRead({
    question: ['deliveries', 'detail', companyId, id],
    read: () => fetchDeliveryDetail(id, companyId ?? ''),
    enabled: !!companyId,
    onAppReturn: true,
    logAs: 'Error loading delivery:',
  });

  const { waiting, refused } = useProofs();
  const isProofWaiting = waiting.some(({ deliveryId }) => deliveryId === id);

  /** After a write: changes the note here, and for the driver's next look at My Route. */
  function change(to: (items: DeliveryDetailItem[]) => Partial<Pick<RouteStop, 'status' | 'items'>>) {
    // Leaves the data alone while there is no note. `to` is passed on as a function because the
    // stop has its own copy of the lines to apply it to.
    read.change((note) => note && { ...note, ...to(note.items) });
    changeStop(id, to);
  }
  function become(status: 'in_transit' | 'failed', title: string, message: string) {
    change(() => ({ status }));
    showAlert(title, message);
  }
  const [start, starting] = useStart({
    failure: 'Failed to update status',
    onStarted: () => become('in_transit', 'Success', 'Delivery started'),
  });
  const failure = useFailureReport(() => become('failed', 'Reported', 'Delivery marked as failed'));

  // A count, since several lines can be marked at the same time: with two writes running, the
  // first to end leaves 1 and `isMarking` stays true.
  const [marking, setMarking] = useState(0);
  async function handleMarkItemDelivered({ id: itemId }: DeliveryDetailItem, delivered_qty: number) {
    const note = read.data;
    if (!note) return;
    setMarking((count) => count + 1);
    try {
      // Has to succeed before anything is changed on the device; if it throws, the old quantity
      // stays in view.
      await writeDeliveredQuantity(note, itemId, delivered_qty);
      // Before the start "Undo" only takes back a wrong tap.
      const is_marked = delivered_qty > 0 || !canAssign(note.status);
      // Maps over the lines as they are by now, not those of `note` from before the write, so a
      // mark on another line that was finished meanwhile is kept.
      change((items) => ({
        items: items.map((item) => (item.id === itemId ? { ...item, delivered_qty, is_marked } : item)),
      }));
    } catch (error) {
      console.error('Error updating item:', error);
      tellFailure(error, 'Error', `Failed to update item status. ${messageOf(error)}`);
      // After a failure that isn't a passing one, the note shown may no longer match the backend,
      // so it is read again.
      if (!isPassing(error)) read.retry();
    }
    // Reached after a failure too, since the error is caught above. Otherwise "Complete Delivery"
    // would stay disabled.
    setMarking((count) => count - 1);
  }

  async function handleStartDelivery() {
    if (await confirm('Start Delivery', 'Mark this delivery as in transit?', 'Start')) await start(id);
  }

  return {
    read,
    isProofWaiting,
    refused: refused.filter(({ deliveryId }) => deliveryId === id),
    handleStartDelivery,
    starting,
    failure,
    handleMarkItemDelivered,
    isMarking: marking > 0,
  };
}
