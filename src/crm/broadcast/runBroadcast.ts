import { sameAccount } from '@/app/backend/accountNumber';
import { listenerSet } from '@/app/backend/listeners';
import { store } from '@/app/store';
import { noteLeft } from './unfinished';
import { type Broadcast, type BroadcastRecipient, sendMessage } from './whatsapp';

export interface BroadcastProgress {
  done: number;
  total: number;
  failed: number;
}

export type BroadcastOutcome = Record<'sent' | 'failed' | 'timedOut', BroadcastRecipient[]>;

/** There is one broadcast at a time in the whole app, and it outlives its screen. */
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
  // The next user must not see the progress of a broadcast that ends with its message under way.
  const unsubscribe = store.subscribe(isStopped);

  const outcome: BroadcastOutcome = { sent: [], failed: [], timedOut: [] };
  const total = broadcast.recipients.length;
  report({ done: 0, total, failed: 0 });
  const left = new Set(broadcast.recipients);
  await noteLeft(broadcast, left);
  for (const [done, recipient] of broadcast.recipients.entries()) {
    report({ done, total, failed: done - outcome.sent.length });
    const fate = await sendMessage(broadcast, recipient.phone);
    outcome[fate].push(recipient);
    if (fate !== 'failed') left.delete(recipient);
    await noteLeft(broadcast, left);
    if (isStopped()) break;
  }
  unsubscribe();
  if (stopped) return 'stopped';
  // Whom it could not reach is told at the end, and tried again from there.
  await noteLeft(broadcast, []);
  report(null);
  return outcome;
}
