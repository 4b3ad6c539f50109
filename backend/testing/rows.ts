import { setting } from '@/app/settings';

/** Asks this test file's database. Numbers come as numbers and times as ISO text, as in the client's answers. */
export function sql<Row = Record<string, unknown>>(text: string, params: unknown[] = []): Promise<Row[]> {
  return send<Row[]>({ sql: text, params });
}

/** Adds rows to a table; keys left out take their defaults. */
export async function insert(table: string, rows: object[]): Promise<void> {
  await send({ table, rows });
}

async function send<T>(body: object): Promise<T> {
  const response = await fetch(`${setting('supabaseUrl')}/testing`, {
    method: 'POST',
    body: JSON.stringify(body),
  });
  const text = await response.text();
  if (!response.ok) throw new Error(text);
  return JSON.parse(text);
}
