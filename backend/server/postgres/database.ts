import pg from 'pg';
import { identifier } from './identifier';
import { CLIENT } from './postgres';

/** The application's database, or one transaction in it. */
export interface Database {
  query<Row = Record<string, unknown>>(sql: string, params?: unknown[]): Promise<Row[]>;
  /** Adds rows in few statements. Objects and arrays fit jsonb and array columns; a key left out takes the default. */
  insert(table: string, rows: object[]): Promise<void>;
  /** Runs the work in one transaction, undone when it throws. */
  transaction<T>(work: (db: Database) => Promise<T>): Promise<T>;
  /** Runs SQL text of any number of statements. */
  exec(sql: string): Promise<void>;
}

export interface OpenDatabase extends Database {
  /** The same database with the rights and the time limit that the app has there. */
  client: Database;
  /** Calls back at each notification on the channel, on a connection of its own. */
  listen(channel: string, onNotification: () => void): Promise<void>;
  close(): Promise<void>;
}

type Runner = Pick<pg.ClientBase, 'query'>;

export function openDatabase(config: pg.PoolConfig): OpenDatabase {
  const [pool, clientPool] = [openPool(config), openPool({ ...config, user: CLIENT })];
  const listeners: pg.Client[] = [];
  return {
    ...onPool(pool),
    client: onPool(clientPool),
    async listen(channel, onNotification) {
      const client = new pg.Client(config);
      listeners.push(client);
      client.on('error', () => {}).on('notification', onNotification);
      await client.connect();
      await client.query(`listen ${identifier(channel)}`);
    },
    async close() {
      await Promise.all([pool, clientPool, ...listeners].map((connection) => connection.end()));
    },
  };
}

function openPool(config: pg.PoolConfig): pg.Pool {
  const pool = new pg.Pool({ max: 8, ...config, types: { getTypeParser: parserFor as never } });
  // Without this listener, an idle connection that PostgreSQL closes would end the process. The next query fails with the
  // reason.
  return pool.on('error', () => {});
}

function onPool(pool: pg.Pool): Database {
  return {
    ...onRunner(pool as unknown as Runner),
    async transaction(work) {
      const client = await pool.connect();
      try {
        await client.query('begin');
        const result = await work(onRunner(client));
        await client.query('commit');
        client.release();
        return result;
      } catch (error) {
        // Closes the connection when even the rollback fails.
        await client.query('rollback').then(
          () => client.release(),
          () => client.release(true),
        );
        throw error;
      }
    },
  };
}

function onRunner(runner: Runner): Database {
  const db: Database = {
    async query<Row>(sql: string, params: unknown[] = []) {
      return (await runner.query(sql, params)).rows as Row[];
    },
    async insert(table, rows) {
      for (const group of groupByKeys(rows)) {
        const columns = Object.keys(group[0] ?? {})
          .map(identifier)
          .join(', ');
        const name = table.split('.').map(identifier).join('.');
        await runner.query(
          `insert into ${name} (${columns}) select ${columns} from json_populate_recordset(null::${name}, $1)`,
          [JSON.stringify(group)],
        );
      }
    },
    // Inside a transaction the work becomes part of it.
    transaction: (work) => work(db),
    async exec(sql) {
      await runner.query(sql);
    },
  };
  return db;
}

/** Groups neighbouring rows with the same keys, for one statement each. The order of the rows is kept. */
function groupByKeys(rows: object[]): object[][] {
  const groups: object[][] = [];
  let last = '';
  for (const row of rows) {
    const keys = JSON.stringify(Object.keys(row).sort());
    if (keys !== last || !groups.length) groups.push([]);
    last = keys;
    groups.at(-1)?.push(row);
  }
  return groups;
}

/** Parses values as the REST interface answers them: numbers as numbers, times as ISO text. */
const parsers: Record<number, (text: string) => unknown> = {
  [pg.types.builtins.INT8]: Number,
  [pg.types.builtins.NUMERIC]: Number,
  [pg.types.builtins.DATE]: String,
  [pg.types.builtins.TIMESTAMP]: (text) => text.replace(' ', 'T'),
  [pg.types.builtins.TIMESTAMPTZ]: (text) => text.replace(' ', 'T').replace(/([+-]\d\d)$/, '$1:00'),
};

function parserFor(oid: number, format?: 'text' | 'binary') {
  return parsers[oid] ?? pg.types.getTypeParser(oid, format);
}
