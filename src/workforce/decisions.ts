import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { ownRow } from '@/app/backend/ownCompany';

/** Somebody else has decided first. */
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
 * Gives a row another status, such as "rejected", unless a colleague has decided meanwhile. Answers the row. The user's own decision
 * can be sent again, with another reason too: its answer may have got lost.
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
