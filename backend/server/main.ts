/*
 * Brings up the whole backend for one data folder: Postgres, then the database, filled with tables
 * and demo rows if the folder is empty, then the gateway. If a backend already runs on the folder,
 * it only reports where. Each part that starts adds its own stop to a list, which is worked
 * through backwards at the end.
 */
import { parseArgs } from 'node:util';
import { grow } from '../demo/grow';
import { seed } from '../demo/seed';
import { startGateway } from './gateway';
import { openDatabase } from './postgres/database';
import { DataFolder } from './postgres/dataFolder';
import { startPostgres } from './postgres/postgres';
import { loadSchema } from './postgres/schema';
import type { Service } from './service';

const say = (line: string) => console.log(line);

/** npm run backend -- [--port 54321] [--data .local/backend] [--host 127.0.0.1] [--fresh] [--grow 10000] */
async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: process.env.VORKA_BACKEND_PORT || '54321' },
      data: { type: 'string', default: '.local/backend' },
      host: { type: 'string', default: '127.0.0.1' },
      fresh: { type: 'boolean', default: false },
      grow: { type: 'string' },
    },
  });
  const folder = new DataFolder(values.data);
  const running = await folder.runningAt();
  // Both options change rows that the running backend is using, so this is an error and not just a
  // report.
  if (running && (values.fresh || values.grow))
    throw new Error(`Stop the backend at ${running} first, it uses these rows.`);
  if (running) return say(`Backend ready at ${running}: it was already running.`);

  folder.markStarting();
  // Also runs after a failed start, since the handler at the bottom calls `process.exit`.
  process.once('exit', () => folder.markStopped());
  if (values.fresh) folder.forgetRows();
  // Read after `forgetRows`, so that the state takes --fresh into account.
  const fresh = folder.state === 'empty';
  const postgres = await startPostgres(folder.path, { lasting: true, fresh });
  const stopping: (() => Promise<void>)[] = [() => postgres.stop()];
  // Set up before the remaining steps, so that an interrupted start still stops what is already
  // running.
  stopWithParent(async () => {
    // `splice(0)` empties the list, so a second call finds nothing left to stop. Reversed, the
    // gateway closes first, then the database connection, then Postgres.
    for (const stop of stopping.splice(0).reverse()) await stop();
  });

  if (fresh) {
    // A new database has to be created over a connection to an existing one, here `postgres`.
    const server = openDatabase(postgres.connection('postgres'));
    await server.exec('create database vorka');
    await server.close();
  }
  const db = openDatabase(postgres.connection('vorka'));
  stopping.push(() => db.close());
  if (fresh) {
    say('Making the tables and the demo companies …');
    await loadSchema(db);
    await seed(db);
    // Comes last, so a start that breaks off while seeding never sets this mark.
    folder.markComplete();
  } else if (folder.state === 'older schema') {
    say('The schema has changed since these rows were made. Begin afresh with --fresh to have the new one.');
  }
  if (values.grow) await grow(db, Number(values.grow));

  const { port, host } = values;
  const extra = [folderName(folder)];
  const gateway = await startGateway({ db, port: Number(port), host, extra, log: say, show: say });
  stopping.push(() => gateway.close());
  folder.markRunning(gateway.url);
  say(`Backend ready at ${gateway.url}`);
}

/** Lets a second start on the same folder find this one. */
const folderName = (folder: DataFolder): Service => ({
  prefix: '/data-folder',
  handle: async () => new Response(folder.path),
});

/** Ends in order on Ctrl-C, when told to, and when the process that started this one is gone. */
function stopWithParent(stop: () => Promise<void>) {
  // `finally` ends the process even when a stop fails.
  const end = () => void stop().finally(() => process.exit());
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, end);
  const parent = process.ppid;
  // On Unix-like systems a process whose parent has died gets another one, so a changed `ppid`
  // means that the parent is gone. No event tells of this, hence the look every second.
  const watch = setInterval(() => {
    if (process.ppid === parent) return;
    clearInterval(watch);
    end();
  }, 1000);
}

main().catch((error) => {
  // If 54321 is taken, the message suggests 54322.
  if (error.code === 'EADDRINUSE')
    console.error(
      `Port ${error.port} is taken. Choose another one: VORKA_BACKEND_PORT=${error.port + 1} npm start`,
    );
  else console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
