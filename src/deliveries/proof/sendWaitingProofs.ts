import { getCurrentUserId } from '@/app/backend/client';
import { showAlert } from '@/ui/asking/alerts';
import { drainPodQueue } from './podQueue';
import { podStore } from './podStore';

/**
 * Sends the proofs that wait on the phone: when My Route or a delivery comes into view, when the app returns to the foreground there,
 * and after a proof that got through. Tells the driver what was refused.
 */
export async function sendWaitingProofs(): Promise<void> {
  try {
    const known = (await podStore.read()).refused;
    await drainPodQueue();
    for (const { id, driverId, deliveryNumber, reason } of (await podStore.read()).refused) {
      if (driverId !== getCurrentUserId() || known.some((proof) => proof.id === id)) continue;
      const kept = 'It is kept on this phone. Open My Route to decide what becomes of it.';
      showAlert('Proof Not Accepted', `${deliveryNumber}: ${reason}.\n\n${kept}`);
    }
  } catch (error) {
    console.warn('[podQueue] drain failed:', error);
  }
}
