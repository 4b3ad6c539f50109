import { advanceSOP } from '@/app/assistant/assistant';
import type { SopReply } from '@/app/assistant/assistantRecords';
import { CopilotHttpError, isOfflineError } from '@/app/assistant/assistantRequest';
import { getCurrentUserId } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { deleteFile } from '@/platform/files/deleteFile';
import { fileExists } from '@/platform/files/keptFiles';
import { readAgain } from '@/ui/read/readAgain';
import { loadOffline, offlineSteps, uploadEvidence } from './offlineStore';
import { dequeue, ownPart, reject, replayOrder, type SopQueueItem, setEvidenceUrl } from './stepQueue';

export interface ReplayWatcher {
  onSyncing(syncing: boolean): void;
  /** Gets the service's answer to a queued step, before the step leaves the queue. */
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

/** Sends the signed-in user's queued steps in their order. Never throws. A second call during a replay waits for the same one. */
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
  /** Procedures whose next step could not be sent now. Their later steps have to wait for it. */
  const held = new Set<string>();
  while (userId && userId === getCurrentUserId()) {
    // Read again for each step, so that those queued meanwhile are sent too.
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
      if (isRefusal(error)) await giveUp(item, messageOf(error));
      else held.add(item.executionId);
    }
  }
}

class PhotoGone extends Error {}

/** Whether the step is refused for good. An overloaded service will take it later, and so will one for which the sign-in has run out. */
const isRefusal = (error: unknown) =>
  error instanceof PhotoGone ||
  (error instanceof CopilotHttpError && error.status < 500 && ![401, 408, 429].includes(error.status));

async function send(item: SopQueueItem, userId: string) {
  const evidenceUrl = item.evidenceUrl ?? (await upload(item));
  // Another user may have signed in during the upload.
  if (userId !== getCurrentUserId()) return;
  const reply = await advanceSOP({ ...item, evidenceUrl });
  const isTaken = reply.ok && reply.execution;
  // Not the service's answer: a hotel's network, for example, answers with its sign-in page.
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
    throw new PhotoGone('the photo is no longer on this phone');
  }
  const url = await uploadEvidence(photo, executionId);
  await offlineSteps.change((state) => setEvidenceUrl(state, id, url));
  await deleteFile(photo);
  return url;
}

async function giveUp({ id }: SopQueueItem, error: string) {
  await offlineSteps.change((state) => reject(state, id, error));
}
