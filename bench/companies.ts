import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { grow } from '@backend/demo/grow';
import { clientSettings } from '@backend/server/app/clientSettings';
import { startGateway } from '@backend/server/gateway';
import { openDatabase } from '@backend/server/postgres/database';
import { startPostgres } from '@backend/server/postgres/postgres';
import { rowAccess } from '@backend/testing/rowAccess';
import { Templates } from '@backend/testing/templates';

/** A database server on which any number of demo companies can be opened, each behind a backend of its own. */
export async function startCompanies() {
  const folder = mkdtempSync(join(tmpdir(), 'vorka-bench-'));
  const postgres = await startPostgres(folder, { lasting: false });
  const stopping = [() => postgres.stop()];
  const templates = new Templates(postgres.connection);
  return {
    /** The demo company as it comes, or with so many rows more in every large table. Answers the app's settings for it. */
    async open(name: string, moreRows = 0) {
      await templates.copy(await templates.get('demo'), name);
      const db = openDatabase(postgres.connection(name));
      stopping.push(() => db.close());
      await (moreRows ? grow(db, moreRows) : db.exec('vacuum analyze'));
      const gateway = await startGateway({ db, port: 0, extra: [rowAccess], log: console.error });
      stopping.push(() => gateway.close());
      return clientSettings(gateway.url);
    },
    async stop() {
      for (const end of stopping.splice(0).reverse()) await end();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
