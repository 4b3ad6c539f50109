/*
 * Reads and changes what employees say about a subject: reactions, comments and the counts shown
 * with posts. A subject is a pair of type and id within the employee's company, and can be a
 * domain, a customer or a single record. seesSubject decides whether the reader may see it. The
 * other functions don't ask that themselves, so callers must do so before they read or write.
 */
import type { FeedComment } from '@/app/assistant/assistantRecords';
import type { FeedSocial } from '@/home/social/reactions';
import { isId } from '../replies';
import type { Reader } from './reader';
import { talliesOf } from './records';
import { customerName, DOMAINS, kindOf, recordScope, seesDomain } from './scopes';

export interface Subject {
  subject_type: string;
  subject_id: string;
}

/** Only who may see a record reads or adds to what is said about it. */
export async function seesSubject(reader: Reader, { subject_type: type, subject_id: id }: Subject) {
  // Domains are known by their anchor, not by a uuid, so they are settled before the id is tested.
  if (type === 'domain') return DOMAINS.some((domain) => domain.anchor === id && seesDomain(reader, domain));
  if (type === 'customer') return !!(await customerName(reader, id));
  const kind = kindOf(type);
  // A tally is enough to prove sight: it applies the same visibility as reading the record, and a
  // hidden or absent one leaves the list empty.
  return !!kind && isId(id) && (await talliesOf(reader, recordScope(kind, id))).length > 0;
}

/** Adds the numbers of likes, comments and followers. Followers are those who have liked the record or commented on it. */
export async function withSocial<Post extends Subject & { id?: string }>(
  { db, employee }: Reader,
  posts: Post[],
) {
  // Goes into each subquery below, where post is the row of the outer unnest.
  const about = `company_id = $1 and subject_type = post.type and subject_id = post.subject`;
  // Both laterals are aggregates without grouping, so each post keeps exactly one row even when
  // nobody has reacted. A like counts for the subject wherever it was given, while a save belongs
  // to one occurrence, the post's id. The union counts a person who both liked and commented as
  // one follower; three names at most are returned.
  const rows = await db.query<FeedSocial>(
    `select reacted.*, (select count(*) from assistant.comments where ${about}) as comment_count, followed.*, true as comments_allowed
     from unnest($3::text[], $4::text[], $5::text[]) with ordinality post (type, subject, occurrence, place),
     lateral (
       select count(*) filter (where kind = 'appreciate') as appreciate_count,
         count(*) filter (where kind = 'appreciate' and user_id = $2) > 0 as i_appreciated,
         count(*) filter (where kind = 'save' and user_id = $2 and occurrence_id = post.occurrence) > 0 as i_saved
       from assistant.reactions where ${about}
     ) reacted,
     lateral (
       select count(*) as follower_count, coalesce((array_agg(name order by name))[1:3], '{}') as follower_names from users
       where id in (
         select user_id from assistant.comments where ${about}
         union select user_id from assistant.reactions where ${about} and kind = 'appreciate'
       )
     ) followed
     order by place`,
    [
      employee.company_id,
      employee.id,
      posts.map((post) => post.subject_type),
      posts.map((post) => post.subject_id),
      posts.map((post) => post.id),
    ],
  );
  // Matching by position relies on one row for each post and on "order by place".
  return posts.map((post, place) => ({ ...post, social: rows[place] }));
}

/**
 * The order must fit $1, $2 and $3 in the queries that spread it.
 */
const keyOf = ({ employee }: Reader, subject: Subject) => [
  employee.company_id,
  subject.subject_type,
  subject.subject_id,
];

export async function flipReaction(
  reader: Reader,
  subject: Subject,
  kind: string,
  occurrence: string,
  title: string,
) {
  // One statement does the switching: it deletes the employee's reaction and inserts one only if
  // there was nothing to delete. A first call adds a like and a second takes it away.
  await reader.db.query(
    `with taken_back as (
       delete from assistant.reactions
       where (company_id, subject_type, subject_id, user_id, kind, occurrence_id) = ($1, $2, $3, $4, $5, $6) returning 1
     )
     insert into assistant.reactions select $1, $2, $3, $4, $5, $6, nullif($7, '') where not exists (select from taken_back)
     on conflict do nothing`,
    [...keyOf(reader, subject), reader.employee.id, kind, occurrence, title],
  );
}

/**
 * Shared by select and returning, so a new comment has the same shape as a listed one.
 */
const COMMENT = 'id, (select name from users where id = user_id) as author_name, created_at, content';

/** The latest comments, the oldest of them first. */
export async function commentsOn(reader: Reader, subject: Subject, limit: number) {
  // Newest first lets the limit cut off the oldest. With a limit of 2, comments 1, 2, 3 are read
  // as 3, 2 and returned as 2, 3.
  const latest = await reader.db.query<FeedComment>(
    `select ${COMMENT} from assistant.comments where (company_id, subject_type, subject_id) = ($1, $2, $3)
     order by created_at desc, id desc limit $4`,
    [...keyOf(reader, subject), limit],
  );
  return latest.reverse();
}

export async function addComment(reader: Reader, subject: Subject, content: string) {
  const [comment] = await reader.db.query<FeedComment>(
    `insert into assistant.comments (company_id, subject_type, subject_id, user_id, content) values ($1, $2, $3, $4, $5)
     returning ${COMMENT}`,
    [...keyOf(reader, subject), reader.employee.id, content],
  );
  return comment;
}
