import AsyncStorage from '@react-native-async-storage/async-storage';
import { supabase } from '../client';
import { isOutcomeUnknown, RowBusy } from '../failures';
import { changeTime, isChangedAt } from '../writing/changeTime';
import { type ConditionalUpdate, conditionalUpdate } from '../writing/conditionalUpdate';
import type { Changed, LandedChange } from './records';

/**
 * Against a backend that remembers no changes the phone notes what it sends, and knows a change again by the row's `updated_at`.
 * That fails when somebody else has changed the row since: the change is then not sent again, and `ChangeInDoubt` says so.
 */
export class ChangeInDoubt extends Error {
  constructor() {
    super('It is not known whether this change was saved. Please check before trying again.');
  }
}

export interface Note<Row> {
  table: string;
  match: Record<string, string>;
  sentAt: string;
  before: Row | null;
  /** Once it is known to have landed. */
  after?: Row;
}

type Stamped = { id?: string; updated_at?: string | null };

const PREFIX = 'noted-change:';
const KEPT_MS = 24 * 60 * 60 * 1000;

export const readNote = async <Row>(id: string): Promise<Note<Row> | null> =>
  JSON.parse((await AsyncStorage.getItem(PREFIX + id)) ?? 'null');

export const keepNote = <Row>(id: string, note: Note<Row>) =>
  AsyncStorage.setItem(PREFIX + id, JSON.stringify(note));

export const dropNote = (id: string) => AsyncStorage.removeItem(PREFIX + id);

/** Only while no work is owed: that would make its changes again. */
export async function dropOldNotes(): Promise<void> {
  for (const key of await AsyncStorage.getAllKeys()) {
    if (!key.startsWith(PREFIX)) continue;
    const id = key.slice(PREFIX.length);
    const note = await readNote(id);
    if (note && Date.now() - Date.parse(note.sentAt) > KEPT_MS) await dropNote(id);
  }
}

export async function findNotedChange<Row>(id: string, note: Note<Row>): Promise<LandedChange<Row> | null> {
  const { table, match, sentAt, before, after } = note;
  if (after) return { id, before, after };
  const { data: row } = await supabase
    .from(table)
    .select()
    .match(match)
    .maybeSingle()
    .retry(true)
    .throwOnError();
  if (!row) return null;
  if (!before || isChangedAt(row, sentAt)) {
    await keepNote(id, { ...note, after: row });
    return { id, before, after: row };
  }
  if (row.updated_at && isChangedAt(row, (before as Stamped).updated_at)) return null;
  throw new ChangeInDoubt();
}

export async function changeWithNote<Row extends object>(
  id: string,
  update: ConditionalUpdate<Row>,
): Promise<Changed<Row>> {
  let note = await readNote<Row>(id);
  const landed = note && (await findNotedChange(id, note));
  if (landed) return landed as Changed<Row>;

  const sentAt = note?.sentAt ?? changeTime();
  const change = (row: Row) => ({
    ...update.change(row),
    ...('updated_at' in row && { updated_at: sentAt }),
  });
  try {
    const changed = await conditionalUpdate<Row>({ ...update, change }, (before) => {
      // The change itself may take the row out of a match that names more than its id.
      const rowId = (before as Stamped).id;
      note = { table: update.table, match: rowId ? { id: rowId } : update.match, sentAt, before };
      return keepNote(id, note);
    });
    if (note) await keepNote(id, { ...note, ...changed });
    return changed;
  } catch (error) {
    if (error instanceof RowBusy || !isOutcomeUnknown(error)) await dropNote(id);
    else if (note) {
      const late = await findNotedChange(id, note);
      if (late) return late as Changed<Row>;
    }
    throw error;
  }
}

export async function insertWithNote<Row>(
  id: string,
  table: string,
  row: { id: string },
  alongside: object[],
): Promise<Row> {
  const note = { table, match: { id: row.id }, sentAt: changeTime(), before: null };
  await keepNote(id, note);
  const { data, error } = await supabase
    .from(table)
    .insert([row, ...alongside], { defaultToNull: false })
    .select();
  if (!error) {
    await keepNote(id, { ...note, after: data[0] });
    return data[0];
  }
  if (isOutcomeUnknown(error)) {
    const landed = await findNotedChange<Row>(id, note);
    if (landed) return landed.after;
  } else {
    await dropNote(id);
  }
  throw error;
}
