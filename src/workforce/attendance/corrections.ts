/*
 * Sends, lists and withdraws a worker's requests to correct a day of attendance. Sending and
 * withdrawing go through backend functions, while the list is read straight from the table.
 * Sending also uses the list: when an earlier attempt for the same day was left without an answer
 * and the input has changed, it looks up the latest request and withdraws it before it submits the
 * new one.
 */
import { commit } from '@/app/backend/commit/commit';
import { isSame } from '@/app/backend/commit/edits';
import { call, mayFail } from '@/app/backend/commit/writes';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { rowsOf } from '../companyRows';
import type { DailyStatus, AttendanceCorrectionRequestRecord as Request } from '../records';
import type { WorkerWindow } from './attendance';

const TABLE = 'wos_attendance_correction_requests';
const MOST_REQUESTS = 200;
/**
 * Milliseconds, so 15 seconds. It limits the reading of the list.
 */
const TIME_LIMIT = 15_000;

export interface AttendanceCorrectionInput {
  workDate: string;
  requestedStatus: DailyStatus;
  /** "HH:MM" on the company's clock; the backend places them. */
  firstIn: string | null;
  lastOut: string | null;
  breakMinutes: number;
  reason: string;
  requestedBy: string | null;
}

/**
 * Sends a correction request. Fails when the day already has one that is pending, unless the user has just sent that without an answer and
 * corrects it.
 */
export async function requestAttendanceCorrection(
  companyId: string,
  workerId: string,
  input: AttendanceCorrectionInput,
): Promise<void> {
  // Only describes the call; commit sends it. That is why both branches below can use the same
  // one.
  const submission = call('submit_attendance_correction', {
    p_company_id: companyId,
    p_worker_id: workerId,
    p_work_date: input.workDate,
    p_requested_status: input.requestedStatus,
    p_first_in: input.firstIn,
    p_last_out: input.lastOut,
    p_break_minutes: input.breakMinutes,
    p_reason: input.reason,
    p_requested_by: input.requestedBy,
  });
  // Ties the attempts for one worker and day together, so a second attempt can find what was typed
  // in the first.
  const day = `correction of ${input.workDate} for ${workerId}`;
  await commit({ on: ['new', day], typed: input }, async ({ earlier }) => {
    // A first attempt, or a repeat with the same input, submits and nothing more. Only changed
    // input needs the earlier request out of the way.
    if (!earlier || isSame(earlier.typed, input)) return [submission];
    const sent = { startDate: input.workDate, endDate: input.workDate };
    // The range starts and ends on the same day, and within a day the newest comes first, so the
    // first row is the request sent last. There may be none, if the earlier attempt never arrived.
    const [latest] = await getMyCorrectionRequests(companyId, workerId, sent);
    // The withdrawal has to come first, because a day takes one pending request. It may fail,
    // since there may be nothing left to withdraw, and that mustn't stop the submission.
    return [mayFail([withdrawal(companyId, latest?.id, workerId)]), submission];
  }).catch((error) => {
    // The refusal can come as a duplicate row or as the backend function's own message; both get
    // the same wording. Anything else is passed on unchanged.
    if (!isDuplicate(error) && !messageOf(error).includes('already pending')) throw error;
    throw new Error('A correction request for this day is already pending');
  });
}

export async function getMyCorrectionRequests(
  companyId: string,
  workerId: string,
  range: Omit<WorkerWindow, 'workerId'> = {},
): Promise<Request[]> {
  const query = rowsOf(TABLE, companyId, {
    equal: { worker_id: workerId },
    from: { work_date: range.startDate },
    to: { work_date: range.endDate },
    order: 'work_date',
    descending: true,
  });
  // Adds a second sort key after work_date, then cuts the list, so beyond 200 requests those for
  // the oldest days are left out.
  const newest = query.order('created_at', { ascending: false }).limit(MOST_REQUESTS).throwOnError();
  const { data } = await withTimeout(newest, TIME_LIMIT, 'correction requests');
  return data as unknown as Request[];
}

export async function cancelCorrectionRequest(
  companyId: string,
  requestId: string,
  workerId: string,
): Promise<void> {
  // Here a refusal reaches the caller, unlike in requestAttendanceCorrection, where the withdrawal
  // may fail.
  await commit({ on: [TABLE, requestId], typed: 'withdraw' }, [withdrawal(companyId, requestId, workerId)]);
}

/**
 * Builds the call without sending it. It stands below the functions that use it, which works
 * because they run after the module has loaded.
 */
const withdrawal = (companyId: string, requestId: unknown, workerId: string) =>
  call('cancel_attendance_correction', {
    p_company_id: companyId,
    p_request_id: requestId,
    p_worker_id: workerId,
  });
