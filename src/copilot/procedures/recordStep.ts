import { advanceSOP } from '@/app/assistant/assistant';
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { CopilotHttpError, isOfflineError } from '@/app/assistant/assistantRequest';
import { getCurrentCompanyId, getCurrentUserId } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { owe } from '@/app/backend/once/owedWork';
import { deleteFile } from '@/platform/files/deleteFile';
import { keepFile } from '@/platform/files/keptFiles';
import { loadOffline, newQueueId, offlineSteps, uploadEvidence } from './offlineStore';
import { replaySteps } from './replay';
import { enqueue, ownPart, pendingCount, type SopQueueItem } from './stepQueue';

export type StepUpdate = Pick<
  SopQueueItem,
  'executionId' | 'stepKey' | 'stepStatus' | 'value' | 'evidenceLocalUri'
>;

/** Answers the execution after the step, or null where the step waits on the phone. Fails where it is in neither place. */
export async function recordStep({
  evidenceLocalUri: photo,
  ...step
}: StepUpdate): Promise<SopExecution | null> {
  const userId = getCurrentUserId() ?? undefined;
  const companyId = getCurrentCompanyId() ?? '';
  let evidenceUrl: string | undefined;

  async function queue() {
    const id = newQueueId();
    let kept: string | undefined;
    let end: Awaited<ReturnType<typeof owe>> | undefined;
    try {
      if (photo && !evidenceUrl) kept = await keepFile(photo);
      end = await owe({ kind: 'step', id, companyId, userId, isPersonal: true });
      const queuedAt = nowIso();
      const item = {
        ...step,
        id,
        userId,
        evidenceLocalUri: kept,
        evidenceUrl,
        queuedAt,
        attempts: 0,
      };
      await offlineSteps.change((state) => enqueue(state, item));
      await end(false);
      return null;
    } catch (error) {
      console.warn('[copilot] offline state save failed:', error);
      await end?.(true);
      if (kept) await deleteFile(kept);
      throw failedTo('save the step on this phone', error);
    }
  }

  if (pendingCount(ownPart(await loadOffline(), userId), step.executionId)) {
    await queue();
    void replaySteps();
    return null;
  }
  try {
    if (photo) evidenceUrl = await uploadEvidence(photo, step.executionId);
    if (userId !== (getCurrentUserId() ?? undefined)) return await queue();
    const { ok, execution, error } = await advanceSOP({ ...step, evidenceUrl });
    if (!ok || !execution) throw new CopilotHttpError(400, error || 'rejected');
    void replaySteps();
    return execution;
  } catch (error) {
    if (isOfflineError(error)) return queue();
    throw error;
  }
}
