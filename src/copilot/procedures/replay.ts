import { advanceSOP } from '@/app/assistant/assistant';
import type { SopReply } from '@/app/assistant/assistantRecords';
import { CopilotHttpError, isOfflineError } from '@/app/assistant/assistantRequest';
import { getCurrentUserId } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { isRefusal, Refusal } from '@/app/waiting/refusal';
import { deleteFile } from '@/platform/files/deleteFile';
import { fileExists } from '@/platform/files/keptFiles';
import { readAgain } from '@/ui/read/readAgain';
import { loadOffline, offlineSteps, uploadEvidence } from './offlineStore';
import { dequeue, ownPart, reject, replayOrder, type SopQueueItem, setEvidenceUrl } from './stepQueue';

export interface ReplayWatcher {
  onSyncing(syncing: boolean): void;
  /** The service's word on a step, told before the step leaves the queue. */
  onReply(executionId: string, reply: SopReply): Promise<void>;
}

const watchers = new Set<ReplayWatcher>();
let running: Promise<void> | null = null;
let syncing = false;

export function watchReplay(watcher: ReplayWatcher): () => void {
  watchers.add(watcher);
  watcher.onSyncing(syncing);
  return () => void watchers.delete(watcher);
}

function setSyncing(now: boolean) {
  syncing = now;
  for (const watcher of watchers) watcher.onSyncing(now);
}

/** Sends the signed-in user's waiting steps, each run's in their order. One replay serves the whole app; it never fails. */
export function replaySteps(): Promise<void> {
  running ??= sendAll()
    .catch((error) => console.warn('[copilot] offline state save failed:', error))
    .finally(() => {
      running = null;
      if (syncing) setSyncing(false);
    });
  return running;
}

async function sendAll() {
  const userId = getCurrentUserId();
  /** Runs whose first step has to wait, and so have those behind it. */
  const held = new Set<string>();
  while (userId && userId === getCurrentUserId()) {
    // Read anew for each step, so that one which is queued meanwhile goes along.
    const item = replayOrder(ownPart(await loadOffline(), userId)).find(
      ({ executionId }) => !held.has(executionId),
    );
    if (!item) return;
    setSyncing(true);
    try {
      await send(item, userId);
      void readAgain(['me', 'mission']);
    } catch (error) {
      if (isOfflineError(error)) return;
      // A session that has run out will be renewed.
      if (isRefusal(error) && !(error instanceof CopilotHttpError && error.status === 401))
        await giveUp(item, messageOf(error));
      else held.add(item.executionId);
    }
  }
}

async function send(item: SopQueueItem, userId: string) {
  const evidenceUrl = item.evidenceUrl ?? (await upload(item));
  // An upload takes long enough for a colleague to sign in.
  if (userId !== getCurrentUserId()) return;
  const reply = await advanceSOP({ ...item, evidenceUrl });
  const isTaken = reply.ok && reply.execution;
  // An answer that says neither yes nor no, such as a hotel network's page, is not the service's.
  if (reply.ok === undefined) throw new Error('The answer could not be read');
  await Promise.all([...watchers].map((watcher) => watcher.onReply(item.executionId, reply)));
  if (isTaken) await offlineSteps.change((state) => dequeue(state, item.id));
  else await giveUp(item, reply.error || 'rejected');
}

async function upload({ id, executionId, evidenceLocalUri: photo }: SopQueueItem) {
  if (!photo) return;
  if (!(await fileExists(photo))) {
    const now = (await offlineSteps.read()).queue.find((item) => item.id === id);
    // Another tab of the browser has uploaded it.
    if (!now?.evidenceLocalUri) return now?.evidenceUrl;
    throw new Refusal('the photo is no longer on this phone');
  }
  const url = await uploadEvidence(photo, executionId);
  await offlineSteps.change((state) => setEvidenceUrl(state, id, url));
  await deleteFile(photo);
  return url;
}

async function giveUp({ id }: SopQueueItem, error: string) {
  await offlineSteps.change((state) => reject(state, id, error));
}
