/**
 * No screen uses this file yet.
 * Makes the list, create and update operations of the workforce administration. They reach only the signed-in company's rows.
 */

import { always, commit } from '@/app/backend/commit/commit';
import { type Changed, insert, update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompany } from '@/app/backend/ownCompany';
import { getRow, listRows } from '../companyRows';
import type { CompanyRow } from '../records';

/** A row of a table whose columns no screen reads, so that it needs no record type of its own. */
export type PlainRow = CompanyRow & Record<string, unknown>;
export type Fields<Row> = Partial<Row> & Record<string, unknown>;

export const touched = () => ({ updated_at: nowIso() });

const OWNERS = {
  worker_id: 'wos_workers',
  device_id: 'wos_devices',
  payroll_period_id: 'wos_payroll_periods',
};

/** Fails when a row names a worker, device or payroll period of another company. */
export async function checkOwners(companyId: string, fields: Record<string, unknown>) {
  for (const [column, table] of Object.entries(OWNERS)) {
    const id = fields[column];
    if (typeof id === 'string') await getRow(table, companyId, id, 'id');
  }
}

export const activeList =
  <Row extends CompanyRow = PlainRow>(table: string, order = 'name', columns?: string) =>
  (companyId: string) =>
    listRows<Row>(table, companyId, { columns, equal: { is_active: true }, order });

export const creator =
  <Row = PlainRow>(table: string, stamp?: () => object) =>
  async (companyId: string, fields: Fields<Row>): Promise<Row> => {
    await checkOwners(companyId, fields);
    const row: object = { ...fields, ...stamp?.(), company_id: companyId };
    const press = { on: ['new', table], typed: row, counts: always } as const;
    const [created] = await commit<[Row]>(press, [insert(table, row)]);
    return created;
  };

export const updater =
  <Row = PlainRow>(table: string, stamp?: (changes: Fields<Row>) => object) =>
  async (id: string, changes: Fields<Row>): Promise<Row> => {
    const company_id = requireCompany();
    await checkOwners(company_id, changes);
    const set = { ...changes, ...stamp?.(changes), company_id };
    const [{ after }] = await commit<[Changed<Row>]>({ on: [table, id], typed: changes }, [
      update(table, { id, company_id }, { set }),
    ]);
    return after;
  };
