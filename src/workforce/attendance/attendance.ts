/*
 * Reads a company's attendance from two tables: one row for each day, and the single punches. Both
 * reads take the same optional filter, where a field left out sets no limit.
 */
import { listRows, WORKER_NAME } from '../companyRows';
import type { AttendanceDailyRecord, AttendanceEventRecord } from '../records';

/**
 * The dates are days for the daily rows, but instants for the punches. An end given there as a
 * bare day would stop at that day's midnight and miss its punches.
 */
export interface WorkerWindow {
  workerId?: string;
  startDate?: string;
  endDate?: string;
}

/**
 * "date" picks one day and the window a range. Given together, both have to hold.
 */
export const getAttendanceDaily = (companyId: string, filter: WorkerWindow & { date?: string }) =>
  listRows<AttendanceDailyRecord>('wos_attendance_daily', companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME}, department_id, photo_url), shift:shift_id(id, name, start_time, end_time)`,
    equal: { work_date: filter.date, worker_id: filter.workerId },
    from: { work_date: filter.startDate },
    to: { work_date: filter.endDate },
    order: 'work_date',
    descending: true,
  });

/** The punches from one instant to another, the latest first. */
export const getAttendanceEvents = (companyId: string, filter: WorkerWindow) =>
  listRows<AttendanceEventRecord>('wos_attendance_events', companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME})`,
    equal: { worker_id: filter.workerId },
    from: { event_time: filter.startDate },
    to: { event_time: filter.endDate },
    order: 'event_time',
    descending: true,
  });
