import { getCurrentUserId } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { insertFromForm, type Typed } from '@/app/backend/writing/insertFromForm';

/** A form gives its record an `id`, so that a save which is sent again writes nothing twice. */
export type NewRow<Row, Needed extends keyof Row> = Partial<Row> & Pick<Row, Needed>;

interface CrmRow<Row> extends Typed<Row> {
  /** Of these columns, what is missing, empty or 0 is stored as null. */
  optional?: readonly (keyof Row)[];
}

/** Stamps a row with its company and maker. */
export const insertCrmRow = <Row extends { id: string }>(
  table: string,
  companyId: string,
  row: Partial<Row>,
  { optional = [], ...typed }: CrmRow<Row>,
) =>
  insertFromForm<Row>(
    table,
    {
      ...row,
      ...emptyAsNull<Partial<Row>>(row, optional),
      id: row.id ?? newId(),
      company_id: companyId,
      created_by: getCurrentUserId(),
    },
    typed,
  );
