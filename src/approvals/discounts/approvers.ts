import { keepActive, roleHolders } from '@/app/access/people';
import { findDepartmentHeadUserId, findManagerUserId } from '@/workforce/workers/superiors';
import type { ApprovalLevel, ApproverSpec } from '../approvalRecords';

/** How many administrators are asked when a level has too few approvers. */
const MOST_ADMINISTRATORS = 3;

/** The users whom a level names for this requester, each once. `failed`: a look-up got no answer, so some may be missing. */
async function resolveLevelApprovers(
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
      return spec.role_name ? holdersOf(companyId, spec.role_name) : [];
    case 'reporting_manager':
      return present(await findManagerUserId(companyId, requesterId));
    case 'department_head':
      return present(await findDepartmentHeadUserId(companyId, requesterId));
    default:
      return [];
  }
}

const present = (id: string | null) => (id ? [id] : []);

const holdersOf = (companyId: string, role: string) => roleHolders(companyId, [role], { retry: true });

/**
 * Who is asked on a level: those it names and who can decide, and the administrators where these are too few for its approvals.
 * Nobody when even they are not enough. Throws when a look-up got no answer, which must not look like "nobody".
 */
export async function findApprovers(
  level: ApprovalLevel | undefined,
  { companyId, requesterId, selfApproval }: { companyId: string; requesterId: string; selfApproval: boolean },
): Promise<string[]> {
  const able = (userIds: string[]) => keepActive(userIds.filter((id) => selfApproval || id !== requesterId));
  const needed = level?.required_approvals || 1;
  const { userIds, failed } = await resolveLevelApprovers(level, companyId, requesterId);
  if (failed) throw new Error('The approvers could not be looked up');
  const named = await able(userIds);
  if (named.length >= needed) return named;

  const administrators = (await able(await holdersOf(companyId, 'admin'))).filter(
    (id) => !named.includes(id),
  );
  const all = [...named, ...administrators.slice(0, Math.max(MOST_ADMINISTRATORS, needed - named.length))];
  return all.length >= needed ? all : [];
}
