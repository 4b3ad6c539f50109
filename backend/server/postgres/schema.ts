import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { bucketsSql } from '../buckets/bucketsSql';
import { changesSql, watchPublishedSql } from '../realtime/changesSql';
import type { Database } from './database';

const backend = join(__dirname, '../..');

/**
 * The files that make up the schema, in the order in which they run: what a hosted project has, names for its foreign keys that hold here
 * only, then what the app adds to it.
 */
export function schemaFiles(): string[] {
  const folder = join(backend, 'database');
  const names = readdirSync(folder).filter((name) => name.endsWith('.sql'));
  return [
    ...names.sort().map((name) => join(folder, name)),
    join(__dirname, 'keyNames.sql'),
    join(backend, 'additions.sql'),
  ];
}

/** Runs the files. Stops at the first fault and names its file, and the line where PostgreSQL tells it. */
export async function loadSchema(db: Database) {
  await db.exec(bucketsSql + changesSql);
  for (const file of schemaFiles()) {
    const sql = readFileSync(file, 'utf8');
    await db.exec(sql).catch(({ message, position }: Error & { position?: string }) => {
      const line = position ? `:${sql.slice(0, Number(position)).split('\n').length}` : '';
      throw new Error(`${relative(process.cwd(), file)}${line}: ${message}`);
    });
  }
  await db.exec(watchPublishedSql);
}
