/** No screen uses this file yet. */

import { getCurrentUserId } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompany } from '@/app/backend/ownCompany';
import { getRow, listRows, rowsOf, WORKER_NAME } from '../companyRows';
import type {
  AdvanceRecord,
  CompensationRuleRecord,
  PayrollEntryRecord,
  PayrollPeriodRecord,
  SalaryComponentRecord,
  WorkerSalaryRecord,
} from '../records';
import { activeList, creator, touched, updater } from './operations';

export const getCompensationRules = activeList<CompensationRuleRecord>('wos_compensation_rules');
export const createCompensationRule = creator<CompensationRuleRecord>('wos_compensation_rules');
/**
 * Sorted by display_order instead of by name, so earnings and deductions of the usual set-up keep
 * their groups.
 */
export const getSalaryComponents = activeList<SalaryComponentRecord>(
  'wos_salary_components',
  'display_order',
);
export const createSalaryComponent = creator<SalaryComponentRecord>('wos_salary_components');

/** The worker's active salary; the one with the latest start, where there are several. */
export async function getWorkerSalary(workerId: string): Promise<WorkerSalaryRecord | null> {
  // Still a query, not a result: rowsOf returns a builder, so the limit below can be added before
  // it is sent.
  const query = rowsOf('wos_worker_salary', requireCompany(), {
    columns: '*, components:wos_worker_salary_components(*, component:wos_salary_components(*))',
    equal: { worker_id: workerId, status: 'active' },
    order: 'effective_from',
    descending: true,
  });
  // The limit comes first because maybeSingle fails on more than one row, and a worker can have
  // several active salaries. With starts of 2024-01-01 and 2025-02-01, the second is returned. No
  // row gives null, while a failed request throws, so null can be read as "no active salary".
  const { data } = await query.limit(1).maybeSingle<WorkerSalaryRecord>().throwOnError();
  return data;
}
export const createWorkerSalary = creator<WorkerSalaryRecord>('wos_worker_salary');

export const getPayrollPeriods = (companyId: string) =>
  listRows<PayrollPeriodRecord>('wos_payroll_periods', companyId, { order: 'start_date', descending: true });
/**
 * Returns the period with its entries and their full workers in one read. It fails when the
 * signed-in company has no such period.
 */
export const getPayrollPeriod = async (id: string) =>
  getRow<PayrollPeriodRecord>(
    'wos_payroll_periods',
    requireCompany(),
    id,
    '*, entries:wos_payroll_entries(*, worker:worker_id(*))',
  );
export const createPayrollPeriod = creator<PayrollPeriodRecord>('wos_payroll_periods');
export const updatePayrollPeriod = updater<PayrollPeriodRecord>('wos_payroll_periods', touched);

/**
 * The entries alone, with fewer worker columns than getPayrollPeriod but with the components of
 * each entry. Sorting by worker_id gives a stable order, not an alphabetical one.
 */
export const getPayrollEntries = async (periodId: string) =>
  listRows<PayrollEntryRecord>('wos_payroll_entries', requireCompany(), {
    columns: `*, worker:worker_id(${WORKER_NAME}, department_id, designation_id), components:wos_payroll_entry_components(*)`,
    equal: { payroll_period_id: periodId },
    order: 'worker_id',
  });
/**
 * The creator first checks that both the worker and the payroll period named in the fields belong
 * to the company.
 */
export const createPayrollEntry = creator<PayrollEntryRecord>('wos_payroll_entries');
export const updatePayrollEntry = updater<PayrollEntryRecord>('wos_payroll_entries', touched);

/**
 * Without a workerId the filter value is undefined and sets no condition, so the advances of all
 * the company's workers are listed.
 */
export const getAdvances = (companyId: string, workerId?: string) =>
  listRows<AdvanceRecord>('wos_advances', companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME})`,
    equal: { worker_id: workerId },
    order: 'created_at',
    descending: true,
  });
export const createAdvance = creator<AdvanceRecord>('wos_advances');
/**
 * The updater is made for this one operation, so the approver and the time are stamped together
 * with the status in a single write. An approved advance therefore can't be stored by this call
 * without its approver.
 */
export const approveAdvance = (id: string) =>
  updater<AdvanceRecord>('wos_advances', () => ({
    ...touched(),
    approved_by: getCurrentUserId(),
    approved_at: nowIso(),
  }))(id, { status: 'approved' });
