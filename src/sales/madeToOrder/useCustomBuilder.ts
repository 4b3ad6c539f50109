import { useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { noteChange } from '@/ui/lateTaps';
import {
  type CustomProductDraft,
  draftOf,
  KINDS,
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
  const { lists, errors } = lookups;
  const [step, setStep] = useState<Step>('recent');
  const [draft, setDraft] = useState(NO_DRAFT);
  /** The text of the search over all lists. Its matches are shown in place of the step. */
  const [search, setSearch] = useState('');
  /** The steps that also show what isn't recommended for the category. Kept here, since a step forgets everything when it is left. */
  const [othersOpen, setOthersOpen] = useState<Partial<Record<Kind, boolean>>>({});

  const goTo = (next: Step) => {
    noteChange();
    setSearch('');
    setStep(next);
  };

  return {
    ...lookups,
    step,
    draft,
    search,
    setSearch,
    othersOpen,
    toggleOthers: (kind: Kind) => setOthersOpen((before) => ({ ...before, [kind]: !before[kind] })),
    goTo,
    back: () => {
      if (search) setSearch('');
      else if (step === 'recent') leave();
      else goTo(stepAfter(step, -1));
    },
    change: (part: Partial<CustomProductDraft>) => setDraft((before) => ({ ...before, ...part })),
    /** Chooses an entry without leaving the step; null clears the choice. */
    choose: (kind: Kind, entry: LookupEntry | null) =>
      setDraft((before) => withChoice(before, kind, entry, lists)),
    /** Chooses an entry and goes to the next step. */
    take: (kind: Kind, entry: LookupEntry) => {
      if (kind === 'category' && entry.id !== draft.choices.category?.id) setOthersOpen({});
      setDraft((before) => withChoice(before, kind, entry, lists));
      goTo(stepAfter(kind));
    },
    continueSearch: () => goTo(firstOpenStep(draft)),
    startFrom: (product: CustomProductRecord) => {
      const next = draftOf(product, lists);
      // A list that failed to load can't name the material or supplier of this product, and the copy would lack it.
      if (KINDS.some((kind) => errors[kind] && product[`${kind}_id`] && !next.choices[kind])) {
        const again = [{ text: 'OK', onPress: () => void lookups.load() }];
        return showAlert(
          'Not known yet',
          'What this item is made of has not arrived. Please try again.',
          again,
        );
      }
      setDraft(next);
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
