import { getCurrentUserId } from '@/app/backend/client';
import { showAlert } from '@/ui/asking/alerts';
import { drainPodQueue } from './podQueue';
import { podStore } from './podStore';

/** What still waits then is tried again after this time. */
const PAUSE_MS = 30_000;

let running: Promise<void> | undefined;
let next: ReturnType<typeof setTimeout>;

/**
 * Sends the proofs that wait on the phone, and goes on trying while any are left. Tells the driver what was refused. Settles when all
 * were tried once, and never fails.
 */
export function sendWaitingProofs(): Promise<void> {
  running ??= sendAndTell().finally(() => {
    running = undefined;
  });
  return running;
}

async function sendAndTell() {
  clearTimeout(next);
  try {
    const known = (await podStore.read()).refused;
    const { remaining } = await drainPodQueue();
    if (remaining) next = setTimeout(sendWaitingProofs, PAUSE_MS);
    for (const { id, driverId, deliveryNumber, reason } of (await podStore.read()).refused) {
      if (driverId !== getCurrentUserId() || known.some((proof) => proof.id === id)) continue;
      const kept = 'It is kept on this phone. Open My Route to decide what becomes of it.';
      showAlert('Proof Not Accepted', `${deliveryNumber}: ${reason}.\n\n${kept}`);
    }
  } catch (error) {
    console.warn('[podQueue] drain failed:', error);
  }
}
