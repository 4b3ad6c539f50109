import { getCurrentCompanyId, getCurrentUserId } from './client';

function orFail(id: string | null, words: string): string {
  if (!id) throw new Error(words);
  return id;
}

/** The named company, else the signed-in one. */
export const requireCompany = (companyId = getCurrentCompanyId()) => orFail(companyId, 'No company selected');

/** The same for customers, goods and uploads, whose failure has other words. */
export const requireCompanyId = () => orFail(getCurrentCompanyId(), 'No company ID found');

/** The signed-in employee too, for rows that tell whose they are. */
export function getUserAndCompany() {
  const userId = orFail(getCurrentUserId(), 'Not authenticated');
  return { userId, companyId: orFail(getCurrentCompanyId(), 'No company association found') };
}

/** Narrows a query to the signed-in company. */
export const ownCompany = () => ({ company_id: requireCompany() });

/** Finds one row, and only in the signed-in company. */
export const ownRow = (id: string) => ({ id, ...ownCompany() });
