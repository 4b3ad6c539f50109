import { supabase } from '@/app/backend/client';
import { absent, insert, type Write } from '@/app/backend/commit/writes';
import { requireCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { attempt, NEWEST_FIRST } from './requests';

const SERIES = {
  purchase_orders: { column: 'po_number', date: 'order_date', letters: 'PO' },
  goods_receipts: { column: 'grn_number', date: 'receipt_date', letters: 'GRN' },
} as const;

type Table = keyof typeof SERIES;

const ASKED_AT_ONCE = 100;

/** The first number from `next` on that nobody has. A failed read throws: a number must not be issued twice. */
async function firstFree(table: Table, companyId: string, prefix: string, next: number): Promise<string> {
  const { column } = SERIES[table];
  const numbers = Array.from({ length: ASKED_AT_ONCE }, (_, n) => prefix + String(next + n).padStart(4, '0'));
  const rows = await dataOf<Record<string, string>[]>(
    supabase.from(table).select(column).eq('company_id', companyId).in(column, numbers),
  );
  const taken = new Set(rows.map((row) => row[column]));
  return (
    numbers.find((number) => !taken.has(number)) ?? firstFree(table, companyId, prefix, next + ASKED_AT_ONCE)
  );
}

/** Counts the rows of the phone's year. */
async function nextOfYear(table: Table, companyId: string) {
  const { date, letters } = SERIES[table];
  const year = new Date().getFullYear();
  const { count } = await supabase
    .from(table)
    .select('id', { count: 'exact', head: true })
    .eq('company_id', companyId)
    .gte(date, `${year}-01-01`)
    .throwOnError();
  return firstFree(table, companyId, `${letters}-${year}-`, (count ?? 0) + 1);
}

/** "GRN-2026-0001" */
export const generateGRNNumber = (companyId: string) =>
  attempt(companyId, 'GRN number generation', 'generate GRN number', () =>
    nextOfYear('goods_receipts', companyId),
  );

/** No screen uses it yet. "PO-2026-0001" */
export const generatePONumber = async () => nextOfYear('purchase_orders', requireCompany());

/** "PO-0042" after the newest order's 41, whatever stands before its digits. */
export async function nextQueueOrderNumber(companyId: string) {
  const [newest] = await dataOf<{ po_number: string }[]>(
    supabase
      .from('purchase_orders')
      .select('po_number')
      .eq('company_id', companyId)
      .order('created_at', NEWEST_FIRST)
      .order('id')
      .limit(1),
  );
  const last = Number(/\d+$/.exec(newest?.po_number ?? '')?.[0]);
  return firstFree('purchase_orders', companyId, 'PO-', Number.isSafeInteger(last) ? last + 1 : 1);
}

/** Inserts the record under the number, unless somebody has taken that meanwhile. */
export function insertNumbered(
  table: Table,
  number: string,
  row: { company_id: string; [column: string]: unknown },
): Write[] {
  const numbered = { [SERIES[table].column]: number };
  return [absent(table, { company_id: row.company_id, ...numbered }), insert(table, { ...row, ...numbered })];
}
