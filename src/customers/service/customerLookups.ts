import { readActiveUsers } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { workingStaff } from '@/workforce/workers/workers';
import type { CustomerSourceRecord, CustomerTagRecord } from '../records';

async function readOffered<Row>(table: string, columns: string, companyId: string) {
  const { data } = await supabase
    .from(table)
    .select(columns)
    .match({ company_id: companyId, is_active: true })
    .order('sort_order')
    .throwOnError();
  return data as Row[];
}

export const loadSources = (companyId: string) =>
  readOffered<CustomerSourceRecord>('customer_sources', 'key, label', companyId);

export const loadTags = (companyId: string) =>
  readOffered<CustomerTagRecord>('customer_tags', 'name, category, color, icon', companyId);

type Named = { name: string | null } | null;

interface TeamMemberOption {
  id: string;
  name: string;
  avatar_url: string | null;
  role: string | null;
}

/** The active users, to one of whom a customer can be assigned. */
export async function loadTeamMembers(companyId: string): Promise<TeamMemberOption[]> {
  const users = await readActiveUsers<{
    id: string;
    name: string | null;
    avatar_url: string | null;
    role: Named;
  }>(companyId, 'id, name, avatar_url, role:role_id(name)');
  return users.map((user) => ({ ...user, name: user.name || 'Unknown', role: user.role?.name ?? null }));
}

interface SalesRepWorkerEntry {
  worker_id: string;
  user_id: string | null;
  has_app_access: boolean;
  display_name: string;
  employee_code: string | null;
  designation_name: string | null;
  department_name: string | null;
}

interface WorkerRow {
  id: string;
  employee_code: string | null;
  user_id: string | null;
  user: Named;
  department: Named;
  designation: Named;
}

/** No screen uses it yet. Every working employee, with or without an account, by employee code. */
export async function fetchSalesRepWorkers(companyId: string): Promise<SalesRepWorkerEntry[]> {
  const workers = await readAll<WorkerRow>(() =>
    workingStaff(
      companyId,
      'id, employee_code, user_id, user:user_id(name), ' +
        'department:wos_departments!wos_workers_department_id_fkey(name), designation:wos_designations(name)',
    ).order('employee_code'),
  ).catch((error) => {
    console.error('Error fetching sales rep workers:', error);
    throw error;
  });
  return workers.map(({ id, employee_code, user_id, user, department, designation }) => ({
    worker_id: id,
    user_id,
    has_app_access: !!user_id,
    display_name: user?.name || employee_code || 'Unknown',
    employee_code,
    designation_name: designation?.name ?? null,
    department_name: department?.name ?? null,
  }));
}
