import { spawn, spawnSync } from 'node:child_process';
import { chownSync, existsSync, mkdirSync, mkdtempSync, openSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';
import { asUser, findPrograms, type Programs } from './programs';

export interface Postgres {
  /** How to reach a database of this server. */
  connection(database: string): pg.ClientConfig;
  stop(): Promise<void>;
}

/** The application's databases belong to this role, which has no more rights than it has on a hosted project. */
const OWNER = 'vorka';

/**
 * The role for which the REST interface works, as on a hosted project: it has only the rights that the schema gives it, and 3 seconds
 * for a statement.
 */
export const CLIENT = 'anon';

interface PostgresOptions {
  /** Keeps the rows safe when the machine fails; without it the server is faster. */
  lasting: boolean;
  /** Begins without the rows that the folder has. */
  fresh?: boolean;
}

/**
 * Starts a server on the folder's data, which it creates if there are none. It answers on a socket that only this user can
 * open.
 */
export async function startPostgres(folder: string, options: PostgresOptions): Promise<Postgres> {
  const { lasting, fresh } = options;
  const programs = findPrograms();
  const data = join(folder, 'postgres');
  const sockets = mkdtempSync(join(tmpdir(), 'vorka-'));
  mkdirSync(folder, { recursive: true });
  if (asUser.uid) for (const path of [folder, sockets]) chownSync(path, asUser.uid, asUser.gid);
  if (existsSync(join(data, 'postmaster.pid'))) stopLeftover(programs, data);
  if (fresh) rmSync(data, { recursive: true, force: true });
  if (!existsSync(join(data, 'PG_VERSION'))) createData(programs, data);

  const log = join(folder, 'postgres.log');
  const logFile = openSync(log, 'w');
  const settings = {
    listen_addresses: '',
    unix_socket_directories: sockets,
    max_connections: '300',
    timezone: 'UTC',
    synchronous_commit: 'off',
    fsync: lasting ? 'on' : 'off',
    full_page_writes: lasting ? 'on' : 'off',
  };
  const flags = Object.entries(settings).flatMap(([name, value]) => ['-c', `${name}=${value}`]);
  const server = spawn(programs.postgres, ['-D', data, ...flags], {
    ...asUser,
    cwd: sockets,
    // On macOS the server refuses to start unless a locale is named.
    env: { ...process.env, LC_ALL: 'C' },
    // A group of its own: Ctrl-C reaches us first, and we stop it in order.
    detached: true,
    stdio: ['ignore', logFile, logFile],
  });
  const guard = guardServer(server.pid ?? 0, sockets);
  const connection = (database: string) => ({ host: sockets, user: OWNER, database, ssl: false });
  const postgres = {
    connection,
    async stop() {
      await guard.stop();
      programs.forget();
    },
  };
  try {
    await untilReady({ ...connection('postgres'), user: 'postgres' }, () => server.exitCode === null);
  } catch (error) {
    await postgres.stop();
    throw new Error(`PostgreSQL did not start (${error}): ${readFileSync(log, 'utf8').trim().slice(-500)}`);
  }
  server.unref();
  return postgres;
}

/** A server whose backend was killed before it could stop it. */
function stopLeftover(programs: Programs, data: string) {
  spawnSync(programs.pg_ctl, ['stop', '-D', data, '-m', 'fast', '-t', '20'], asUser);
}

function createData(programs: Programs, data: string) {
  const options = ['-U', 'postgres', '-A', 'trust', '-E', 'UTF8', '--no-sync', '--no-instructions'];
  // Names sort as people expect, as on the hosted project.
  const locale = ['--locale=C', '--locale-provider=icu', '--icu-locale=en'];
  const { status, stderr } = spawnSync(programs.initdb, ['-D', data, ...options, ...locale], asUser);
  if (status !== 0) throw new Error(`PostgreSQL could not create its data: ${stderr}`);
}

/** A shell that stops the server and removes its sockets as soon as this process ends, however that happens. */
function guardServer(pid: number, sockets: string) {
  const script = `read -r _; kill -INT "$1"; tries=0
    while kill -0 "$1" && [ $tries -lt 200 ]; do sleep 0.05; tries=$((tries + 1)); done; rm -rf "$2"`;
  const shell = spawn('sh', ['-c', script, 'guard', String(pid), sockets], {
    detached: true,
    stdio: ['pipe', 'ignore', 'ignore'],
  });
  const ended = new Promise((resolve) => shell.once('exit', resolve));
  shell.unref();
  (shell.stdin as unknown as { unref(): void }).unref();
  return {
    async stop() {
      shell.ref();
      shell.stdin.end();
      await ended;
    },
  };
}

const ROLES = `do $$ begin
  if to_regrole('${OWNER}') is null then create role ${OWNER} login createdb; end if;
  if to_regrole('${CLIENT}') is null then create role ${CLIENT} login; end if;
  alter role ${CLIENT} set statement_timeout = '3s';
end $$`;

async function untilReady(config: pg.ClientConfig, isRunning: () => boolean) {
  for (const end = Date.now() + 180_000; ; ) {
    const client = new pg.Client(config);
    try {
      await client.connect();
      await client.query(ROLES);
      return await client.end();
    } catch (error) {
      if (!isRunning() || Date.now() > end) throw error;
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  }
}
