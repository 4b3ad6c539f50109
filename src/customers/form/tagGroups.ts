import type { CustomerTagRecord } from '../records';

const TAG_CATEGORY_LABELS = new Map([
  ['intent', 'Visit / Inquiry Intent'],
  ['customer_type', 'Customer Type'],
  ['general', 'General'],
]);

const categoryOf = ({ category }: CustomerTagRecord) => category || 'general';

/** The offered tags under their headings: the known categories first, the others as they occur. */
export const tagGroups = (offered: readonly CustomerTagRecord[]) =>
  [...new Set([...TAG_CATEGORY_LABELS.keys(), ...offered.map(categoryOf)])]
    .map((category) => ({
      heading: TAG_CATEGORY_LABELS.get(category) ?? category,
      options: offered.filter((tag) => categoryOf(tag) === category),
    }))
    .filter(({ options }) => options.length);

/** Whoever types the name of an offered tag chooses that one. */
export function withCustomTag(tags: string[], text: string, offered: readonly CustomerTagRecord[]): string[] {
  const typed = text.trim().toLowerCase();
  const tag = offered.find(({ name }) => name.toLowerCase() === typed)?.name ?? typed;
  return tag && !tags.includes(tag) ? [...tags, tag] : tags;
}
