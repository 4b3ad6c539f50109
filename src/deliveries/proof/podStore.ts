import { localId } from '@/app/backend/ids';
import { listOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/waiting/storedValue';

export interface PodSubmission {
  companyId: string;
  driverId: string;
  deliveryId: string;
  deliveryNumber: string;
  invoiceId: string | null;
  partialDelivery: boolean;
  items: { itemId: string; qtyDelivered: number }[] | null;
  receiverName: string;
  codRequired: boolean;
  codCollected: boolean;
  codAmount: number | null;
  codPaymentMethod: string | null;
  /** The driver has said so himself: the money is recorded whatever becomes of the proof. */
  isCashInHand?: boolean;
  /** In a stored entry only where an earlier version of the app wrote it; now there is `signatureFile`. */
  signatureDataUrl: string | null;
  photoLocalUris: string[];
  deliveryLocationLat?: number;
  deliveryLocationLng?: number;
  notes?: string;
}

/** How far the sending of a proof has come. What is noted here is not done again. */
export interface Progress {
  /** The public address of each uploaded picture, by the name that it was uploaded under. */
  uploaded?: Record<string, string>;
  /** The note's status once this proof has completed it: only the cash is left. */
  completedAs?: string;
  /** The note's status where another proof has completed it. */
  overtakenAs?: string;
  isCashRecorded?: boolean;
}

export interface QueuedProof extends PodSubmission, Progress {
  id: string;
  /** Also the time of the collection. */
  queuedAt: string;
  attempts: number;
  signatureFile?: string;
}

export interface RefusedProof extends QueuedProof {
  reason: string;
}

export interface PodState {
  queue: QueuedProof[];
  /** They wait for the driver, who tries them again or discards them. */
  refused: RefusedProof[];
}

/** The proofs of every company that has worked on this phone. A sign-out leaves them. */
export const podStore = storedValue<PodState>('delivery.podQueue.v1', ({ queue, refused }) => ({
  queue: listOf(queue),
  refused: listOf(refused),
}));

export const newQueueId = () => localId('pod');

export const cashOf = (proof: PodSubmission) =>
  (proof.codRequired && proof.codCollected && proof.codAmount) || 0;

export const unrecordedCash = (proof: QueuedProof) => (proof.isCashRecorded ? 0 : cashOf(proof));

export const without = <Entry extends { id: string }>(entries: Entry[], id: string) =>
  entries.filter((entry) => entry.id !== id);
