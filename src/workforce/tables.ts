import { supabase } from '@/app/backend/client';
import { isDuplicate, isOutcomeUnknown } from '@/app/backend/failures';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { withTimeout } from '@/app/backend/requests';
import type { CompanyRow } from './records';

export const WORKER_NAME = 'id, first_name, last_name, employee_code';
export const LIMIT = 15_000;
/** The look after a lost answer: its user has waited already. */
const LOOK_LIMIT = 5_000;

type Values = Record<string, string | number | boolean | undefined>;

export interface Selection {
  columns?: string;
  /** A value that is left out narrows nothing. */
  equal?: Values;
  from?: Values;
  to?: Values;
  order?: string;
  descending?: boolean;
}

/** The query for a company's rows of a table. */
export function rowsOf(
  table: string,
  companyId: string,
  { columns = '*', equal, from, to, order, descending }: Selection,
) {
  const query = supabase.from(table).select(columns).eq('company_id', companyId);
  for (const [test, values] of Object.entries({ eq: equal, gte: from, lte: to }))
    for (const [column, value] of Object.entries(values ?? {}))
      if (value !== undefined) query.filter(column, test, value);
  return order ? query.order(order, { ascending: !descending }) : query;
}

export const listRows = <Row extends { id: string }>(
  table: string,
  companyId: string,
  selection: Selection,
) => readAll<Row>(() => rowsOf(table, companyId, selection));

/** Fails when there are several. */
export async function findRow<Row>(
  table: string,
  companyId: string,
  selection: Selection,
): Promise<Row | null> {
  const { data } = await rowsOf(table, companyId, selection).maybeSingle().throwOnError();
  return data as Row | null;
}

/** Fails when there is none. */
export async function getRow<Row>(
  table: string,
  companyId: string,
  id: string,
  columns?: string,
): Promise<Row> {
  const { data } = await rowsOf(table, companyId, { columns, equal: { id } }).single().throwOnError();
  return data as Row;
}

/**
 * Sends a write within the time limit. When its answer is missing, or it was there already, `look` tells whether it has landed.
 * The failure stands when it hasn't, or when the look fails too: sending the same write again must be harmless.
 */
export async function sendAndLook<Answer>(
  label: string,
  send: PromiseLike<Answer>,
  look: () => Promise<Answer | null>,
): Promise<Answer> {
  try {
    return await withTimeout(Promise.resolve(send), LIMIT, label);
  } catch (error) {
    if (!isOutcomeUnknown(error) && !isDuplicate(error)) throw error;
    const landed = await withTimeout(look(), LOOK_LIMIT).catch(() => null);
    if (landed === null) throw error;
    return landed;
  }
}

/** Inserts a row that carries its own id, and answers what is stored under that id, by this try or an earlier one. */
export const insertInTime = <Row>(label: string, table: string, row: CompanyRow) =>
  sendAndLook(
    label,
    supabase
      .from(table)
      .insert(row)
      .select()
      .single()
      .throwOnError()
      .then(({ data }) => data as Row),
    () => findRow<Row>(table, row.company_id, { equal: { id: row.id } }),
  );

/** Somebody else has decided first. */
export class AlreadyDecided extends Error {}

interface Decision {
  table: string;
  id: string;
  /** What the row is called in a refusal. */
  noun: string;
  /** The test that the status must still pass. */
  only: [test: 'eq' | 'neq', status: string];
  change: { status: string } & Record<string, unknown>;
  /** The column of the change that names who decides. */
  by: string;
}

/** Moves a row on unless a colleague has. The user's own decision, sent again after a lost answer, counts as made. */
export async function decide<Row extends { status: string }>({
  table,
  id,
  noun,
  only,
  change,
  by,
}: Decision): Promise<Row> {
  const companyId = requireCompany();
  const stored = () => getRow<Row>(table, companyId, id);
  const isMine = (row: Row) => row.status === change.status && row[by as keyof Row] === change[by];
  const write = supabase
    .from(table)
    .update(change)
    .match({ id, company_id: companyId })
    .filter('status', ...only);
  const [written] = await sendAndLook(
    noun,
    write
      .select()
      .throwOnError()
      .then(({ data }) => data as Row[]),
    () => stored().then((row) => (isMine(row) ? [row] : null)),
  );
  const row = written ?? (await stored());
  if (!isMine(row)) throw new AlreadyDecided(`This ${noun} has already been ${row.status}`);
  return row;
}
