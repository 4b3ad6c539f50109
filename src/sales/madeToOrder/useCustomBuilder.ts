import { useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import {
  type CustomProductDraft,
  draftOf,
  type Kind,
  type LookupEntry,
  NO_DRAFT,
  withChoice,
} from './customDraft';
import type { CustomProductRecord } from './customProducts';
import { firstOpenStep, type Step, stepAfter } from './customSteps';
import { useLookupLists } from './useLookupLists';

/** The made-to-order item under construction and the step at which it stands. */
export function useCustomBuilder() {
  const leave = useLeaveScreen();
  const lookups = useLookupLists();
  const { lists } = lookups;
  const [step, setStep] = useState<Step>('recent');
  const [draft, setDraft] = useState(NO_DRAFT);
  /** What is being looked for everywhere; while it holds text, its matches take the step's place. */
  const [search, setSearch] = useState('');

  const goTo = (next: Step) => {
    setSearch('');
    setStep(next);
  };

  return {
    ...lookups,
    step,
    draft,
    search,
    setSearch,
    goTo,
    back: () => {
      if (search) setSearch('');
      else if (step === 'recent') leave();
      else goTo(stepAfter(step, -1));
    },
    change: (part: Partial<CustomProductDraft>) => setDraft((before) => ({ ...before, ...part })),
    /** Takes an entry and stays; null gives the choice up. */
    choose: (kind: Kind, entry: LookupEntry | null) =>
      setDraft((before) => withChoice(before, kind, entry, lists)),
    /** Takes an entry and goes on. */
    take: (kind: Kind, entry: LookupEntry) => {
      setDraft((before) => withChoice(before, kind, entry, lists));
      goTo(stepAfter(kind));
    },
    continueSearch: () => goTo(firstOpenStep(draft)),
    startFrom: (product: CustomProductRecord) => {
      setDraft(draftOf(product, lists));
      goTo('details');
    },
    startOver: () => {
      setDraft(NO_DRAFT);
      goTo('recent');
      lookups.readRecent();
    },
  };
}

export type CustomBuilder = ReturnType<typeof useCustomBuilder>;
