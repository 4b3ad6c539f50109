import { getCurrentCompanyId } from '@/app/backend/client';

/** Finds one row, and only in the signed-in company. */
export function ownRow(id: string) {
  const company_id = getCurrentCompanyId();
  if (!company_id) throw new Error('No company selected');
  return { id, company_id };
}
