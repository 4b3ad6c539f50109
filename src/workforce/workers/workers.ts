import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { requireCompany } from '@/app/backend/ownCompany';
import { getRow, listRows, rowsOf, WORKER_NAME } from '../companyRows';
import type { WorkerName, WorkerRecord } from '../records';

const WITH_JOINS = `*, department:department_id(*), designation:designation_id(*), work_location:work_location_id(*),
  engagement_type:wos_engagement_types(*), reporting_manager:reporting_manager_id(${WORKER_NAME})`;

export const getWorkers = (companyId: string) =>
  listRows<WorkerRecord>('wos_workers', companyId, {
    columns: WITH_JOINS,
    equal: { is_active: true },
    order: 'first_name',
  });

/** No screen uses it yet. */
export const getWorker = async (workerId: string) =>
  getRow<WorkerRecord>('wos_workers', requireCompany(), workerId, WITH_JOINS);

/** A query for the active workers: not on leave, on probation or gone. The caller filters and sorts it further. */
export const workingStaff = (companyId: string, columns: string) =>
  rowsOf('wos_workers', companyId, { columns, equal: { is_active: true, status: 'active' } });

/** A query for the employees who can be paid, by first name. */
export const employedStaff = (companyId: string, columns: string) =>
  rowsOf('wos_workers', companyId, {
    columns,
    equal: { employment_status: 'active', is_deleted: false },
    order: 'first_name',
  });

export const fullName = (worker: Pick<WorkerName, 'first_name' | 'last_name'>) =>
  [worker.first_name, worker.last_name].filter(Boolean).join(' ');

export const shownName = (worker: Pick<WorkerRecord, 'first_name' | 'last_name' | 'display_name'>) =>
  worker.display_name || fullName(worker);

/** The worker profile linked to a login, a current one before an ended one; null when there is none or the read fails. */
export async function findWorkerId(userId: string, companyId: string): Promise<string | null> {
  const { data } = await supabase
    .from('wos_workers')
    .select('id')
    .match({ company_id: companyId, user_id: userId })
    .order('is_active', { ascending: false })
    .limit(1);
  return data?.[0]?.id ?? null;
}

/** The login of a worker; null when there is none or the read fails. */
export async function findUserId(workerId: string, companyId: string): Promise<string | null> {
  const { data } = await rowsOf('wos_workers', companyId, {
    columns: 'user_id',
    equal: { id: workerId },
  }).maybeSingle<Pick<WorkerRecord, 'user_id'>>();
  return data?.user_id ?? null;
}

/** The current worker profile of a login; null when there is none, or several. Throws when the read fails. */
export async function findCurrentWorkerId(userId: string, companyId: string): Promise<string | null> {
  const { data } = await rowsOf('wos_workers', companyId, {
    columns: 'id',
    equal: { user_id: userId, is_active: true },
  })
    .limit(2)
    .throwOnError();
  const [only, other] = data as unknown as Pick<WorkerRecord, 'id'>[];
  return only && !other ? only.id : null;
}

/** A worker's full name, null when there is none or it may not be read. Throws when no answer came. */
export async function findWorkerName(workerId: string): Promise<string | null> {
  const { data, error } = await supabase
    .from('wos_workers')
    .select('first_name, last_name')
    .eq('id', workerId)
    .maybeSingle();
  if (isPassing(error)) throw error;
  return data && fullName(data);
}
