import { supabase } from '@/app/backend/client';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import type { DailyStatus, AttendanceCorrectionRequestRecord as Request } from '../records';
import { findRow, LIMIT, rowsOf, sendAndLook } from '../tables';
import type { WorkerWindow } from './attendance';

const TABLE = 'wos_attendance_correction_requests';
const MOST_REQUESTS = 200;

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

const asksFor = (request: Request, input: AttendanceCorrectionInput) =>
  request.requested_status === input.requestedStatus &&
  (request.requested_first_in?.slice(0, 5) ?? null) === input.firstIn &&
  (request.requested_last_out?.slice(0, 5) ?? null) === input.lastOut &&
  request.requested_break_minutes === input.breakMinutes &&
  request.reason === input.reason;

/** A day has one pending request at the most. If that one asks for the very same, it is this one, whose answer got lost. */
export async function requestAttendanceCorrection(
  companyId: string,
  workerId: string,
  input: AttendanceCorrectionInput,
): Promise<unknown> {
  const submit = supabase.rpc('submit_attendance_correction', {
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
  const look = async () => {
    const equal = { worker_id: workerId, work_date: input.workDate, status: 'pending' };
    const pending = await findRow<Request>(TABLE, companyId, { equal });
    return pending && asksFor(pending, input) ? pending.id : null;
  };
  try {
    return await sendAndLook(
      'correction request',
      submit.throwOnError().then(({ data }) => data),
      look,
    );
  } catch (error) {
    if (!isDuplicate(error) && !messageOf(error).includes('already pending')) throw error;
    throw new Error('A correction request for this day is already pending');
  }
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
  const newest = query.order('created_at', { ascending: false }).limit(MOST_REQUESTS).throwOnError();
  const { data } = await withTimeout(newest, LIMIT, 'correction requests');
  return data as unknown as Request[];
}

export async function cancelCorrectionRequest(companyId: string, requestId: string, workerId: string) {
  const cancel = supabase.rpc('cancel_attendance_correction', {
    p_company_id: companyId,
    p_request_id: requestId,
    p_worker_id: workerId,
  });
  await sendAndLook<unknown>('cancel correction request', cancel.throwOnError(), () =>
    findRow(TABLE, companyId, { equal: { id: requestId, status: 'cancelled' } }),
  );
}
