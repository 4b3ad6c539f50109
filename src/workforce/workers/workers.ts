import { supabase } from '@/app/backend/client';
import type { WorkerName, WorkerRecord } from '../records';
import { currentCompany, getRow, listRows, rowsOf, WORKER_NAME } from '../tables';

const WITH_JOINS = `*, department:department_id(*), designation:designation_id(*), work_location:work_location_id(*),
  engagement_type:wos_engagement_types(*), reporting_manager:reporting_manager_id(${WORKER_NAME})`;

export const getWorkers = (companyId: string) =>
  listRows<WorkerRecord>('wos_workers', companyId, {
    columns: WITH_JOINS,
    equal: { is_active: true },
    order: 'first_name',
  });

export const getWorker = async (workerId: string) =>
  getRow<WorkerRecord>('wos_workers', currentCompany(), workerId, WITH_JOINS);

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
