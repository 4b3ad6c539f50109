import { getCurrentCompanyId, getCurrentUserId } from '@/app/backend/client';

/** The signed-in employee and their company. Throws a text fit for the user when there is none. */
export function getUserAndCompany(): { userId: string; companyId: string } {
  const userId = getCurrentUserId();
  if (!userId) throw new Error('Not authenticated');
  const companyId = getCurrentCompanyId();
  if (!companyId) throw new Error('No company association found');
  return { userId, companyId };
}
