/*
 * Turns a scope into tallies or into full records with stages, lines and party. Each kind gets a
 * query of its own, put together from the SQL fragments of its RecordKind and run through
 * reader.ask, which answers nothing for a screen that the reader may not see. Fragments go into
 * the SQL as text, while the scope's dates and anchor travel as parameters.
 */
import type { JourneyStage, StoryLine, StoryParty } from '@/home/threads/threadRecords';
import type { Period } from '../claims/claims';
import { type RecordKind, visible } from '../recordKinds';
import type { Reader } from './reader';

/** A choice of records: their kinds, and a condition for each kind. */
export interface Scope extends Partial<Period> {
  kinds: RecordKind[];
  /**
   * Returns SQL that is joined on with "and", so an "or" at its top level needs brackets. It may
   * use the record as r and the columns of asked, such as anchor_id.
   */
  where: (kind: RecordKind) => string;
  anchorId?: string;
}

export interface Tally {
  kind: RecordKind;
  count: number;
  open: number;
  overdue: number;
  /**
   * Open records due from today up to 3 days ahead; those due earlier are in overdue, so no record
   * is in both.
   */
  dueSoon: number;
  /** Of the records that count. */
  amount: number;
}

export interface Told {
  kind: RecordKind;
  id: string;
  number: string;
  status: string;
  day: string | null;
  due: string | null;
  amount: number | null;
  balance: number | null;
  currency: string | null;
  open: boolean;
  notes: string | null;
  created_at: string;
  owner: string | null;
  party: (StoryParty & { id: string }) | null;
  stages: JourneyStage[];
  lines: StoryLine[];
}

/** Counts and sums for each kind of the scope, without the kinds of which the reader sees no records. */
export async function talliesOf(reader: Reader, scope: Scope): Promise<Tally[]> {
  const tallies = scope.kinds.map(async (kind) => {
    // A kind without a due date compares null with today, which no filter accepts, so its overdue
    // and dueSoon stay 0.
    const { open, due = 'null::date', amount = '0', counts = 'true' } = kind;
    const rows = await reader.ask<Omit<Tally, 'kind'>>(
      kind.screen,
      `select count(*), count(*) filter (where ${open}) as open, count(*) filter (where ${open} and ${due} < today) as overdue,
         count(*) filter (where ${open} and ${due} between today and today + 3) as "dueSoon",
         coalesce(sum(${amount}) filter (where ${counts}), 0) as amount
       from ${visible(kind)} and ${scope.where(kind)}`,
      scope,
    );
    // An aggregate without grouping yields a row even when nothing matches, so kinds with a count
    // of 0 have to be taken out here.
    return rows.filter(({ count }) => count > 0).map((row) => ({ kind, ...row }));
  });
  return (await Promise.all(tallies)).flat();
}

const PARTIES = {
  customer: '(select id, name, code, city, country, phone, email from customers where id = r.customer_id)',
  supplier:
    '(select id, name, code, city, country, contact_person, phone, email from suppliers where id = r.supplier_id)',
};

/** A page of one kind's records with their stages and lines, the latest first. */
export async function recordsOf(
  reader: Reader,
  scope: Scope,
  kind: RecordKind,
  limit: number,
  offset = 0,
): Promise<Told[]> {
  // The id settles ties, so that pages read with different offsets neither repeat nor skip a
  // record while the data stays the same.
  const order = `${kind.day} desc nulls last, r.created_at desc, r.id desc`;
  const stages = kind.stages.map(
    ([label, done, day, partly = 'false']) =>
      `json_build_object('key', '${label}', 'label', '${label}', 'date', case when ${done} then ${day ?? 'null::date'} end,
         'state', case when ${done} then 'done' when ${partly} then 'partial' else 'ahead' end)`,
  );
  // The limit sits in the inner query, so party, lines and stages are worked out just for the
  // records of the page. The order is repeated outside because SQL doesn't promise to keep that of
  // a subquery.
  const rows = await reader.ask<Omit<Told, 'kind'>>(
    kind.screen,
    `select r.id, ${kind.number} as number, r.status, ${kind.day} as day, ${kind.due ?? 'null'} as due,
       ${kind.amount ?? 'null'} as amount, ${kind.balance ?? 'null'} as balance, ${kind.open} as open,
       ${kind.party === 'supplier' ? 'r.currency' : 'null'} as currency, ${kind.notes ?? 'r.notes'} as notes, r.created_at,
       (select name from users where id = coalesce(${kind.owners.map((column) => `r.${column}`)})) as owner,
       ${kind.party ? `(select to_json(party) from ${PARTIES[kind.party]} party)` : 'null'} as party,
       json_build_array(${stages}) as stages,
       ${kind.lines ? `(select coalesce(json_agg(line), '[]') from (${kind.lines}) line)` : `'[]'::json`} as lines
     from (select r.* from ${visible(kind)} and ${scope.where(kind)} order by ${order} limit ${limit} offset ${offset}) r
     order by ${order}`,
    scope,
  );
  return rows.map((row) => ({ kind, ...row }));
}

/** The latest few of each kind. */
export const latestOf = async (reader: Reader, scope: Scope, each: number) =>
  (await Promise.all(scope.kinds.map((kind) => recordsOf(reader, scope, kind, each)))).flat();

/**
 * Sorts a copy, as sort would change the caller's array.
 */
export const newestFirst = (records: Told[]) =>
  [...records].sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));
