import { AppState, Platform } from 'react-native';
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
  let endWait = () => {};
  const isStopped = () => {
    if (!stopped && !same()) {
      stopped = true;
      report(null);
      endWait();
    }
    return stopped;
  };
  // Clears the progress at sign-out at once, even while a message is being sent: the next user must not see it.
  const unsubscribe = store.subscribe(isStopped);

  /** Whether the app has left the front since the present message was begun. */
  let wasAway = false;
  const listener = AppState.addEventListener('change', (state) => {
    wasAway = true;
    if (state === 'active') endWait();
  });
  /**
   * Sends a message. On a phone none is begun while the app is away: Android takes the network then, and where that loses an answer somebody
   * would get the message twice. One that was begun before and fails by it is sent again after the return. The failure may be heard of only
   * then.
   */
  async function send(recipient: string): Promise<Fate> {
    if (Platform.OS !== 'web' && AppState.currentState !== 'active' && !isStopped())
      await new Promise<void>((resolve) => {
        endWait = resolve;
      });
    if (isStopped()) return 'failed';
    wasAway = false;
    const fate = await sendMessage(broadcast, recipient);
    return Platform.OS !== 'web' && fate === 'failed' && wasAway ? send(recipient) : fate;
  }

  const outcome: BroadcastOutcome = { sent: [], failed: [], refused: [], timedOut: [] };
  const total = broadcast.recipients.length;
  report({ done: 0, total, failed: 0 });
  const remaining = new Set(broadcast.recipients);
  await storeRemaining(broadcast, remaining);
  for (const [done, recipient] of broadcast.recipients.entries()) {
    report({ done, total, failed: done - outcome.sent.length });
    const fate = await send(recipient);
    outcome[fate].push(recipient);
    if (fate !== 'failed') remaining.delete(recipient);
    await storeRemaining(broadcast, remaining);
    if (isStopped()) break;
  }
  unsubscribe();
  listener.remove();
  if (stopped) return 'stopped';
  report(null);
  return outcome;
}
