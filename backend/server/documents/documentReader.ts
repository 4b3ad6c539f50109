/*
 * Follows the uploads and carries each pending document through `processing` into `extract`, or to
 * `failed` when that throws. Each look reads all pending rows, at the start and at every
 * notification, so two looks can meet the same document; the guarded change of status lets one of
 * them go on.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { storedObject } from '../objects/objectStorage';
import type { OpenDatabase } from '../postgres/database';
import { extract } from './extraction';

/** A real extraction takes a while, and the app is to be seen following one. */
const READING_TIME = 1500;

/** Takes up every "pending" document as soon as its file is stored. Answers how to stop. */
export async function readWaitingDocuments(db: OpenDatabase, log: (line: string) => void) {
  let stopped = false;
  const complain = (error: unknown) => stopped || log(`Reading a document failed: ${error}`);

  async function read({ id, file_path }: { id: string; file_path: string }) {
    // The document stays pending, and a later look finds it again.
    if (!(await storedObject(db, file_path))) return;
    const move = (from: string, to: string) =>
      db.query('update document_uploads set status = $3 where id = $1 and status = $2 returning id', [
        id,
        from,
        to,
      ]);
    if (!(await move('pending', 'processing')).length) return;
    await pause(READING_TIME, undefined, { ref: false });
    await extract(db, id).catch(async (error) => {
      complain(error);
      await move('processing', 'failed');
    });
  }

  async function look() {
    const waiting = await db.query<{ id: string; file_path: string }>(
      `select id, file_path from document_uploads where status = 'pending' order by created_at`,
    );
    await Promise.all(waiting.map(read));
  }

  // `to_regclass` answers null for a missing table instead of failing.
  const [schema] = await db.query(`select to_regclass('document_uploads')::text as documents`);
  if (schema?.documents) {
    // Listening starts before the first look, so no upload falls between the two.
    await db.listen('documents_waiting', () => void look().catch(complain));
    void look().catch(complain);
  }
  return () => {
    stopped = true;
  };
}
