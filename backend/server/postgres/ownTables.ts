import type { Database } from './database';

/** Creates the tables of a service beside the application's own, once for each database that it meets. */
export function ownTables(sql: string): (db: Database) => Promise<void> {
  const ready = new WeakMap<Database, Promise<void>>();
  return (db) => {
    const creating = ready.get(db) ?? db.exec(sql);
    ready.set(db, creating);
    return creating;
  };
}
