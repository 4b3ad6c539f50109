import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { deviceToday } from '@/app/company/tenantClock';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';
import { occursIn } from '@/ui/words';
import { workingStaff } from '@/workforce/workers/workers';
import { midnight } from '../calendar/midnight';
import { WORKER_NAMES, type WorkerNames, workerName } from '../workerName';

export interface SalesmanAvailability {
  id: string;
  worker_id: string;
  user_id: string | null;
  has_app_access: boolean;
  name: string;
  employee_code: string | null;
  designation_name: string | null;
  department_name: string | null;
  /** Started on any day. */
  active_sessions: number;
  today_sessions: number;
  is_available: boolean;
}

interface WorkerRow extends WorkerNames {
  id: string;
  user_id: string | null;
  department: { name: string } | null;
  designation: { name: string } | null;
}

type Served = Pick<SalesSessionRecord, 'id' | 'salesman_worker_id'>;

const WORKER = `id, user_id, ${WORKER_NAMES}, department:wos_departments!wos_workers_department_id_fkey(name), designation:wos_designations(name)`;

/** The workers of a department, or of all, the least busy first. Throws when the sessions can't be read: everybody would look free. */
export async function loadSalesmen(
  companyId: string,
  departmentId: string | null,
): Promise<SalesmanAvailability[]> {
  const department = departmentId ? { department_id: departmentId } : {};
  const sessions = () =>
    supabase.from('sales_sessions').select('id, salesman_worker_id').eq('company_id', companyId);
  const [workers, open, today] = await Promise.all([
    readAll<WorkerRow>(() => workingStaff(companyId, WORKER).match(department).order('first_name')),
    readAll<Served>(() => sessions().eq('status', 'active')).then(counted),
    readAll<Served>(() => sessions().gte('started_at', midnight(deviceToday()))).then(counted),
  ]);
  return workers
    .map((worker) => ({
      id: worker.id,
      worker_id: worker.id,
      user_id: worker.user_id,
      has_app_access: !!worker.user_id,
      name: workerName(worker),
      employee_code: worker.employee_code,
      designation_name: worker.designation?.name ?? null,
      department_name: worker.department?.name ?? null,
      active_sessions: open(worker),
      today_sessions: today(worker),
      is_available: !open(worker),
    }))
    .sort((one, other) => one.active_sessions - other.active_sessions);
}

/** Tells how many of the sessions a worker serves. */
function counted(sessions: Served[]) {
  const counts = new Map<string | null, number>();
  for (const { salesman_worker_id: id } of sessions) counts.set(id, (counts.get(id) ?? 0) + 1);
  return ({ id }: WorkerRow) => counts.get(id) ?? 0;
}

export const matchesMember = (
  { name, designation_name, employee_code }: SalesmanAvailability,
  text: string,
) => !text.trim() || occursIn(text, name, designation_name, employee_code);
