import { readActiveIds, roleHolders } from '@/app/access/people';
import { isPassing } from '@/app/backend/failures';
import { findDepartmentHeadUserId, findManagerUserId } from '@/workforce/workers/superiors';
import type { ApprovalLevel, ApproverSpec } from '../approvalRecords';

/** How many administrators are asked when a level has too few approvers. */
const MOST_ADMINISTRATORS = 3;

interface ApproverQuery {
  companyId: string;
  requesterId: string;
  selfApproval: boolean;
  /** The level comes after another one. */
  isLater?: boolean;
}

/**
 * The users who are asked to approve a level: those that the rule names and, if there are too few for the required approvals,
 * administrators. Empty when even these are too few, and for a later level that names nobody.
 */
export async function findApprovers(
  level: ApprovalLevel | undefined,
  { companyId, requesterId, selfApproval, isLater }: ApproverQuery,
): Promise<string[]> {
  const needed = level?.required_approvals || 1;
  const [named, administrators, active] = await Promise.all([
    resolveLevelApprovers(level, companyId, requesterId),
    roleHolders(companyId, ['admin']),
    readActiveIds(companyId),
  ]);
  if (isLater && !named.length) return [];
  const all = [...new Set([...named, ...administrators])];
  const able = all.filter((id) => active.has(id) && (selfApproval || id !== requesterId));
  const approvers = able.filter((id) => named.includes(id));
  if (approvers.length < needed) {
    const others = able.filter((id) => !named.includes(id));
    approvers.push(...others.slice(0, Math.max(MOST_ADMINISTRATORS, needed - approvers.length)));
  }
  return approvers.length < needed ? [] : approvers;
}

/**
 * The users that a rule's level names, such as the requester's manager. A refused look-up names nobody. A lost network throws,
 * since otherwise somebody else would be asked.
 */
async function resolveLevelApprovers(
  level: ApprovalLevel | undefined,
  companyId: string,
  requesterId: string,
): Promise<string[]> {
  const named = (level?.approvers ?? []).map((spec) =>
    usersNamedBy(spec, companyId, requesterId).catch((error) => {
      if (isPassing(error)) throw error;
      console.warn('Approver look-up failed:', error);
      return [];
    }),
  );
  return (await Promise.all(named)).flat().filter((id) => id !== null);
}

async function usersNamedBy(
  spec: ApproverSpec,
  companyId: string,
  requesterId: string,
): Promise<(string | null)[]> {
  switch (spec.type) {
    case 'user':
      return [spec.user_id ?? null];
    case 'role':
      return spec.role_name ? roleHolders(companyId, [spec.role_name]) : [];
    case 'reporting_manager':
      return [await findManagerUserId(companyId, requesterId)];
    case 'department_head':
      return [await findDepartmentHeadUserId(companyId, requesterId)];
    default:
      return [];
  }
}
