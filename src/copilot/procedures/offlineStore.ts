import { uploadImageToS3 } from '@/app/backend/files/uploads';
import { localId } from '@/app/backend/ids';
import { storedValue } from '@/app/backend/storedValue';
import { emptyOffline, type SopOfflineState } from './stepQueue';

/** The waiting steps of everybody who uses this phone. */
export const offlineSteps = storedValue<SopOfflineState>('copilot.offline.v1', ({ queue, rejected }) =>
  Array.isArray(queue) && Array.isArray(rejected)
    ? { queue: queue.filter((item) => item?.id), rejected: rejected.filter((entry) => entry?.item) }
    : emptyOffline(),
);

export const loadOffline = (): Promise<SopOfflineState> => offlineSteps.read().catch(emptyOffline);

export const newQueueId = () => localId('q');

/** Answers the photo's public address. */
export async function uploadEvidence(localUri: string, executionId: string): Promise<string> {
  const upload = await uploadImageToS3(localUri, 'sop-evidence', executionId);
  if (upload.success && upload.url) return upload.url;
  throw new Error((!upload.success && upload.error) || 'evidence upload failed');
}
