import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { grow } from '@backend/demo/grow';
import { clientSettings } from '@backend/server/app/clientSettings';
import { startGateway } from '@backend/server/gateway';
import { openDatabase } from '@backend/server/postgres/database';
import { startPostgres } from '@backend/server/postgres/postgres';
import { Templates } from '@backend/testing/templates';

export const GROWN_BY = 10_000;

/** Two backends on one database server: the demo company as it comes, and grown in every large table. */
export async function startCompanies() {
  const folder = mkdtempSync(join(tmpdir(), 'vorka-bench-'));
  const postgres = await startPostgres(folder, { lasting: false });
  const stopping = [() => postgres.stop()];
  async function stop() {
    for (const end of stopping.splice(0).reverse()) await end();
    rmSync(folder, { recursive: true, force: true });
  }

  const templates = new Templates(postgres.connection);
  async function open(name: string, rows: number) {
    await templates.copy((await templates.get('demo')).name, name);
    const db = openDatabase(postgres.connection(name));
    stopping.push(() => db.close());
    await (rows ? grow(db, rows) : db.exec('vacuum analyze'));
    const gateway = await startGateway({ db, port: 0, log: console.error });
    stopping.push(() => gateway.close());
    return clientSettings(gateway.url);
  }

  try {
    return { demo: await open('demo', 0), grown: await open('grown', GROWN_BY), stop };
  } catch (error) {
    await stop();
    throw error;
  }
}
