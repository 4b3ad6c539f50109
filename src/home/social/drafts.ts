import { useSyncExternalStore } from 'react';
import { listenerSet } from '@/app/backend/listeners';
import { store } from '@/app/store';

export interface Subject {
  subjectType: string;
  subjectId: string;
}

/** A comment on its way: what stood in the box, and the comments that were there before it. */
export interface Attempt {
  text: string;
  known: string[];
}

export interface Draft {
  text: string;
  sending: boolean;
  /** The last send ended without an answer, and may yet turn up. */
  unconfirmed?: Attempt;
}

const EMPTY: Draft = { text: '', sending: false };

/** A draft belongs to its record, not to the card or sheet in which it was typed. They end with the sign-in. */
const drafts = new Map<string, Draft>();
const listeners = listenerSet();

const keyOf = ({ subjectType, subjectId }: Subject) => `${subjectType}:${subjectId}`;

export const signedInAccount = () => store.getState().auth.user?.id;

export const draftOf = (subject: Subject) => drafts.get(keyOf(subject)) ?? EMPTY;

export function changeDraft(subject: Subject, change: Partial<Draft>) {
  if (!drafts.size) forgetAtSignOut();
  drafts.set(keyOf(subject), { ...draftOf(subject), ...change });
  listeners.tell();
}

function forgetAtSignOut() {
  const owner = signedInAccount();
  const stop = store.subscribe(() => {
    if (signedInAccount() === owner) return;
    drafts.clear();
    stop();
  });
}

export const useDraft = (subject: Subject) =>
  useSyncExternalStore(listeners.subscribe, () => draftOf(subject));
