/*
 * Words a story for display: the name of its kind, its title, and its facts split into one
 * headline amount and a list of the rest.
 */
import { lookUp, numberOf, textOf } from '@/app/backend/looseValues';
import { longDate, moneyOf } from '../feedTexts';
import type { JourneyStory, StoryFact } from './threadRecords';

const DOC_KIND_LABELS = {
  purchase_order: 'Purchase order',
  invoice: 'Invoice',
  delivery_note: 'Delivery note',
  receipt: 'Receipt',
  visit: 'Customer visit',
  status_change: 'Status change',
};

/**
 * A kind outside the table is shown with spaces for underscores, and a missing one as an empty
 * string.
 */
export const docKindName = ({ doc_kind }: JourneyStory) =>
  lookUp(DOC_KIND_LABELS, doc_kind) ?? textOf(doc_kind)?.replaceAll('_', ' ') ?? '';

export const storyTitle = (story: JourneyStory) => story.number ?? docKindName(story);

/**
 * An amount wins over a date, and a date over plain text.
 */
const factValue = ({ amount, currency, date, value }: StoryFact) =>
  moneyOf(amount, currency) ?? (date ? longDate(date) : String(value ?? '').trim());

/** The first fact with an amount heads the slide; of the others those that have something to show. */
export function splitFacts(facts: StoryFact[]) {
  // Zero counts as an amount. Without any amount the headline is undefined and no fact is set
  // aside.
  const headline = facts.find(({ amount }) => numberOf(amount) !== null);
  const others = facts
    .filter((fact) => fact !== headline)
    .map((fact) => ({ label: fact.label ?? '', value: factValue(fact) }))
    .filter(({ value }) => value);
  return { headline, others };
}
