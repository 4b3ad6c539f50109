import type { Database } from '../postgres/database';
import { type Answer, RestError } from './errors';
import type { ReadPlan } from './readPlan';
import { countSql, type Parameters, rowsSql } from './readSql';

interface Wanted {
  status?: number;
  oneRow: boolean;
  /** Count all rows that match, beyond those answered. */
  count: boolean;
  /** Only the count is wanted. */
  countOnly?: boolean;
  /** The statement that makes the rows, when they don't come from the plan's table. */
  made?: string;
  /** The rows are plain values in this column. */
  valueColumn?: string;
}

const CONTENT_TYPE = { 'content-type': 'application/json; charset=utf-8' };

/** Reads a plan's rows as the JSON text that the client gets, so that every type looks as the database writes it. */
export async function answerRows(
  db: Database,
  plan: ReadPlan,
  parameters: Parameters,
  wanted: Wanted,
): Promise<Answer> {
  const source = wanted.made && 'made_';
  const total = wanted.count ? `(${countSql(plan, parameters, source)})` : 'null';
  const content = wanted.valueColumn ? `row_.${wanted.valueColumn}` : 'row_';
  const rows = wanted.countOnly
    ? `select '' as body, 0 as shown, ${total}::int as total`
    : `select coalesce(json_agg(${content})::text, '[]') as body, count(*)::int as shown, ${total}::int as total
       from (${rowsSql(plan, parameters, source)}) row_`;
  const made = wanted.made ? `with made_ as (${wanted.made}) ` : '';
  const [answer] = await db.query<{ body: string; shown: number; total: number | null }>(
    made + rows,
    parameters.values,
  );
  const { body = '[]', shown = 0, total: all = null } = answer ?? {};
  if (wanted.oneRow && shown !== 1) {
    const details = `The result contains ${shown} rows`;
    throw new RestError(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', details);
  }
  if (all !== null && plan.offset > all) {
    const details = `An offset of ${plan.offset} was requested, but there are only ${all} rows.`;
    throw new RestError(416, 'PGRST103', 'Requested range not satisfiable', details);
  }
  const range = shown ? `${plan.offset}-${plan.offset + shown - 1}` : '*';
  return {
    status: wanted.status ?? (all !== null && shown < all ? 206 : 200),
    headers: { ...CONTENT_TYPE, 'content-range': `${range}/${all ?? '*'}` },
    // The one row is the list's text without its brackets.
    body: wanted.oneRow ? body.slice(1, -1) : body,
  };
}
