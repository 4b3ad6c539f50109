import { getCurrentUserId } from '@/app/backend/client';
import { showAlert } from '@/ui/asking/alerts';
import { drainPodQueue } from './podQueue';
import { podStore } from './podStore';

/** What still waits then is tried again after this time. */
const PAUSE_MS = 30_000;

/** The refused proofs that the signed-in driver was told about. One may have been refused while a colleague was signed in. */
let told: string[] = [];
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
    const { remaining } = await drainPodQueue();
    if (remaining) next = setTimeout(sendWaitingProofs, PAUSE_MS);
    const { refused } = await podStore.read();
    const own = refused.filter(({ driverId }) => driverId === getCurrentUserId());
    for (const { id, deliveryNumber, reason } of own) {
      if (told.includes(id)) continue;
      const kept = 'It is kept on this phone. Open My Route or the delivery to decide what becomes of it.';
      showAlert('Proof Not Accepted', `${deliveryNumber}: ${reason}.\n\n${kept}`);
    }
    told = own.map(({ id }) => id);
  } catch (error) {
    console.warn('[podQueue] drain failed:', error);
  }
}
