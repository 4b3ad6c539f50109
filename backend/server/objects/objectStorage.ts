/*
 * Keeps uploaded files as rows in the database and serves them over HTTP. A request's path becomes
 * the object's key, which decides with the method whether a signature is needed; then a PUT stores
 * and anything else reads. Other server code can store and fetch through the exported functions
 * without that check.
 */
import type { Database } from '../postgres/database';
import { ownTables } from '../postgres/ownTables';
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
    // Undoes the encoding of addressOf part by part, since signatures cover the decoded key:
    // documents/a%20b.pdf becomes "documents/a b.pdf".
    const key = pathname
      .slice(OBJECTS_PREFIX.length + 1)
      .split('/')
      .map(decodeURIComponent)
      .join('/');
    // Writing needs a signature even for a photo. The method is part of what is signed, so an
    // address signed for GET can't be used for PUT.
    const open = request.method === 'GET' && isPublic(key);
    if (!open && !isSigned(request.method, key, searchParams))
      return new Response('AccessDenied', { status: 403 });
    return request.method === 'PUT' ? store(key, request, services) : read(key, services);
  },
};

async function store(key: string, request: Request, { db }: Services): Promise<Response> {
  const type = request.headers.get('content-type') ?? 'application/octet-stream';
  await storeObject(db, key, type, Buffer.from(await request.arrayBuffer()));
  // A scanned document's row comes before its file, and waits for it.
  if (!isPublic(key)) await db.exec('notify documents_waiting');
  return new Response(null, { status: 200 });
}

export async function storeObject(db: Database, key: string, type: string, content: Buffer) {
  await createTables(db);
  // A second upload under the same key replaces the first. The column default works only on
  // insert, hence the explicit stored_at.
  await db.query(
    `insert into objects.files (key, type, content) values ($1, $2, $3)
     on conflict (key) do update set type = excluded.type, content = excluded.content, stored_at = now()`,
    [key, type, content],
  );
}

export async function storedObject(db: Database, key: string): Promise<StoredFile | undefined> {
  // A read may come before the first upload, when the table might not exist yet.
  await createTables(db);
  return (await db.query<StoredFile>('select type, content from objects.files where key = $1', [key]))[0];
}

async function read(key: string, { db }: Services): Promise<Response> {
  const file = await storedObject(db, key);
  return file ? answerFile(file) : new Response('NoSuchKey', { status: 404 });
}
