import { type CustomProductDraft, KINDS, type Kind, type LookupEntry, type LookupLists } from './customDraft';

/** The builder's steps, in their order. */
export const STEPS = ['recent', ...KINDS, 'details'] as const;
export type Step = (typeof STEPS)[number];

export const STEP_TITLES: Record<Step, string> = {
  recent: 'Custom Product',
  category: 'Select Category',
  subcategory: 'Select Type',
  material: 'Select Material',
  finish: 'Select Finish',
  supplier: 'Select Supplier',
  details: 'Enter Details',
};

export const stepAfter = (step: Step, by: 1 | -1 = 1): Step => STEPS[STEPS.indexOf(step) + by] ?? step;

/** The first step without a choice, to which the search over all lists goes on. */
export const firstOpenStep = ({ choices }: CustomProductDraft): Step =>
  KINDS.find((kind) => !choices[kind]) ?? 'details';

const holds = (text: string | undefined, query: string) => text?.toLowerCase().includes(query) ?? false;

export const named = (entries: readonly LookupEntry[], search: string) => {
  const query = search.trim().toLowerCase();
  return query ? entries.filter(({ name }) => holds(name, query)) : [...entries];
};

/** Everything whose name contains the text, by kind; types are also found by their category. */
export function searchEverything(lists: LookupLists, text: string): { kind: Kind; entries: LookupEntry[] }[] {
  const query = text.trim().toLowerCase();
  if (!query) return [];
  return KINDS.map((kind) => ({
    kind,
    entries: lists[kind].filter(({ name, parent_name }) => holds(name, query) || holds(parent_name, query)),
  })).filter(({ entries }) => entries.length > 0);
}

/** Parts the entries into those recommended for the chosen category and the others. Without recommended groups there is one list. */
export function byRecommendation(
  entries: readonly LookupEntry[],
  groups: readonly string[] | null | undefined,
) {
  if (!groups?.length) return { recommended: null, others: [...entries] };
  const fits = ({ group }: LookupEntry) => !!group && groups.includes(group);
  return { recommended: entries.filter(fits), others: entries.filter((entry) => !fits(entry)) };
}
