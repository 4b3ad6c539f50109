import { ownTables } from '../ownTables';
import type { Service, Services } from '../service';
import { isSigned, OBJECTS_PREFIX } from './address';
import { answerFile, type StoredFile } from './storedFile';

/** The files lie in a schema that no client reaches. */
const createTables = ownTables(`
  create schema if not exists objects;
  create table if not exists objects.files (
    key text primary key,
    type text not null,
    content bytea not null,
    stored_at timestamptz not null default now()
  );
`);

/** Photos are open to whoever knows their address; documents need a signed one. */
const isPublic = (key: string) => !key.startsWith('documents/');

export const objectStorage: Service = {
  prefix: OBJECTS_PREFIX,
  async handle(request, services) {
    const { pathname, searchParams } = new URL(request.url);
    const key = pathname
      .slice(OBJECTS_PREFIX.length + 1)
      .split('/')
      .map(decodeURIComponent)
      .join('/');
    const open = request.method === 'GET' && isPublic(key);
    if (!open && !isSigned(request.method, key, searchParams))
      return new Response('AccessDenied', { status: 403 });
    await createTables(services.db);
    return request.method === 'PUT' ? store(key, request, services) : read(key, services);
  },
};

async function store(key: string, request: Request, { db }: Services): Promise<Response> {
  await db.query(
    `insert into objects.files (key, type, content) values ($1, $2, $3)
     on conflict (key) do update set type = excluded.type, content = excluded.content, stored_at = now()`,
    [
      key,
      request.headers.get('content-type') ?? 'application/octet-stream',
      Buffer.from(await request.arrayBuffer()),
    ],
  );
  return new Response(null, { status: 200 });
}

async function read(key: string, { db }: Services): Promise<Response> {
  const [file] = await db.query<StoredFile>('select type, content from objects.files where key = $1', [key]);
  return file ? answerFile(file) : new Response('NoSuchKey', { status: 404 });
}
