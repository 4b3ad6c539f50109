import { supabase } from '@/app/backend/client';
import { oneOf } from '@/app/backend/joinedRow';

type Superior = { user_id: string | null } | null;

/** Reads a superior from the employee's worker profile; from the active one, where an employee who was hired again has two. */
async function superiorOf(companyId: string, userId: string, join: string): Promise<string | null> {
  const { data } = await supabase
    .from('wos_workers')
    .select(`superior:${join}`)
    .match({ company_id: companyId, user_id: userId })
    .order('is_active', { ascending: false })
    .limit(1)
    .maybeSingle<{ superior: Superior | Superior[] }>()
    .throwOnError();
  return oneOf(data?.superior)?.user_id ?? null;
}

/** The login of the manager that an employee reports to, or null. */
export const findManagerUserId = (companyId: string, userId: string) =>
  superiorOf(companyId, userId, 'reporting_manager_id(user_id)');

/** The login of the head of an employee's department, or null. */
export const findDepartmentHeadUserId = (companyId: string, userId: string) =>
  superiorOf(companyId, userId, 'department_id(user_id:head_user_id)');
