/*
 * Serves pages of stories, which are records told with their facts, stages, items and social
 * counts. domainStory, threadStory and sectionStory each check that the reader may see the
 * subject, choose a scope and pass it to deckOf. That function lays the kinds end to end as one
 * list and reads only the part asked for.
 */
import type { JourneyStory, ThreadStoryPage } from '@/home/threads/threadRecords';
import { ORDER } from '../recordKinds';
import type { Reader } from './reader';
import { recordsOf, type Scope, type Tally, type Told, talliesOf } from './records';
import {
  customerName,
  customerScope,
  DOMAINS,
  domainScope,
  kindOf,
  orderScope,
  RECENT_DAYS,
  recordScope,
  seesDomain,
} from './scopes';
import { type Subject, seesSubject, withSocial } from './social';
import { inWords } from './words';

interface Page {
  offset: number;
  limit: number;
}

/**
 * One answer for both the unknown and the hidden, so a reader can't tell them apart.
 */
const REFUSED = { ok: false, error: 'not_authorized' };
const LISTED_LINES = 8;

/**
 * A due date is shown only while the record is open, and only if the kind takes it from something
 * other than its day. items may be cut to 8, but items_count gives the full number. The timeline
 * holds just the stages with a date.
 */
function storyOf(record: Told, reader: Reader): JourneyStory {
  const { kind, amount, balance, lines, stages, owner } = record;
  const currency = record.currency ?? reader.currency;
  return {
    subject_type: kind.type,
    subject_id: record.id,
    doc_kind: kind.type,
    number: record.number,
    state: inWords(record.status),
    facts: [
      { label: kind.type === 'lead' ? 'Estimated value' : 'Total', amount, currency },
      { label: 'Date', date: record.day },
      { label: 'Due', date: record.open && kind.due !== kind.day ? record.due : null },
      { label: 'Left to pay', amount: balance, currency },
    ],
    stages,
    items: lines.slice(0, LISTED_LINES),
    items_count: lines.length,
    sections: [],
    timeline: stages.filter(({ date }) => date).map(({ label, date }) => ({ label, at: date })),
    party: record.party,
    notes: record.notes,
    owner_name: owner,
  };
}

/** A deck has one chapter for each kind of record; a page may span several. */
async function deckOf(reader: Reader, scope: Scope, { offset, limit }: Page) {
  const tallies = await talliesOf(reader, scope);
  let total = 0;
  // total already includes this chapter's count, so subtracting it gives the chapter's start.
  // Counts of 5 and 3 give offsets 0 and 5 and a total of 8.
  const chapters = tallies.map(({ kind, count }) => {
    total += count;
    return { kind, n: count, offset: total - count };
  });
  const parts = chapters.map(({ kind, n, offset: start }) => {
    // Cuts the page to the chapter, with the end left out. For chapters of 5 and 3, offset 4 and
    // limit 3 take one record of the first from its offset 4, and two of the second from its
    // offset 0.
    const [first, end] = [Math.max(offset, start), Math.min(offset + limit, start + n)];
    // A chapter outside the page costs no query.
    return first < end ? recordsOf(reader, scope, kind, end - first, first - start) : [];
  });
  const records = (await Promise.all(parts)).flat();
  const stories = await withSocial(
    reader,
    records.map((record) => storyOf(record, reader)),
  );
  return { tallies, chapters, page: { ok: true, total, stories } };
}

const sumOf = (tallies: Tally[], figure: 'overdue' | 'dueSoon') =>
  tallies.reduce((sum, tally) => sum + tally[figure], 0);

export async function domainStory(reader: Reader, anchor: string, wanted: Page): Promise<ThreadStoryPage> {
  const domain = DOMAINS.find((known) => known.anchor === anchor);
  if (!domain || !seesDomain(reader, domain)) return REFUSED;
  const scope = domainScope(reader, domain);
  // Tallies cover the whole scope, so the overview doesn't change from page to page.
  const { tallies, chapters, page } = await deckOf(reader, scope, wanted);
  return {
    ...page,
    title: domain.title,
    subtitle: `The last ${RECENT_DAYS} days`,
    chapters: chapters.map(({ kind, ...place }) => ({
      subject_type: kind.type,
      label: kind.journey,
      docs_label: kind.many,
      ...place,
    })),
    overview: {
      domain: domain.name,
      window_from: scope.from,
      window_to: scope.to,
      figures: tallies.flatMap(({ kind, amount }) =>
        kind.sum ? { label: kind.sum, amount, currency: reader.currency, journeys: [kind.journey] } : [],
      ),
      counts: tallies.map(({ kind, open }) => ({ label: `Open ${kind.many}`, value: open })),
      chapters: chapters.length,
      overdue: sumOf(tallies, 'overdue'),
      due_soon: sumOf(tallies, 'dueSoon'),
    },
  };
}

export async function threadStory(reader: Reader, subject: Subject, wanted: Page): Promise<ThreadStoryPage> {
  const { subject_type: type, subject_id: id } = subject;
  // Domains are told by domainStory, which adds chapters and an overview.
  if (type === 'domain' || !(await seesSubject(reader, subject))) return REFUSED;
  const kind = kindOf(type);
  // After the check above, a type without a kind can only be a customer.
  if (!kind) return (await deckOf(reader, customerScope(id), wanted)).page;
  // An order brings along what came of it; any other record stands alone.
  return (await deckOf(reader, kind === ORDER ? orderScope(id) : recordScope(kind, id), wanted)).page;
}

/** One kind of a customer's records. */
export async function sectionStory(
  reader: Reader,
  anchor: Subject,
  type: string,
  wanted: Page,
): Promise<ThreadStoryPage> {
  const title = anchor.subject_type === 'customer' && (await customerName(reader, anchor.subject_id));
  const scope = customerScope(anchor.subject_id);
  // Searches only the kinds that belong to a customer, so other types are refused.
  const kind = scope.kinds.find((known) => known.type === type);
  if (!title || !kind || !reader.sight(kind.screen)) return REFUSED;
  // Narrowing the kinds keeps the customer's condition and anchor, so total and offsets count
  // within this one kind.
  return {
    ...(await deckOf(reader, { ...scope, kinds: [kind] }, wanted)).page,
    title,
    subtitle: kind.journey,
  };
}
