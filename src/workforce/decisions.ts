import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { ownRow } from '@/app/backend/ownCompany';

/** Thrown by `changeStatus` when a colleague has decided first. */
export class AlreadyDecided extends Error {}

interface Decision {
  table: string;
  id: string;
  /** What the row is called in a refusal. */
  noun: string;
  isOpen: (status: string) => boolean;
  change: { status: string } & Record<string, unknown>;
  /** The column of the change that names who decides. */
  by: string;
}

/**
 * Approves, rejects or otherwise decides a row, such as a leave application. Throws `AlreadyDecided` when a colleague was
 * first. The same user may send the decision again, with another reason too, since the first answer may have been lost.
 */
export async function changeStatus<Row>({ table, id, noun, isOpen, change, by }: Decision): Promise<Row> {
  const match = ownRow(id);
  const [{ after }] = await commit<[Changed<Row>]>(newId(), async () => {
    const { data } = await supabase.from(table).select().match(match).single().throwOnError();
    const { status } = data;
    const isOwn = status === change.status && data[by] === change[by];
    if (!isOwn && !isOpen(status)) throw new AlreadyDecided(`This ${noun} has already been ${status}`);
    return [update(table, match, { set: change, was: { status } })];
  });
  return after;
}
