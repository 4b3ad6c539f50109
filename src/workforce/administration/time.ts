/** No screen uses this file yet. */

import { getCurrentUserId } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { upsert } from '@/app/backend/commit/writes';
import type { WorkerWindow } from '../attendance/attendance';
import { listRows, WORKER_NAME } from '../companyRows';
import type {
  AttendanceEventRecord,
  HolidayRecord,
  LeaveApplicationRecord,
  LeaveBalanceRecord,
  LeaveTypeRecord,
  RosterAssignmentRecord,
  ShiftRecord,
} from '../records';
import { checkOwners, creator, type Fields, type PlainRow, touched, updater } from './operations';

export const createShift = creator<ShiftRecord>('wos_shifts');
export const updateShift = updater<ShiftRecord>('wos_shifts');
export const createAttendanceEvent = creator<AttendanceEventRecord>('wos_attendance_events');

/**
 * The rosters themselves, the latest start first; the shifts given to workers are rows of
 * wos_roster_assignments.
 */
export const getRosters = (companyId: string) =>
  listRows<PlainRow>('wos_rosters', companyId, { order: 'start_date', descending: true });

/** Assigns a shift, in place of the one that the worker had for that day. */
export async function createRosterAssignment(
  companyId: string,
  fields: Fields<RosterAssignmentRecord>,
): Promise<RosterAssignmentRecord> {
  // This write doesn't go through creator, so it has to check the owners itself, and before
  // writing. The conflict key below holds no company: without the check, naming another company's
  // worker could replace that worker's assignment.
  await checkOwners(companyId, fields);
  // The company comes last, so that one among the fields can't win.
  const row = { ...fields, company_id: companyId };
  // Identifies the save by worker and day, the same pair that the upsert uses to find the row to
  // replace.
  const day = `${fields.worker_id} ${fields.work_date}`;
  const [assignment] = await commit<[RosterAssignmentRecord]>(
    { on: ['wos_roster_assignments', day], typed: row },
    [upsert('wos_roster_assignments', row, ['worker_id', 'work_date'])],
  );
  return assignment;
}

/**
 * Both ends are included: 2025 runs from 2025-01-01 to 2025-12-31. The default year is worked out
 * at each call from the device's clock.
 */
export const getHolidays = (companyId: string, year = new Date().getFullYear()) =>
  listRows<HolidayRecord>('wos_holidays', companyId, {
    from: { holiday_date: `${year}-01-01` },
    to: { holiday_date: `${year}-12-31` },
    order: 'holiday_date',
  });
export const createHoliday = creator<HolidayRecord>('wos_holidays');

export const createLeaveType = creator<LeaveTypeRecord>('wos_leave_types');
/**
 * The creator checks the worker's company first. It stamps nothing, so approver_id is filled in
 * later, by the update that decides the application.
 */
export const createLeaveApplication = creator<LeaveApplicationRecord>('wos_leave_applications');
/**
 * Approving or rejecting records the signed-in user as the approver. For other changes the
 * condition is false, and spreading false adds nothing, so an edit of the dates leaves the
 * approver alone.
 */
export const updateLeaveApplication = updater<LeaveApplicationRecord>(
  'wos_leave_applications',
  ({ status }) => ({
    ...touched(),
    ...((status === 'approved' || status === 'rejected') && { approver_id: getCurrentUserId() }),
  }),
);

/**
 * Balances are kept per year, so the filter matches the year itself instead of a range of dates.
 */
export const getLeaveBalancesByCompany = (companyId: string, year = new Date().getFullYear()) =>
  listRows<LeaveBalanceRecord>('wos_leave_balances', companyId, {
    columns: `*, leave_type:leave_type_id(*), worker:worker_id(${WORKER_NAME})`,
    equal: { year },
  });

/**
 * A filter left out is undefined and sets no condition; without either, the company's work orders
 * are listed whatever their status.
 */
export const getWorkOrders = (companyId: string, filter: { status?: string; departmentId?: string } = {}) =>
  listRows<PlainRow>('wos_work_orders', companyId, {
    columns: '*, work_order_type:wos_work_order_types(*), department:department_id(*)',
    equal: { status: filter.status, department_id: filter.departmentId },
    order: 'created_at',
    descending: true,
  });
/**
 * The stamp follows the caller's fields, so the signed-in user is recorded even when another
 * created_by is passed.
 */
export const createWorkOrder = creator('wos_work_orders', () => ({ created_by: getCurrentUserId() }));
export const updateWorkOrder = updater('wos_work_orders', touched);

/**
 * The days are included at both ends, and either may be missing. The range looks at work_date but
 * the order at start_time, so the entry that began last comes first.
 */
export const getTimeEntries = (companyId: string, filter: WorkerWindow & { workOrderId?: string } = {}) =>
  listRows<PlainRow>('wos_time_entries', companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME}), work_order:work_order_id(id, order_number, title)`,
    equal: { worker_id: filter.workerId, work_order_id: filter.workOrderId },
    from: { work_date: filter.startDate },
    to: { work_date: filter.endDate },
    order: 'start_time',
    descending: true,
  });
export const createTimeEntry = creator('wos_time_entries');
/**
 * Also refuses a change that moves the entry to a worker of another company.
 */
export const updateTimeEntry = updater('wos_time_entries', touched);
export const createOutputLog = creator('wos_output_logs');
