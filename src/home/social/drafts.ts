import { useSyncExternalStore } from 'react';
import { listenerSet } from '@/app/backend/listeners';
import { store } from '@/app/store';

export interface Subject {
  subjectType: string;
  subjectId: string;
}

/** A comment that was sent: its text, and the ids of the comments that were there before it. */
export interface Attempt {
  text: string;
  known: string[];
}

interface Draft {
  text: string;
  sending: boolean;
  /** The comment of a send that got no answer. It may appear in the list later. */
  unconfirmed?: Attempt;
}

const EMPTY: Draft = { text: '', sending: false };

/** The comments being typed, by record: the same draft shows on every card and sheet about it. Cleared at the sign-out. */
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
