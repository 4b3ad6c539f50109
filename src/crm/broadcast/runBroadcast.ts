import { sameAccount } from '@/app/backend/accountNumber';
import { listenerSet } from '@/app/backend/listeners';
import { store } from '@/app/store';
import { storeRemaining } from './unfinished';
import { type Broadcast, type Fate, sendMessage } from './whatsapp';

export interface BroadcastProgress {
  done: number;
  total: number;
  failed: number;
}

/** The phone numbers of each fate. */
type BroadcastOutcome = Record<Fate, string[]>;

/** The progress of the running broadcast, or null. There is one at a time in the whole app, and it continues when its screen is closed. */
let progress: BroadcastProgress | null = null;
const watchers = listenerSet();

function report(next: BroadcastProgress | null) {
  progress = next;
  watchers.tell();
}

export const broadcastProgress = () => progress;

export const watchBroadcast = watchers.subscribe;

/** Sends one message after the other. Nothing is sent while another broadcast runs ('busy'), or after sign-out ('stopped'). */
export async function runBroadcast(broadcast: Broadcast): Promise<BroadcastOutcome | 'busy' | 'stopped'> {
  if (progress) return 'busy';
  const same = sameAccount();
  let stopped = false;
  const isStopped = () => {
    if (!stopped && !same()) {
      stopped = true;
      report(null);
    }
    return stopped;
  };
  // Clears the progress at sign-out at once, even while a message is being sent: the next user must not see it.
  const unsubscribe = store.subscribe(isStopped);

  const outcome: BroadcastOutcome = { sent: [], failed: [], refused: [], timedOut: [] };
  const total = broadcast.recipients.length;
  report({ done: 0, total, failed: 0 });
  const remaining = new Set(broadcast.recipients);
  await storeRemaining(broadcast, remaining);
  for (const [done, recipient] of broadcast.recipients.entries()) {
    report({ done, total, failed: done - outcome.sent.length });
    const fate = await sendMessage(broadcast, recipient);
    outcome[fate].push(recipient);
    if (fate !== 'failed') remaining.delete(recipient);
    await storeRemaining(broadcast, remaining);
    if (isStopped()) break;
  }
  unsubscribe();
  if (stopped) return 'stopped';
  report(null);
  return outcome;
}
