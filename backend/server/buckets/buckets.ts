/*
 * Answers storage requests from rows in the database: uploading, deleting, signing an address and
 * reading through it. The path gives the bucket and the file name, except that a DELETE takes its
 * names from the body. A GET on a signed address is judged by its signature alone, while the other
 * requests for an `object` need the key before they reach a helper.
 */
import { refuseWithoutKey } from '../app/publishableKey';
import { isSigned, signedQuery } from '../objects/address';
import { answerFile, type StoredFile } from '../objects/storedFile';
import type { Database } from '../postgres/database';
import type { Service } from '../service';

const prefix = '/storage/v1';

/**
 * The HTTP status is 400 for every refusal, and the body carries the specific one as text: a
 * missing object answers 400 with `statusCode` "404".
 */
const refuse = (status: number, error: string, message: string) =>
  Response.json({ statusCode: String(status), error, message }, { status: 400 });
const notFound = () => refuse(404, 'not_found', 'Object not found');

/** The hosted project's buckets of files: all private, read through signed addresses. */
export const buckets = (db: Database): Service => ({
  prefix,
  async handle(request) {
    const url = new URL(request.url);
    // Splitting comes before decoding, so an encoded slash can't move the border between bucket
    // and name. `/storage/v1/object/documents/a%20b/1.txt` gives the kind `object`, the bucket
    // `documents` and the name `a b/1.txt`.
    const [kind, ...path] = url.pathname
      .slice(prefix.length + 1)
      .split('/')
      .map(decodeURIComponent);
    if (kind !== 'object') return notFound();
    const signing = path[0] === 'sign';
    const [bucket = '', ...rest] = signing ? path.slice(1) : path;
    const name = rest.join('/');
    // This stands before the key check, because whoever opens a signed address sends no key.
    if (signing && request.method === 'GET') {
      if (isSigned('GET', keyOf(bucket, name), url.searchParams)) return read(db, bucket, name);
      return refuse(400, 'InvalidJWT', 'The address has expired or is not signed');
    }
    const refusal = refuseWithoutKey(request);
    if (refusal) return refusal;
    if (signing && request.method === 'POST') return sign(db, bucket, name, request);
    if (request.method === 'POST') return store(db, bucket, name, request);
    if (request.method === 'DELETE') return remove(db, bucket, request);
    return notFound();
  },
});

/**
 * Signing and checking must build the same text, so a change here closes the addresses already
 * given out.
 */
const keyOf = (bucket: string, name: string) => `bucket ${bucket}/${name}`;

async function sign(db: Database, bucket: string, name: string, request: Request) {
  const known = await db.query('select from storage.objects where bucket_id = $1 and name = $2', [
    bucket,
    name,
  ]);
  if (!known.length) return notFound();
  const { expiresIn } = await request.json();
  // The client gives seconds: 60 becomes 1 here.
  const query = signedQuery('GET', keyOf(bucket, name), Number(expiresIn) / 60);
  return Response.json({ signedURL: `/object/sign/${bucket}/${name}?${query}` });
}

async function read(db: Database, bucket: string, name: string) {
  const [file] = await db.query<StoredFile>(
    'select type, content from storage.objects where bucket_id = $1 and name = $2',
    [bucket, name],
  );
  return file ? answerFile(file) : notFound();
}

async function store(db: Database, bucket: string, name: string, request: Request) {
  const known = await db.query('select from storage.buckets where id = $1', [bucket]);
  if (!known.length) return refuse(404, 'Bucket not found', 'Bucket not found');
  const { type, content } = await uploadedFile(request);
  const overwrite = request.headers.get('x-upsert') === 'true';
  // On a conflict without `x-upsert`, `where $5` is false: the old file stays and no row is
  // returned, which is how the duplicate is noticed.
  const [stored] = await db.query<{ id: string }>(
    `insert into storage.objects (bucket_id, name, type, content) values ($1, $2, $3, $4)
     on conflict (bucket_id, name) do update set type = excluded.type, content = excluded.content where $5
     returning id`,
    [bucket, name, type, content, overwrite],
  );
  if (!stored) return refuse(409, 'Duplicate', 'The resource already exists');
  return Response.json({ Id: stored.id, Key: `${bucket}/${name}` });
}

/** A form holds a file that the client gives as a blob; anything else is the file itself. */
async function uploadedFile(request: Request): Promise<{ type: string; content: Buffer }> {
  const type = request.headers.get('content-type') ?? 'application/octet-stream';
  if (!type.startsWith('multipart/')) return { type, content: Buffer.from(await request.arrayBuffer()) };
  // The client names the field so.
  const form = (await request.formData()) as unknown as Map<string, Blob>;
  // A form without the field stores an empty file. The type is that of the blob, since the header
  // only describes the form.
  const file = form.get('') ?? new Blob();
  return { type: file.type, content: Buffer.from(await file.arrayBuffer()) };
}

/**
 * Names that match nothing are left out of the answer without an error.
 */
async function remove(db: Database, bucket: string, request: Request) {
  const { prefixes } = await request.json();
  return Response.json(
    await db.query(
      'delete from storage.objects where bucket_id = $1 and name = any ($2) returning id, bucket_id, name',
      [bucket, prefixes],
    ),
  );
}
