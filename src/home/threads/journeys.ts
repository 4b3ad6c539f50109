/*
 * Turns a thread as the assistant service sends it into what a post needs: the route it opens, the
 * journeys it lists and short labels for counts and activities. The route and the list both choose
 * their main journey through `primaryOf`, so a post opens the journey that it shows first, unless
 * that one has no type. The functions keep no state and read their input loosely, since members
 * may be absent or numbers may be text.
 */
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { isObject, numberOrZero, objectsOf, textOf } from '@/app/backend/looseValues';
import { capitalised, dotted } from '@/ui/words';
import type { ThreadStoryParams } from '../routes';
import type { JourneySection, JourneyThread, ThreadActivity } from './threadRecords';

/**
 * Falls back to the first section when `wanted` is empty or matches none, and to null for an empty
 * list. Without the `!!wanted` test, an absent wish would match a section that has no type.
 */
const primaryOf = (sections: JourneySection[], wanted: unknown) =>
  sections.find(({ subject_type }) => !!wanted && subject_type === wanted) ?? sections[0] ?? null;

/** The route params of the stories that a post opens; null for a post without any. */
export function threadStoryRoute({
  thread,
  subject_id: anchorId,
}: Pick<InsightDeckItem, 'thread' | 'subject_id'>): {
  kind: 'domain' | 'section';
  params: ThreadStoryParams;
} | null {
  const anchorType = textOf(thread?.anchor_type);
  if (!thread || !anchorType) return null;
  const title = textOf(thread.title) ?? anchorType;
  // A domain's deck needs no anchor id, so this comes before the check for one.
  if (isObject(thread.overview)) return { kind: 'domain', params: { anchorType, title } };

  // A section without a type can't be asked for, so it must not become the fallback either.
  const sections = objectsOf<JourneySection>(thread.sections).filter(({ subject_type }) =>
    textOf(subject_type),
  );
  const section = primaryOf(sections, thread.primary_section);
  if (!anchorId || !section) return null;
  const label = textOf(section.label);
  return {
    kind: 'section',
    params: {
      anchorType,
      anchorId,
      subjectType: section.subject_type,
      title: label ? `${title} · ${label}` : title,
    },
  };
}

/** The primary journey, those listed after it, and how many more there are. */
export function splitThreadStory(thread: JourneyThread, maxChapters: number) {
  const sections = objectsOf<JourneySection>(thread.sections);
  const primary = primaryOf(sections, thread.primary_section);
  const chapters = sections.filter((section) => section !== primary).slice(0, Math.max(0, maxChapters));
  // The service may count more journeys than it lists. With a count of "9", a primary and three
  // chapters, 9 - 1 - 3 = 5 are hidden.
  const count = numberOrZero(thread.section_count) > 0 ? numberOrZero(thread.section_count) : sections.length;
  return { primary, chapters, hidden: primary ? Math.max(0, count - 1 - chapters.length) : 0 };
}

/**
 * Takes off one final "s" for a single document: "Invoices" gives "invoice".
 */
export const docsLabel = (n: number, label: string) =>
  n === 1 ? label.toLowerCase().replace(/s$/, '') : label.toLowerCase();

/** "2 open · 3 invoices" */
export function chapterCounts({ open_count, doc_count, docs_label }: Partial<JourneySection>): string | null {
  // Zero counts are left out; when both are, the result is null and not an empty string.
  const [open, docs] = [numberOrZero(open_count), numberOrZero(doc_count)];
  return (
    dotted(
      open > 0 && `${open} open`,
      docs > 0 && `${docs} ${docsLabel(docs, docs_label?.trim() ?? '')}`.trim(),
    ) || null
  );
}

/** "Purchase order PO-12" */
export function activityLabel({ doc_kind, doc_number }: Partial<ThreadActivity>): string {
  const kind = (doc_kind ?? '').replaceAll('_', ' ').trim() || 'Record';
  return `${capitalised(kind)} ${doc_number?.trim() ?? ''}`.trim();
}
