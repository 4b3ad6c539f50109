import { getCurrentUserId, supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';

/** Thrown by `changeStatus` when a colleague has decided first. */
export class AlreadyDecided extends Error {}

interface Decision {
  table: string;
  id: string;
  /** What the row is called in a refusal. */
  noun: string;
  isOpen: (status: string) => boolean;
  /** The new status, and what the user has entered with it. */
  typed: { status: string } & Record<string, unknown>;
  /** The columns for who decides, and when. */
  by: string;
  at: string;
}

/**
 * Approves, rejects or otherwise decides a row, such as a leave application. Throws `AlreadyDecided` when a colleague was
 * first. The same user may send the decision again, with another reason too, since the first answer may have been lost.
 */
export async function changeStatus<Row>({ table, id, noun, isOpen, typed, by, at }: Decision): Promise<Row> {
  const match = ownRow(id);
  const user = getCurrentUserId();
  const [{ after }] = await commit<[Changed<Row>]>({ on: [table, id], typed }, async () => {
    const { data } = await supabase.from(table).select().match(match).single().throwOnError();
    const { status } = data;
    const isOwn = status === typed.status && data[by] === user;
    if (!isOwn && !isOpen(status)) throw new AlreadyDecided(`This ${noun} has already been ${status}`);
    return [update(table, match, { set: { ...typed, [by]: user, [at]: nowIso() }, was: { status } })];
  });
  return after;
}
