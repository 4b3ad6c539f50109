/*
 * Runs a database function that a client calls by name, and turns its result into an HTTP answer.
 * The function is chosen by its name and the names of the arguments given. What it returns then
 * decides the path: nothing or a single value is answered directly, while rows go through the same
 * reading plan as a table, so that the client can select from them. Both paths build the call with
 * the same helper and run in one transaction.
 */
import type { Database } from '../postgres/database';
import { identifier } from '../postgres/identifier';
import { answerRows } from './answerRows';
import type { Catalog, Procedure } from './catalog';
import { type Answer, RestError } from './errors';
import { applyQuery, planRead } from './readPlan';
import { Parameters } from './readSql';
import { type Json, parseBody, preferences, type RestRequest, readingPart, wantsOneRow } from './request';
import { parseSelection } from './selection';

export async function callProcedure(
  db: Database,
  catalog: Catalog,
  name: string,
  request: RestRequest,
): Promise<Answer> {
  // Without a body there are no arguments, which suits only a function whose parameters are all
  // optional.
  const given = request.body ? (parseBody(request) as Json) : {};
  const procedure = findProcedure(catalog, name, Object.keys(given));
  const parameters = new Parameters();
  const { answers } = procedure;
  // A procedure is one transaction, whatever it answers.
  return db.transaction(async (transaction) => {
    // In a statement of its own, since one that is running keeps the limit it began with.
    if (procedure.timeout) {
      // The last argument, true, limits the setting to this transaction.
      await transaction.query(`select set_config('statement_timeout', $1, true)`, [procedure.timeout]);
    }
    if (answers === 'nothing' || answers === 'value') {
      // Building the call also fills the parameters, so it must come before their values are read.
      const sql = `select to_json(${callSql(procedure, given, parameters)})::text as body`;
      const [row] = await transaction.query<{ body: string | null }>(sql, parameters.values);
      if (answers === 'nothing') return { status: 204 };
      // A function that returns SQL null gives a null body here, which becomes the JSON text
      // "null".
      return { status: 200, headers: { 'content-type': 'application/json' }, body: row?.body ?? 'null' };
    }
    // A function may return rows of no known table; an empty description under its own name stands
    // in for the plan.
    const table = catalog.tables.get(procedure.table ?? '') ?? {
      name,
      columns: [],
      primaryKey: [],
      uniqueKeys: [],
    };
    const plan = planRead(catalog, table, parseSelection(request.query.get('select') || '*'));
    applyQuery(plan, readingPart(request, ['select']));
    // Shares its list of values with the plan's conditions, since both end up in one statement.
    const call = callSql(procedure, given, parameters);
    return answerRows(transaction, plan, parameters, {
      oneRow: answers === 'row' || wantsOneRow(request),
      count: !!preferences(request).count,
      made: answers === 'values' ? `select ${call} as value_` : `select * from ${call}`,
      valueColumn: answers === 'values' ? 'value_' : undefined,
    });
  });
}

/**
 * Takes the first function that knows all given names and gets all it requires. With a required
 * "a" and an optional "b", {a} fits, but {b} and {a, c} don't.
 */
function findProcedure(catalog: Catalog, name: string, given: string[]): Procedure {
  const found = catalog.procedures.find(
    (procedure) =>
      procedure.name === name &&
      given.every((key) => procedure.parameters.some((parameter) => parameter.name === key)) &&
      procedure.parameters.every((parameter) => parameter.optional || given.includes(parameter.name)),
  );
  if (found) return found;
  const parameters = given.length ? `(${given.join(', ')})` : ' without parameters';
  throw new RestError(
    404,
    'PGRST202',
    `Could not find the function public.${name}${parameters} in the schema cache`,
    `Searched for the function public.${name}${parameters}, but no matches were found in the schema cache.`,
  );
}

/** The call, each argument read from the JSON text as the type that its parameter has. */
function callSql({ name, parameters: expected }: Procedure, given: Json, parameters: Parameters): string {
  // An optional parameter that was not given is left out of the call, so that its SQL default
  // applies.
  const args = expected
    .filter((parameter) => parameter.name in given)
    .map((parameter) => {
      const key = identifier(parameter.name);
      // An integer p_id given as 5 travels as {"p_id":5}, and json_to_record reads it back as an
      // integer. Only names and types are written into the SQL.
      const value = parameters.add(JSON.stringify({ [parameter.name]: given[parameter.name] }));
      return `${key} := (select ${key} from json_to_record(${value}) as given_(${key} ${parameter.type}))`;
    });
  return `public.${identifier(name)}(${args.join(', ')})`;
}
