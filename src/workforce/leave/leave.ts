/*
 * Reads a company's leave types, balances and applications, and sends the three writes that move
 * an application along. The list reads go through `listRows`; `getLatestRequests` builds on
 * `rowsOf` instead, so that it can add a tie-break and a limit. An application starts as an
 * inserted row with status pending. Approval then runs as a database function, while rejection is
 * a status change made from here.
 */
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { call, insert } from '@/app/backend/commit/writes';
import { requireCompany } from '@/app/backend/ownCompany';
import type { WorkerWindow } from '../attendance/attendance';
import { listRows, rowsOf, WORKER_NAME } from '../companyRows';
import { changeStatus } from '../decisions';
import type { LeaveApplicationRecord, LeaveBalanceRecord, LeaveTypeRecord } from '../records';

const TABLE = 'wos_leave_applications';
const NEWEST_FIRST = { order: 'created_at', descending: true };
const LATEST_REQUESTS = 20;

export const getLeaveTypes = (companyId: string) =>
  listRows<LeaveTypeRecord>('wos_leave_types', companyId, { equal: { is_active: true }, order: 'name' });

/**
 * The default year is worked out on each call from the device's local date. The company is not an
 * argument here but comes from `requireCompany`.
 */
export const getLeaveBalances = async (workerId: string, year = new Date().getFullYear()) =>
  listRows<LeaveBalanceRecord>('wos_leave_balances', requireCompany(), {
    columns: '*, leave_type:leave_type_id(*)',
    equal: { worker_id: workerId, year },
  });

/** The balances of this year and the next, since a leave can reach into the next. */
export async function getBalancesAhead(workerId: string): Promise<LeaveBalanceRecord[]> {
  const year = new Date().getFullYear();
  // In 2024 this reads 2024 and 2025 at once and joins them with the 2024 rows first. If either
  // read fails, the whole call fails, so a caller never gets half the balances.
  return (await Promise.all([year, year + 1].map((each) => getLeaveBalances(workerId, each)))).flat();
}

/** The company's leave applications. `startDate` and `endDate` keep only those that lie wholly between them. */
export const getLeaveApplications = (companyId: string, filter: WorkerWindow & { status?: string } = {}) =>
  listRows<LeaveApplicationRecord>(TABLE, companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME}, department_id), leave_type:leave_type_id(id, name, code, color)`,
    equal: { worker_id: filter.workerId, status: filter.status },
    from: { start_date: filter.startDate },
    to: { end_date: filter.endDate },
    ...NEWEST_FIRST,
  });

export async function getLatestRequests(companyId: string, workerId: string) {
  const query = rowsOf(TABLE, companyId, { equal: { worker_id: workerId }, ...NEWEST_FIRST });
  // The order by `id` settles ties between applications with the same `created_at`, so the same 20
  // are kept on each read. `throwOnError` makes a failed query reject before `data` is used.
  const { data } = await query.order('id').limit(LATEST_REQUESTS).throwOnError();
  return data as unknown as LeaveApplicationRecord[];
}

type Asked = Pick<
  LeaveApplicationRecord,
  'id' | 'company_id' | 'worker_id' | 'leave_type_id' | 'start_date' | 'end_date' | 'total_days' | 'reason'
>;

/** Sends a leave application. Its type and dates are what a supervisor approves, so with others it is another application. */
export async function applyForLeave(entered: Asked): Promise<LeaveApplicationRecord> {
  const subject = ['worker_id', 'leave_type_id', 'start_date', 'end_date', 'total_days'];
  // `status` comes after the spread, so a new application is pending whatever the entered object
  // carries.
  const application = insert(TABLE, { ...entered, status: 'pending' });
  return (await commitRecord<LeaveApplicationRecord>({ table: TABLE, entered, subject }, [application])).row;
}

export async function approveLeaveApplication(
  companyId: string,
  applicationId: string,
  approverEmail: string | null,
): Promise<void> {
  await commit({ on: [TABLE, applicationId], typed: { approve: approverEmail } }, [
    call('approve_leave_application', {
      p_company_id: companyId,
      p_application_id: applicationId,
      p_approver_email: approverEmail,
    }),
  ]);
}

export const rejectLeaveApplication = (applicationId: string, reason: string) =>
  changeStatus<LeaveApplicationRecord>({
    table: TABLE,
    id: applicationId,
    noun: 'leave request',
    // Only a pending application may be rejected, so one already approved or cancelled does not
    // count as open.
    isOpen: (status) => status === 'pending',
    typed: { status: 'rejected', rejection_reason: reason },
    by: 'approver_id',
    at: 'updated_at',
  });
