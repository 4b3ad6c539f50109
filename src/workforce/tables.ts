import { supabase } from '@/app/backend/client';
import { isInDoubt } from '@/app/backend/failures';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { withTimeout } from '@/app/backend/requests';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';

export const WORKER_NAME = 'id, first_name, last_name, employee_code';
export const LIMIT = 15_000;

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
 * For a write that may be sent again without harm: a lost answer costs a second try, and is told only when that one is lost too.
 * Both together have the time limit.
 */
export const sendTwice = <Answer>(label: string, write: () => PromiseLike<Answer>) =>
  withTimeout(
    Promise.resolve(write()).catch((error) => {
      if (isInDoubt(error)) return write();
      throw error;
    }),
    LIMIT,
    label,
  );

/** Somebody else has decided first. */
export class AlreadyDecided extends Error {}

interface Decision {
  table: string;
  id: string;
  /** What the row is called in a refusal. */
  noun: string;
  isOpen: (status: string) => boolean;
  change: { status: string } & Record<string, unknown>;
  /** The column of the change that names who decides. */
  by: string;
}

/** Moves a row on unless a colleague has. The user's own decision, sent again after a lost answer, counts as made. */
export async function decide<Row extends { status: string }>({
  table,
  id,
  noun,
  isOpen,
  change,
  by,
}: Decision): Promise<Row> {
  const match = ownRow(id);
  const { after } = await sendTwice(noun, () =>
    conditionalUpdate<Row>({
      table,
      match,
      guard: ['status'],
      change(row) {
        const isMine = row.status === change.status && row[by as keyof Row] === change[by];
        if (!isMine && !isOpen(row.status))
          throw new AlreadyDecided(`This ${noun} has already been ${row.status}`);
        return change as Partial<Row>;
      },
    }),
  );
  return after;
}
