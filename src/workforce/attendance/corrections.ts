import { supabase } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import type { DailyStatus, AttendanceCorrectionRequestRecord as Request } from '../records';
import { LIMIT, rowsOf, sendTwice } from '../tables';
import type { WorkerWindow } from './attendance';

const TABLE = 'wos_attendance_correction_requests';
const MOST_REQUESTS = 200;

export interface AttendanceCorrectionInput {
  /** The same for every try. */
  id: string;
  workDate: string;
  requestedStatus: DailyStatus;
  /** "HH:MM" on the company's clock; the backend places them. */
  firstIn: string | null;
  lastOut: string | null;
  breakMinutes: number;
  reason: string;
  requestedBy: string | null;
}

/** A day has one pending request at the most. An earlier try under this id that has landed follows the form until it is decided. */
export async function requestAttendanceCorrection(
  companyId: string,
  workerId: string,
  input: AttendanceCorrectionInput,
): Promise<void> {
  const submit = () =>
    supabase
      .rpc('submit_attendance_correction', {
        p_company_id: companyId,
        p_worker_id: workerId,
        p_work_date: input.workDate,
        p_requested_status: input.requestedStatus,
        p_first_in: input.firstIn,
        p_last_out: input.lastOut,
        p_break_minutes: input.breakMinutes,
        p_reason: input.reason,
        p_requested_by: input.requestedBy,
        p_id: input.id,
      })
      .throwOnError();
  const { data } = await sendTwice('correction request', submit).catch((error) => {
    if (!isDuplicate(error) && !messageOf(error).includes('already pending')) throw error;
    throw new Error('A correction request for this day is already pending');
  });
  if (!data) throw new AlreadyRecorded();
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

export const cancelCorrectionRequest = (companyId: string, requestId: string, workerId: string) =>
  sendTwice('cancel correction request', () =>
    supabase
      .rpc('cancel_attendance_correction', {
        p_company_id: companyId,
        p_request_id: requestId,
        p_worker_id: workerId,
      })
      .throwOnError(),
  );
