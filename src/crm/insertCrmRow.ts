import { getCurrentUserId } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, upsert, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';

/** The columns of a new record. A form also gives an `id`, so that saving again after a lost answer creates no second record. */
export type NewRow<Row, Needed extends keyof Row> = Partial<Row> & Pick<Row, Needed>;

interface CrmTable<Row> {
  table: string;
  /** The columns that tell a record from the next one; see `commitRecord`. */
  subject: readonly (keyof Row & string)[];
  /** Of these columns, what is missing, empty or 0 is stored as null. */
  optional?: readonly (keyof Row)[];
}

const entered = <Row extends { id: string }>({ optional = [] }: CrmTable<Row>, row: Partial<Row>) => ({
  ...row,
  ...emptyAsNull<Partial<Row>>(row, optional),
  id: row.id ?? newId(),
});

const stamped = (row: object, companyId: string, stamps: object) => ({
  ...row,
  ...stamps,
  company_id: companyId,
  created_by: getCurrentUserId(),
});

/** The write that creates or corrects a record, for a commit that is about another one. */
export const crmUpsert = <Row extends { id: string }>(
  kind: CrmTable<Row>,
  companyId: string,
  row: Partial<Row>,
): Write => upsert(kind.table, stamped(entered(kind, row), companyId, {}), ['id']);

/**
 * Creates a record from a form, with its company and creator. `stamps` are columns that the user hasn't entered; the writes in `alongside`
 * are done together with it; see `commitRecord`.
 */
export async function insertCrmRow<Row extends { id: string }>(
  kind: CrmTable<Row>,
  companyId: string,
  row: Partial<Row>,
  { stamps = {}, alongside = [] }: { stamps?: Partial<Row>; alongside?: Write[] } = {},
): Promise<Row> {
  const { table, subject } = kind;
  const record = entered(kind, row);
  const entry = { table, entered: record, subject, alongside };
  return (await commitRecord<Row>(entry, [insert(table, stamped(record, companyId, stamps))])).row;
}
