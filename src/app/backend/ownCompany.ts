import { getCurrentCompanyId } from './client';

function orFail(companyId: string | null, words: string): string {
  if (!companyId) throw new Error(words);
  return companyId;
}

/** The named company, else the signed-in one. */
export const requireCompany = (companyId = getCurrentCompanyId()) => orFail(companyId, 'No company selected');

/** The same for customers, goods and uploads, whose failure has other words. */
export const requireCompanyId = () => orFail(getCurrentCompanyId(), 'No company ID found');

/** Narrows a query to the signed-in company. */
export const ownCompany = () => ({ company_id: requireCompany() });

/** Finds one row, and only in the signed-in company. */
export const ownRow = (id: string) => ({ id, ...ownCompany() });
