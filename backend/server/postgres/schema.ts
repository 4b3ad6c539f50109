import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { bucketsSql } from '../buckets/bucketsSql';
import { changesSql, watchPublishedSql } from '../realtime/changesSql';
import type { Database } from './database';
import { splitStatements } from './sqlStatements';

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

/** Runs the files and tells what failed, one line for each fault. Everything that works is there afterwards. */
export async function loadSchema(db: Database, files = schemaFiles()): Promise<string[]> {
  const faults: string[] = [];
  await db.exec(bucketsSql + changesSql);
  for (const file of files) {
    const sql = readFileSync(file, 'utf8');
    try {
      await db.exec(sql);
    } catch {
      // The whole file was undone: find the statement, and keep the others for those who need them.
      faults.push(...(await loadStatements(db, relative(process.cwd(), file), sql)));
    }
  }
  await db.exec(watchPublishedSql);
  return faults;
}

async function loadStatements(db: Database, name: string, sql: string): Promise<string[]> {
  const faults: string[] = [];
  for (const { text, line } of splitStatements(sql)) {
    try {
      await db.exec(text);
    } catch (error) {
      const { message, position } = error as Error & { position?: string };
      const before = text.slice(0, Number(position ?? 0)).split('\n').length - 1;
      faults.push(`${name}:${line + before}: ${message}`);
    }
  }
  return faults;
}
