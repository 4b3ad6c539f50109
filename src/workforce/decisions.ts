import { supabase } from '@/app/backend/client';
import { commit, pressKey } from '@/app/backend/commit/commit';
import { type Changed, update } from '@/app/backend/commit/writes';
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
}

/** Gives a row another status, such as "rejected", unless a colleague has decided meanwhile. Answers the row. */
export async function decide<Row>({ table, id, noun, isOpen, change }: Decision): Promise<Row> {
  const match = ownRow(id);
  const [{ after }] = await commit<[Changed<Row>]>(
    await pressKey(`decide ${noun} ${id}`, change.status),
    async () => {
      const { data } = await supabase.from(table).select('status').match(match).single().throwOnError();
      if (!isOpen(data.status)) throw new AlreadyDecided(`This ${noun} has already been ${data.status}`);
      return [update(table, match, { set: change, was: data })];
    },
  );
  return after;
}
