import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, lowerFlag, updateAll, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';

export interface RelationRecord {
  id: string;
  company_id: string;
  supplier_id: string;
  created_by: string | null;
  created_at: string;
}

export function getAuthContext() {
  const userId = getCurrentUserId();
  const companyId = getCurrentCompanyId();
  if (!userId || !companyId) throw new Error('Not authenticated');
  return { userId, companyId };
}

type Columns = Record<string, unknown>;

/** The flag that one row of a group carries, and the columns that make the group. */
const SOLE_FLAGS: Record<string, [flag: string, ...group: string[]]> = {
  supplier_contacts: ['is_primary', 'supplier_id'],
  supplier_addresses: ['is_default', 'supplier_id', 'address_type'],
  supplier_products: ['is_preferred', 'product_id'],
};

/** Takes the flag from the row that carries it so far, where this one is to carry it. */
function makeRoomFor(table: string, row: Columns): Write[] {
  const [flag, ...group] = SOLE_FLAGS[table] ?? [];
  if (!flag || !row[flag]) return [];
  const match = Object.fromEntries(['company_id', ...group].map((column) => [column, row[column]]));
  return lowerFlag(table, match, flag);
}

interface NewRelation {
  /** The form's, for all its tries. */
  id: string;
  supplier_id: string;
  /** See `commitRecord`. */
  subject: string[];
}

/** Writes what a form holds as a new row around a supplier. */
export async function insertRelation<Row extends object>(
  table: string,
  { id, supplier_id, subject }: NewRelation,
  columns: object,
): Promise<Row> {
  const { userId, companyId } = getAuthContext();
  const entered = { id, supplier_id, company_id: companyId, ...columns };
  const { row } = await commitRecord<Row>({ table, entered, subject, isCorrectable: true }, [
    ...makeRoomFor(table, entered),
    insert(table, { ...entered, created_by: userId }),
  ]);
  return row;
}

/** Changes the company's rows that match. */
export async function updateOwn(table: string, match: object, columns: object): Promise<void> {
  const own = { ...match, company_id: getAuthContext().companyId };
  await commit(newId(), [updateAll(table, own, columns)]);
}

/** Changes one row, and fails with "no row" where it has been deleted meanwhile. */
export async function updateActive<Row extends object>(
  table: string,
  match: { id: string; [column: string]: string },
  edits: Columns,
  { known, stamps = {} }: { known?: Row; stamps?: Columns } = {},
): Promise<Row> {
  const own = { ...match, company_id: getAuthContext().companyId, is_active: true };
  const movesFlag = SOLE_FLAGS[table]?.some((column) => column in edits);
  const stored = movesFlag ? (known ?? (await readRow(table, own))) : {};
  const first = movesFlag ? makeRoomFor(table, { ...stored, ...edits }) : [];
  return commitEdits<Row>({ table, match: own, edits, stamps, known, first });
}

async function readRow(table: string, match: Columns): Promise<object> {
  const { data } = await supabase.from(table).select().match(match).single().throwOnError();
  return data;
}
