import { supabase } from '@/app/backend/client';
import { isMissingColumn, messageOf } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { getRow } from '../companyRows';
import type { WorkerRecord } from '../records';

export const NO_PROFILE = 'No worker profile found for your account. Please contact HR.';
export const STILL_LOADING = 'Your worker profile is still loading. Please try again.';
export const SITE = 'id, name, latitude, longitude, geo_fence_radius_meters';

const COLUMNS = `id, company_id, user_id, employee_code, first_name, last_name, display_name, worker_type, email, phone,
  department_id, designation_id, work_location_id, reporting_manager_id, status, employment_status, photo_url, is_active,
  joining_date, last_working_date, department:department_id(id, name),
  work_location:work_location_id(${SITE}, location_type)`;

/** Reads a worker with the columns of the work modes. They were added later, and some backends lack them. */
export const withWorkModes = <Row>(read: (columns: string) => Promise<Row>) =>
  read('work_mode_override, designation:designation_id(id, name, work_mode)').catch((error) => {
    if (!isMissingColumn(error) && !messageOf(error).includes('work_mode')) throw error;
    return read('designation:designation_id(id, name)');
  });

function refusalText(resolution: string, codes: string) {
  if (resolution === 'ambiguous')
    return `More than one worker profile matches your account (${codes}). Ask HR to link the right one.`;
  if (resolution === 'linked_to_other')
    return `Worker profile ${codes} is linked to a different login. Ask HR to correct the link.`;
  return 'Your employment has ended — this app is no longer available for your profile.';
}

class MyWorkerResolutionError extends Error {
  override name = 'MyWorkerResolutionError';

  constructor(
    readonly resolution: string,
    readonly employeeCodes: string[] = [],
  ) {
    super(refusalText(resolution, employeeCodes.join(', ')));
  }
}

/** The worker profile that the backend finds for a login, or null. `onFound` gets its id before the whole row is read. */
export async function findMyWorkerProfile(
  companyId: string,
  userId: string,
  email: string | null,
  onFound?: (workerId: string) => void,
): Promise<WorkerRecord | null> {
  const { data } = await supabase
    .rpc('resolve_my_worker', { p_company_id: companyId, p_user_id: userId, p_email: email })
    .throwOnError();
  if (typeof data?.status !== 'string') throw new Error('No response from server');
  if (data.status === 'none') return null;
  if (data.status !== 'found') throw new MyWorkerResolutionError(data.status, data.employee_codes ?? []);
  onFound?.(data.worker_id);
  const row = await withWorkModes((columns) =>
    getRow<WorkerRecord>('wos_workers', companyId, data.worker_id, `${COLUMNS}, ${columns}`),
  );
  return {
    ...row,
    department: oneOf(row.department),
    designation: oneOf(row.designation),
    work_location: oneOf(row.work_location),
  };
}

/** The worker profile, or a text for the user that says why there is none. */
type Resolution<Worker> = { worker: Worker; refusal: null } | { worker: null; refusal: string };

/** Turns "no profile" and the backend's refusals into a `Resolution`. Throws only a failed request, which is worth another try. */
export async function resolutionOf<Worker>(finding: Promise<Worker | null>): Promise<Resolution<Worker>> {
  try {
    const worker = await finding;
    return worker ? { worker, refusal: null } : { worker: null, refusal: NO_PROFILE };
  } catch (error) {
    if (error instanceof MyWorkerResolutionError) return { worker: null, refusal: error.message };
    throw error;
  }
}
