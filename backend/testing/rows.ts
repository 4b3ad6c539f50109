import { setting } from '@/app/settings';

/** Asks this test file's database. Numbers come as numbers and times as ISO text, as in the client's answers. */
export function sql<Row = Record<string, unknown>>(text: string, params: unknown[] = []): Promise<Row[]> {
  return send<Row[]>({ sql: text, params });
}

/** Adds rows to a table; keys left out take their defaults. */
export async function insert(table: string, rows: object[]): Promise<void> {
  await send({ table, rows });
}

/** Runs two statements in transactions of their own: the second begins before the first one's rows can be seen. */
export const overlapping = (first: string, second: string) =>
  Promise.all([
    sql(`do $$ begin ${first}; perform pg_sleep(0.5); end $$`),
    sql(`do $$ begin perform pg_sleep(0.2); ${second}; end $$`),
  ]);

/** Makes one of the backend's procedures do nothing but answer this. */
export const answerWith = (procedure: string, answer: string | null) =>
  sql(`do $do$ begin execute (
    select format('create or replace function %I(%s) returns jsonb language sql as %L', proname,
      pg_get_function_arguments(oid), $$select ${answer ? `'${answer}'::jsonb` : 'null::jsonb'}$$)
    from pg_proc where proname = '${procedure}'); end $do$`);

async function send<T>(body: object): Promise<T> {
  const response = await fetch(`${setting('supabaseUrl')}/testing`, {
    method: 'POST',
    body: JSON.stringify(body),
  });
  const text = await response.text();
  if (!response.ok) throw new Error(text);
  return JSON.parse(text);
}
