import { readFileSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { clientSettings } from '../server/app/clientSettings';
import { type Gateway, startGateway } from '../server/gateway';
import { openDatabase } from '../server/postgres/database';
import { type Postgres, startPostgres } from '../server/postgres/postgres';
import { rowAccess } from './rowAccess';
import { Templates } from './templates';

/** Serves each test file a database of its own behind a gateway of its own. */
const folder = process.argv[2] ?? '';
const open = new Map<string, { gateway: Gateway; drop(): Promise<void> }>();
let postgres: Promise<Postgres> | undefined;
let templates: Templates | undefined;
let made = 0;

async function openFor(asked: URLSearchParams) {
  postgres ??= startPostgres(folder, { lasting: false });
  const { connection } = await postgres;
  templates ??= new Templates(connection);
  const template = await templates.get(asked.has('demo') ? 'demo' : 'empty');
  const database = `test_${++made}`;
  await templates.copy(template, database);
  const db = openDatabase({ ...connection(database), max: 4 });
  if (asked.has('plain')) await db.exec('drop function commit_writes; drop schema vorka_mobile cascade');
  if (asked.has('otherHabits')) await db.exec(readFileSync(join(__dirname, 'otherHabits.sql'), 'utf8'));
  const gateway = await startGateway({ db, port: 0, extra: [rowAccess], log: console.error });
  open.set(gateway.url, {
    gateway,
    async drop() {
      await gateway.close();
      await db.close();
    },
  });
  return clientSettings(gateway.url);
}

async function close(url: string) {
  await open.get(url)?.drop();
  open.delete(url);
}

const channel = createServer(async (request, response) => {
  const { pathname, searchParams } = new URL(request.url ?? '', 'http://channel');
  try {
    const answer =
      pathname === '/open' ? await openFor(searchParams) : await close(searchParams.get('url') ?? '');
    response.end(JSON.stringify(answer ?? null));
  } catch (error) {
    response.writeHead(500).end(error instanceof Error ? error.message : String(error));
  }
});
channel.listen(join(folder, 'channel'));

async function stop() {
  await Promise.all([...open.keys()].map(close));
  await (await postgres?.catch(() => undefined))?.stop();
  rmSync(folder, { recursive: true, force: true });
  process.exit(0);
}
process.stdin.resume().once('end', stop);
// Ctrl-C reaches the whole group; the test run closes the pipe when it has ended.
process.on('SIGINT', () => {});
