/*
 * Carries out inserts, updates and deletes on one table and answers with the written rows or just
 * their number. The request is first planned like a read, so the usual filters choose the rows to
 * change or delete and the usual selection shapes the answer. writeSql then builds a statement
 * that returns the rows it touched, which is handed to answerRows or wrapped in a count. Both ways
 * use the same Parameters object, so the placeholders in the write keep their values.
 */
import type { Database } from '../postgres/database';
import { identifier } from '../postgres/identifier';
import { answerRows } from './answerRows';
import type { Catalog, Table } from './catalog';
import { type Answer, RestError } from './errors';
import { applyQuery, planRead, type ReadPlan } from './readPlan';
import { Parameters, tableSource, whereSql } from './readSql';
import { type Json, parseBody, preferences, type RestRequest, readingPart, wantsOneRow } from './request';
import { parseSelection } from './selection';

export async function writeTable(
  db: Database,
  catalog: Catalog,
  table: Table,
  request: RestRequest,
): Promise<Answer> {
  const wishes = preferences(request);
  const parameters = new Parameters();
  const plan = planRead(catalog, table, parseSelection(request.query.get('select') || '*'));
  // These three keys have meanings of their own and would otherwise be read as filters on columns.
  applyQuery(plan, readingPart(request, ['select', 'columns', 'on_conflict']));
  // Has to come before the conditions are cleared, since the where clause is built from them. It
  // also refuses unknown columns before the transaction begins, so Rest.handle can try again
  // without writing twice.
  const write = writeSql(table, plan, parameters, request);
  // The filters chose the rows to write; what is answered are all that were written.
  plan.conditions = [];
  const status = request.method === 'POST' ? 201 : 200;
  // One transaction: a caller who wanted one row and hit several has changed none.
  return db.transaction(async (transaction) => {
    if (wishes.return === 'representation') {
      // Lifts the cap of MAX_ROWS that planRead sets for reads.
      plan.limit = Number.MAX_SAFE_INTEGER;
      const wanted = { status, oneRow: wantsOneRow(request), count: !!wishes.count, made: write };
      return answerRows(transaction, plan, parameters, wanted);
    }
    const counting = `with made_ as (${write}) select count(*)::int as written from made_`;
    const [row] = await transaction.query<{ written: number }>(counting, parameters.values);
    const count = wishes.count ? row?.written : '*';
    return { status: status === 201 ? 201 : 204, headers: { 'content-range': `*/${count}` } };
  });
}

function writeSql(table: Table, plan: ReadPlan, parameters: Parameters, request: RestRequest): string {
  const target = `${tableSource(plan)} as ${identifier(plan.alias)}`;
  const returning = `returning ${identifier(plan.alias)}.*`;
  switch (request.method) {
    case 'POST':
      return `${insertSql(table, target, parameters, request)} ${returning}`;
    case 'PATCH': {
      const body = parseBody(request);
      const columns = Object.keys(body).map((name) => column(table, name));
      // Nothing to change: no row counts as changed.
      if (!columns.length) return `select * from ${tableSource(plan)} where false`;
      // The table's row type gives each JSON value the type of its column. Keys that the body
      // lacks are null in this record, so `set` names just the body's own: `{"city":"Oslo"}` gives
      // `city = body_.city` and leaves the other columns alone.
      const record = `json_populate_record(null::${tableSource(plan)}, ${parameters.add(JSON.stringify(body))})`;
      const changes = columns.map(({ name }) => `${identifier(name)} = body_.${identifier(name)}`);
      const where = chosenRows('UPDATE', plan, parameters);
      return `update ${target} set ${changes.join(', ')} from ${record} as body_ ${where} ${returning}`;
    }
    case 'DELETE':
      return `delete from ${target} ${chosenRows('DELETE', plan, parameters)} ${returning}`;
    default:
      throw new RestError(405, 'PGRST117', `Unsupported HTTP method: ${request.method}`);
  }
}

/** A forgotten filter must not reach every row of a table. */
function chosenRows(change: string, plan: ReadPlan, parameters: Parameters): string {
  const where = whereSql(plan, parameters);
  if (where) return where;
  throw new RestError(400, '21000', `${change} requires a WHERE clause`);
}

function insertSql(table: Table, target: string, parameters: Parameters, request: RestRequest): string {
  const body = parseBody(request);
  const rows = Array.isArray(body) ? body : [body];
  const columns = writtenColumns(table, rows, request);
  // A single empty object inserts one row of defaults, an empty list none.
  if (!columns.length)
    return `insert into ${target} ${rows.length ? 'default values' : 'select where false'}`;
  const names = columns.map(({ name }) => identifier(name)).join(', ');
  const wishes = preferences(request);
  // A key that a row lacks is written as null, unless the client asks for the column's default.
  const source =
    wishes.missing === 'default'
      ? withDefaults(columns, rows, parameters)
      : `${parameters.add(JSON.stringify(rows))}::json`;
  const record = `json_populate_recordset(null::public.${identifier(table.name)}, ${source})`;
  const insert = `insert into ${target} (${names}) select ${names} from ${record}`;
  if (!wishes.resolution) return insert;
  // A conflict is judged by the named columns, or else by the primary key. `excluded` is the row
  // that was to be inserted, so merging copies its written columns over the stored ones. Rows
  // skipped by `nothing` are neither returned nor counted.
  const key = request.query.get('on_conflict')?.split(',') ?? table.primaryKey;
  const merge = columns.map(({ name }) => `${identifier(name)} = excluded.${identifier(name)}`).join(', ');
  const action = wishes.resolution === 'merge-duplicates' ? `update set ${merge}` : 'nothing';
  return `${insert} on conflict (${key.map(identifier).join(', ')}) do ${action}`;
}

function withDefaults(columns: Table['columns'], rows: Json[], parameters: Parameters): string {
  // The right side of `||` wins, so defaults fill just the keys that a row lacks, and a null that
  // was given stays null. The cast is needed because jsonb_build_object takes values of any type,
  // which leaves a bare parameter without one.
  const defaults = columns
    .filter((item) => item.default)
    .map((item) => `${parameters.add(item.name)}::text, ${item.default}`);
  return `(select json_agg(jsonb_build_object(${defaults.join(', ')}) || given_)
    from jsonb_array_elements(${parameters.add(JSON.stringify(rows))}::jsonb) given_)`;
}

function writtenColumns(table: Table, rows: Json[], { query }: RestRequest): Table['columns'] {
  // Without `columns`, the keys of all rows are united: `[{"a":1},{"b":2}]` writes both `a` and
  // `b` for both rows.
  const listed = query.get('columns');
  const names = listed
    ? parseSelection(listed).columns.map(({ name }) => name)
    : [...new Set(rows.flatMap((row) => Object.keys(row)))];
  return names.map((name) => column(table, name));
}

/**
 * PGRST204 is among the codes for which Rest.handle may read the catalogue anew, so a column added
 * in the meantime is found at the second try.
 */
function column(table: Table, name: string): Table['columns'][number] {
  const found = table.columns.find((item) => item.name === name);
  if (found) return found;
  const message = `Could not find the '${name}' column of '${table.name}' in the schema cache`;
  throw new RestError(400, 'PGRST204', message);
}
