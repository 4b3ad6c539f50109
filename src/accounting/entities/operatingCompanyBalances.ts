/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';

/**
 * The balance is worked out inside the database function; the two ids only say which account and
 * which operating company.
 */
export async function getCOAOCBalance(coaId: string, operatingCompanyId: string): Promise<number> {
  const { data, error } = await supabase.rpc('get_coa_oc_balance', {
    p_coa_id: coaId,
    p_operating_company_id: operatingCompanyId,
  });
  if (error) console.error('Error getting COA OC balance:', error);
  // After a failed call data is null, so the caller gets 0 and the log entry is the only sign.
  // Number() also accepts a numeric that arrives as text.
  return Number(data ?? 0);
}

/** What an operating company holds on each chart account. */
export async function getCOABalancesByOC(companyId: string, operatingCompanyId: string) {
  const { data, error } = await supabase
    .from('coa_with_oc_balances')
    .select('id, account_code, account_name, account_type, account_subtype, oc_balance')
    .match({ company_id: companyId, operating_company_id: operatingCompanyId });
  if (error) console.error('Error fetching COA balances by OC:', error);
  // Renames id to coa_id, passes the four account columns through and turns a null balance into 0.
  // After an error the list is empty.
  return (data ?? []).map(({ id, oc_balance, ...account }) => ({
    coa_id: id,
    ...account,
    balance: oc_balance ?? 0,
  }));
}
