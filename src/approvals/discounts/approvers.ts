import { supabase } from '@/app/backend/client';
import type { ApprovalLevel, ApproverSpec } from '../approvalRecords';

/** How many administrators are asked when a first level names nobody. */
const MOST_ADMINISTRATORS = 3;

/** The users whom a level names for this requester, each once. `failed`: a look-up got no answer, so some may be missing. */
export async function resolveLevelApprovers(
  level: ApprovalLevel | undefined,
  companyId: string,
  requesterId: string,
): Promise<{ userIds: string[]; failed: boolean }> {
  const userIds = new Set<string>();
  let failed = false;
  for (const spec of level?.approvers ?? []) {
    try {
      for (const id of await usersNamedBy(spec, companyId, requesterId)) userIds.add(id);
    } catch (error) {
      console.warn('Approver look-up failed:', error);
      failed = true;
    }
  }
  return { userIds: [...userIds], failed };
}

async function usersNamedBy(spec: ApproverSpec, companyId: string, requesterId: string): Promise<string[]> {
  switch (spec.type) {
    case 'user':
      return spec.user_id ? [spec.user_id] : [];
    case 'role':
      return spec.role_name ? roleHolders(companyId, spec.role_name) : [];
    case 'reporting_manager': {
      const managerId = await readId('wos_workers', 'reporting_manager_id', 'user_id', requesterId);
      return managerId ? present(await readId('wos_workers', 'user_id', 'id', managerId)) : [];
    }
    case 'department_head': {
      const departmentId = await readId('wos_workers', 'department_id', 'user_id', requesterId);
      return departmentId ? present(await readId('wos_departments', 'head_user_id', 'id', departmentId)) : [];
    }
    default:
      return [];
  }
}

const present = (id: string | null) => (id ? [id] : []);

async function roleHolders(companyId: string, roleName: string): Promise<string[]> {
  const { data, error } = await supabase
    .from('user_roles')
    .select('user_id')
    .eq('role_name', roleName)
    .eq('company_id', companyId)
    .retry(true);
  if (error) throw error;
  return data.map((row) => row.user_id);
}

async function readId(table: string, column: string, key: string, id: string): Promise<string | null> {
  const { data, error } = await supabase.from(table).select(column).eq(key, id).maybeSingle().retry(true);
  if (error) throw error;
  return (data as Record<string, string | null> | null)?.[column] ?? null;
}

/** Who decides when nobody else is named; never `exceptUserId`. */
export async function findAdministrators(companyId: string, exceptUserId?: string): Promise<string[]> {
  let query = supabase
    .from('user_roles')
    .select('user_id')
    .eq('company_id', companyId)
    .eq('role_name', 'admin');
  if (exceptUserId) query = query.neq('user_id', exceptUserId);
  const { data } = await query.limit(MOST_ADMINISTRATORS).retry(true);
  return (data ?? []).map((row) => row.user_id);
}
