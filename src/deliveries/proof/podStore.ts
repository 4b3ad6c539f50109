import { derivedId } from '@/app/backend/ids';
import { listOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';

/** What a driver has entered at the customer's door. */
export interface PodSubmission {
  companyId: string;
  driverId: string;
  deliveryId: string;
  deliveryNumber: string;
  partialDelivery: boolean;
  items: { itemId: string; qtyDelivered: number }[] | null;
  receiverName: string;
  codRequired: boolean;
  codCollected: boolean;
  codAmount: number | null;
  codPaymentMethod: string | null;
  signatureDataUrl: string | null;
  photoLocalUris: string[];
  deliveryLocationLat?: number;
  deliveryLocationLng?: number;
  notes?: string;
}

/** The same as it waits on the phone, with its pictures as files that outlive a restart. */
export interface QueuedProof extends Omit<PodSubmission, 'signatureDataUrl'> {
  /** Also the idempotency key that it is sent with, until a refusal has used that up. */
  id: string;
  key?: string;
  /** Also the time at which the cash was taken. */
  queuedAt: string;
  /** Missing where an older version of the app has stored the proof: with the signature itself, and photos in the cache. */
  signatureFile?: string | null;
  signatureDataUrl?: string | null;
  /** The public addresses of the pictures that have been uploaded, by their files. */
  uploaded: Record<string, string>;
}

export interface RefusedProof extends QueuedProof {
  reason: string;
}

export interface PodState {
  queue: QueuedProof[];
  /** Proofs that the backend has refused, until their driver sends them again or discards them. */
  refused: RefusedProof[];
}

/** A proof that an earlier version of the app has stored: its id is no idempotency key, and it may lack the addresses. */
const asQueued = <Proof extends QueuedProof>(proof: Proof): Proof => ({
  ...proof,
  id: proof.id.startsWith('pod_') ? derivedId(proof.id, 'proof') : proof.id,
  uploaded: proof.uploaded ?? {},
});

/** The proofs of every company that has worked on this phone. A sign-out leaves them. */
export const podStore = storedValue<PodState>('delivery.podQueue.v1', ({ queue, refused }) => ({
  queue: listOf<QueuedProof>(queue).map(asQueued),
  refused: listOf<RefusedProof>(refused).map(asQueued),
}));

export const cashOf = (proof: Omit<PodSubmission, 'signatureDataUrl'>) =>
  (proof.codRequired && proof.codCollected && proof.codAmount) || 0;

export const without = <Entry extends { id: string }>(entries: Entry[], id: string) =>
  entries.filter((entry) => entry.id !== id);
