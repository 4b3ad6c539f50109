import { given } from '../columns';
import { isInDoubt } from '../failures';
import { changeTime } from './changeTime';
import { conditionalUpdate } from './conditionalUpdate';
import { differing, isSame } from './edits';
import { insertOrFind } from './insertOnce';

/** An earlier try was recorded, and is not what is asked for now. Nothing of the new one has been written. */
export class AlreadyRecorded extends Error {
  constructor(
    message = 'An earlier try was recorded after all, and it is not what you have entered now. This was not saved.',
  ) {
    super(message);
  }
}

type Sent = Record<string, unknown> & { id: string };
type Stored = { created_at?: string | null; updated_at?: string | null };

export interface Typed<Row> {
  /** The columns that make it this record: a form in which one of them was typed over holds another. */
  subject: readonly (keyof Row & string)[];
  /** The columns that every try fills anew, such as the time of the save. */
  stamps?: readonly (keyof Row & string)[];
  /** One of several writes: the form may be edited and sent again although this one was confirmed. */
  isStep?: boolean;
}

/** What went out under an id whose record is not known to be there yet, the latest first. */
const tries = new Map<string, Sent[]>();

/**
 * Inserts the record that a form holds, once, however often it is sent under its id and whatever is edited in between. Where an
 * earlier try has landed unheard, only what the user has edited since is written, and only while nobody else has touched the
 * row. Throws `AlreadyRecorded` when somebody has, or when the form holds another record by now.
 */
export async function insertFromForm<Row extends object>(
  table: string,
  row: Sent,
  typed: Typed<Row>,
): Promise<Row> {
  const earlier = tries.get(row.id) ?? [];
  tries.set(row.id, [row, ...earlier]);
  const { rows, found } = await insertOrFind<Row & Stored>(table, [row]).catch((error) => {
    // What was refused has not landed.
    if (!isInDoubt(error)) tries.set(row.id, earlier);
    throw error;
  });
  let written = rows[0] as Row & Stored;
  // A form that comes back after a restart has forgotten its tries, but not its id.
  if (found)
    written = await takeOver(table, written, row, earlier.length || found === 'lost' ? earlier : null, typed);
  if (!typed.isStep) tries.delete(row.id);
  return written;
}

/** Brings the row of an earlier try up to what the form holds now, as far as that is the user's to decide here. */
async function takeOver<Row extends object & Stored>(
  table: string,
  stored: Row,
  row: Sent,
  earlier: Sent[] | null,
  { subject, stamps = [] }: Typed<Row>,
): Promise<Row> {
  const edited = (before: object, now: object) =>
    differing(before, now).filter((column) => !stamps.includes(column as keyof Row & string));
  const landed = [row, ...(earlier ?? [])].find((sent) => !edited(stored, sent).length);
  const changes = landed ? edited(landed, row) : [];
  const isUnedited = landed ? !changes.length : earlier?.every((sent) => !edited(sent, row).length);
  if (isUnedited) return stored;
  if (!landed || subject.some((column) => changes.includes(column))) throw new AlreadyRecorded();

  const { after } = await conditionalUpdate<Row>({
    table,
    match: { id: row.id },
    guard: 'updated_at' in stored ? ['updated_at'] : [],
    change: (now) => {
      const isTouched = !!now.updated_at && !isSame(now.updated_at, now.created_at);
      if (isTouched || edited(now, landed).length) throw new AlreadyRecorded();
      return {
        ...given(row, changes),
        ...('updated_at' in now && { updated_at: changeTime() }),
      } as Partial<Row> & { updated_at?: string };
    },
  });
  return after;
}
