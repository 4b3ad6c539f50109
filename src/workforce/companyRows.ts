import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';

export const WORKER_NAME = 'id, first_name, last_name, employee_code';

type Values = Record<string, string | number | boolean | undefined>;

interface Selection {
  columns?: string;
  /** Columns and the values that they must have. An undefined value is no filter. */
  equal?: Values;
  from?: Values;
  to?: Values;
  order?: string;
  descending?: boolean;
}

/** The query for a company's rows of a table. */
export function rowsOf(
  table: string,
  companyId: string,
  { columns = '*', equal, from, to, order, descending }: Selection,
) {
  const query = supabase.from(table).select(columns).eq('company_id', companyId);
  for (const [test, values] of Object.entries({ eq: equal, gte: from, lte: to }))
    for (const [column, value] of Object.entries(values ?? {}))
      if (value !== undefined) query.filter(column, test, value);
  return order ? query.order(order, { ascending: !descending }) : query;
}

export const listRows = <Row extends { id: string }>(
  table: string,
  companyId: string,
  selection: Selection,
) => readAll<Row>(() => rowsOf(table, companyId, selection));

/** The one row that fits, or null. Fails when there are several. */
export async function findRow<Row>(
  table: string,
  companyId: string,
  selection: Selection,
): Promise<Row | null> {
  const { data } = await rowsOf(table, companyId, selection).maybeSingle().throwOnError();
  return data as Row | null;
}

/** The row with this id. Fails when there is none. */
export async function getRow<Row>(
  table: string,
  companyId: string,
  id: string,
  columns?: string,
): Promise<Row> {
  const { data } = await rowsOf(table, companyId, { columns, equal: { id } }).single().throwOnError();
  return data as Row;
}
