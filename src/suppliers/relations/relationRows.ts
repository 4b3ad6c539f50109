import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, lowerFlag, updateAll, type Write } from '@/app/backend/commit/writes';
import { getUserAndCompany } from '@/app/backend/ownCompany';

export interface RelationRecord {
  id: string;
  company_id: string;
  supplier_id: string;
  created_by: string | null;
  created_at: string;
}

type Columns = Record<string, unknown>;

/**
 * By table: the flag that only one row of a group can have, and the columns that define the group. A supplier has one primary
 * contact, for example.
 */
const SOLE_FLAGS: Record<string, [flag: string, ...group: string[]]> = {
  supplier_contacts: ['is_primary', 'supplier_id'],
  supplier_addresses: ['is_default', 'supplier_id', 'address_type'],
  supplier_products: ['is_preferred', 'product_id'],
};

/** When this row gets such a flag, takes it from the row that has it. */
function makeRoomFor(table: string, row: Columns): Write[] {
  const [flag, ...group] = SOLE_FLAGS[table] ?? [];
  if (!flag || !row[flag]) return [];
  const match = Object.fromEntries(['company_id', ...group].map((column) => [column, row[column]]));
  return lowerFlag(table, match, flag);
}

interface NewRelation {
  /** Made by the form and kept for all its tries, so that a second try adds no second row. */
  id: string;
  supplier_id: string;
  /** See `commitRecord`. */
  subject: string[];
}

/** Stores a new contact, address, document or other row of a supplier. Called by the create functions of each kind. */
export async function insertRelation<Row extends object>(
  table: string,
  { id, supplier_id, subject }: NewRelation,
  columns: object,
): Promise<Row> {
  const { userId, companyId } = getUserAndCompany();
  const entered = { id, supplier_id, company_id: companyId, ...columns };
  const first = makeRoomFor(table, entered);
  const { row } = await commitRecord<Row>({ table, entered, subject, first }, [
    insert(table, { ...entered, created_by: userId }),
  ]);
  return row;
}

/** Changes the company's row. The `stamps` tell who has pressed, and when. */
export async function updateOwn(table: string, id: string, columns: object, stamps = {}): Promise<void> {
  const own = { id, company_id: getUserAndCompany().companyId };
  await commit({ on: [table, id], typed: columns }, [updateAll(table, own, { ...columns, ...stamps })]);
}

/** Changes one row, and fails with "no row" where it has been deleted meanwhile. */
export async function updateActive<Row extends object>(
  table: string,
  match: { id: string; [column: string]: string },
  edits: Columns,
  { known, stamps = {} }: { known?: Row; stamps?: Columns } = {},
): Promise<Row> {
  const own = { ...match, company_id: getUserAndCompany().companyId, is_active: true };
  const movesFlag = SOLE_FLAGS[table]?.some((column) => column in edits);
  const stored = movesFlag ? (known ?? (await readRow(table, own))) : {};
  const first = movesFlag ? makeRoomFor(table, { ...stored, ...edits }) : [];
  return commitEdits<Row>({ table, match: own, edits, stamps, known, first });
}

async function readRow(table: string, match: Columns): Promise<object> {
  const { data } = await supabase.from(table).select().match(match).single().throwOnError();
  return data;
}
