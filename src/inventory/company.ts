import { getCurrentCompanyId } from '@/app/backend/client';

/** The company whose goods these are. */
export function requireCompany(): string {
  const companyId = getCurrentCompanyId();
  if (!companyId) throw new Error('No company ID found');
  return companyId;
}
