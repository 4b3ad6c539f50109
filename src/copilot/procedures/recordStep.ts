/*
 * Records one step of a run, either by sending it at once or by putting it in the stored queue
 * that `replaySteps` sends later. A photo is uploaded first, because the step carries its URL. The
 * inner `queue` shares `photo` and `evidenceUrl` with the sending path, so a step that fails
 * halfway is stored with whatever was already achieved.
 */
import { advanceSOP } from '@/app/assistant/assistant';
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { CopilotHttpError, isOfflineError } from '@/app/assistant/assistantRequest';
import { getCurrentUserId } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { deleteFile } from '@/platform/files/deleteFile';
import { keepFile } from '@/platform/files/keptFiles';
import { loadOffline, newQueueId, offlineSteps, uploadEvidence } from './offlineStore';
import { replaySteps } from './replay';
import { enqueue, ownPart, pendingCount, type SopQueueItem } from './stepQueue';

type StepUpdate = Pick<SopQueueItem, 'executionId' | 'stepKey' | 'stepStatus' | 'value' | 'evidenceLocalUri'>;

/** Sends a step, or queues it on the phone without a network. Answers the execution after the step, or null when it was queued. */
export async function recordStep({
  evidenceLocalUri: photo,
  ...step
}: StepUpdate): Promise<SopExecution | null> {
  // Read before the first await, so that the step stays with the user who did it even if another
  // signs in meanwhile.
  const userId = getCurrentUserId() ?? undefined;
  let evidenceUrl: string | undefined;

  async function queue() {
    let kept: string | undefined;
    try {
      if (photo && !evidenceUrl) kept = await keepFile(photo);
      const item = {
        ...step,
        id: newQueueId(),
        userId,
        evidenceLocalUri: kept,
        evidenceUrl,
        queuedAt: nowIso(),
        attempts: 0,
      };
      await offlineSteps.change((state) => enqueue(state, item));
      return null;
    } catch (error) {
      console.warn('[copilot] offline state save failed:', error);
      // Without a stored item that names the kept file, nothing would delete it later.
      if (kept) await deleteFile(kept);
      throw failedTo('save the step on this phone', error);
    }
  }

  // While an earlier step of this run waits, a direct send would overtake it, so this one joins
  // the queue too.
  if (pendingCount(ownPart(await loadOffline(), userId), step.executionId)) {
    await queue();
    void replaySteps();
    return null;
  }
  try {
    if (photo) evidenceUrl = await uploadEvidence(photo, step.executionId);
    // The user can change during the upload. The step is then stored under the first user's id
    // with its URL, and replay leaves it alone until that user is signed in.
    if (userId !== (getCurrentUserId() ?? undefined)) return await queue();
    const { ok, execution, error } = await advanceSOP({ ...step, evidenceUrl });
    if (!ok || !execution) throw new CopilotHttpError(400, error || 'rejected');
    void replaySteps();
    return execution;
  } catch (error) {
    // If the upload had succeeded before the network went, `evidenceUrl` is set and the photo is
    // not kept or uploaded again.
    if (isOfflineError(error)) return queue();
    throw error;
  }
}
