/*
 * Reads the roster assignments and the shifts of a company, both through `listRows`.
 */
import type { WorkerWindow } from '../attendance/attendance';
import { listRows, WORKER_NAME } from '../companyRows';
import type { RosterAssignmentRecord, ShiftRecord } from '../records';

/**
 * Joins the worker's name and the shift to each row, ordered by date, so a caller needs no second
 * read for them.
 */
export const getRosterAssignments = (companyId: string, filter: WorkerWindow & { rosterId?: string }) =>
  listRows<RosterAssignmentRecord>('wos_roster_assignments', companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME}), shift:shift_id(id, name, start_time, end_time, color)`,
    equal: { roster_id: filter.rosterId, worker_id: filter.workerId },
    from: { work_date: filter.startDate },
    to: { work_date: filter.endDate },
    order: 'work_date',
  });

/**
 * Inactive shifts are left out, so an assignment can point to a shift that is not in this list.
 */
export const getShifts = (companyId: string) =>
  listRows<ShiftRecord>('wos_shifts', companyId, {
    columns: '*, breaks:wos_shift_breaks(*)',
    equal: { is_active: true },
    order: 'name',
  });
