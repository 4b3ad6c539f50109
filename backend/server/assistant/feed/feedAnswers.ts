/*
 * Maps each route of the feed to the function that answers it. A request is first turned into a
 * reader, which carries the employee's rights, and a way to read its values as text; the work then
 * goes to the deck, stories, widgets or social functions. Routes on comments and reactions pass an
 * extra check that the employee may see the subject, before anything is read or written.
 */
import type { Employee } from '../../identity/verify';
import type { Services } from '../../service';
import { refusal } from '../replies';
import { deckOf } from './deck';
import { periodOf } from './periods';
import { type Reader, readerOf } from './reader';
import { addComment, commentsOn, flipReaction, type Subject, seesSubject } from './social';
import { domainStory, sectionStory, threadStory } from './stories';
import { widgetsOf } from './widgets';

/** Reads a value from the request's query or body. Anything that isn't text reads as empty. */
type ReadText = (name: string) => string;

const answer =
  (work: (reader: Reader, given: ReadText, query: URLSearchParams) => unknown) =>
  async ({ db }: Services, employee: Employee, query: URLSearchParams, body: Record<string, unknown>) => {
    // Text in the body wins over the query. A body value of another type, such as the number 5, is
    // passed over and the query is tried instead.
    const given: ReadText = (name) => (typeof body[name] === 'string' ? body[name] : (query.get(name) ?? ''));
    return work(await readerOf(db, employee), given, query);
  };

/**
 * `as` is the prefix of the two names, since the section route sends its subject as `anchorType`
 * and `anchorId`.
 */
const subjectOf = (given: ReadText, as = 'subject'): Subject => ({
  subject_type: given(`${as}Type`),
  subject_id: given(`${as}Id`).toLowerCase(),
});

const aboutSubject = (work: (reader: Reader, subject: Subject, given: ReadText) => unknown) =>
  answer(async (reader, given) => {
    const subject = subjectOf(given);
    return (await seesSubject(reader, subject))
      ? work(reader, subject, given)
      : refusal(403, 'not_authorized');
  });

/**
 * Takes digits only: with a usual 12 and a most of 50, “80” gives 50, while “-1”, “2.5” or no
 * value gives 12.
 */
const whole = (text: string, usual: number, most: number) =>
  /^\d+$/.test(text) ? Math.min(Number(text), most) : usual;

const pageOf = (given: ReadText) => ({
  offset: whole(given('offset'), 0, 1e9),
  limit: whole(given('limit'), 12, 50),
});

export const FEED_ANSWERS = {
  'GET /me/feed': answer((reader, given) => deckOf(reader, whole(given('limit'), 20, 50))),
  'GET /me/widgets': answer((reader, _, query) => {
    const period = periodOf(query, reader.today);
    return period ? widgetsOf(reader, period) : refusal(400, 'bad_period');
  }),
  'GET /me/domain/story': answer((reader, given) => domainStory(reader, given('anchorType'), pageOf(given))),
  'GET /me/thread/story': answer((reader, given) => threadStory(reader, subjectOf(given), pageOf(given))),
  'GET /me/thread/section': answer((reader, given) =>
    sectionStory(reader, subjectOf(given, 'anchor'), given('subjectType'), pageOf(given)),
  ),
  'GET /me/feed/comments': aboutSubject(async (reader, subject, given) => ({
    ok: true,
    comments: await commentsOn(reader, subject, whole(given('limit'), 50, 200)),
  })),
  'POST /me/feed/comment': aboutSubject(async (reader, subject, given) => {
    const content = given('content').trim();
    // The length is measured after trimming, so spaces alone count as empty.
    if (!content || content.length > 2000) return refusal(400, 'bad_comment');
    return { ok: true, comment: await addComment(reader, subject, content) };
  }),
  'POST /me/feed/social': aboutSubject(async (reader, subject, given) => {
    const kind = given('kind');
    if (kind !== 'appreciate' && kind !== 'save') return refusal(400, 'bad_kind');
    await flipReaction(reader, subject, kind, kind === 'save' ? given('occurrenceId') : '', given('title'));
    return { ok: true };
  }),
};
