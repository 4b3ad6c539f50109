import { supabase } from '@/app/backend/client';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { tryTwice } from '@/app/backend/requests';
import { nowIso } from '@/app/backend/writing/changeTime';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { insertAsEdited } from '@/app/backend/writing/insertAsEdited';
import { getAuthContext, updateOwn } from './relationRows';

/** A flag that one row of a group carries. The key `<table>_one_<flag>` refuses a second holder. */
export interface SoleFlag {
  table: string;
  flag: string;
  groupBy: readonly string[];
}

type Columns = Record<string, unknown> & { id: string };

/** How often a colleague may take the flag between our clear and our write. */
const TRIES = 5;

export function insertFlagged<Row extends object>(sole: SoleFlag, row: Columns): Promise<Row> {
  return writeAs(sole, row, () => insertAsEdited<Row>(sole.table, { ...row, is_active: true }));
}

/** Fails with "no row" where the row has been deleted meanwhile. */
export async function updateFlagged<Row>(sole: SoleFlag, id: string, columns: object): Promise<Row> {
  const stored = await readRow<Columns>(sole.table, { id, company_id: getAuthContext().companyId });
  return writeAs(sole, { ...stored, ...columns }, async () => {
    const { data } = await updateOwn(
      sole.table,
      { id, is_active: true },
      { ...columns, updated_at: nowIso() },
    )
      .select()
      .single()
      .throwOnError();
    return data as Row;
  });
}

/** Hands the flag to a row, named by its id and its group. Where there is no such row, the flag stays where it was. */
export async function moveFlag(sole: SoleFlag, row: Columns): Promise<void> {
  await writeAs(sole, { ...row, [sole.flag]: true }, async () => {
    const { data } = await raise(sole, row).select('id').throwOnError();
    return data.length > 0;
  });
}

const raise = ({ table, flag }: SoleFlag, match: object) =>
  updateOwn(table, { ...match, is_active: true }, { [flag]: true });

/** Runs the write that makes a row look like this; with the flag, it is first taken from the others. */
async function writeAs<Result>(sole: SoleFlag, row: Columns, write: () => Promise<Result>): Promise<Result> {
  const { table, flag, groupBy } = sole;
  if (!row[flag]) return write();
  const group = Object.fromEntries(groupBy.map((column) => [column, row[column]]));
  const holders = { ...group, [flag]: true, company_id: getAuthContext().companyId };
  // Asked beforehand, since the answer to the clear can get lost.
  const { data: former } = await supabase
    .from(table)
    .select('id')
    .match({ ...holders, is_active: true })
    .neq('id', row.id)
    .throwOnError();

  let result: Result | undefined;
  try {
    for (let tries = 1; ; tries++) {
      await updateOwn(table, holders, { [flag]: false })
        .neq('id', row.id)
        .throwOnError();
      try {
        result = await write();
        return result;
      } catch (error) {
        if (tries === TRIES || !messageOf(error).includes(`${table}_one_${flag}`)) throw error;
      }
    }
  } finally {
    if (!result && former[0]) await giveBack(sole, { ...group, id: former[0].id });
  }
}

const giveBack = (sole: SoleFlag, holder: Columns) =>
  tryTwice(async () => {
    const { error } = await raise(sole, holder);
    // Refused as a second holder: the write has landed after all, or a colleague's has.
    if (!error || isDuplicate(error)) return true;
    console.error(`Failed to give ${sole.flag} back:`, error);
    return false;
  });
