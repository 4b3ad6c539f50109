import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';
import { withoutTraces } from '../amounts';
import { logCOABalanceChange } from '../chart/balanceAudit';
import type { Move } from '../chart/chartMoves';

/**
 * Moves what one operating company holds on a chart account and leaves one audit row. The backend applies it in one step. A
 * failure is logged and goes no further.
 */
export async function updateCOAOCBalance(
  coaId: string,
  operatingCompanyId: string,
  amount: number,
  action: Move,
  transactionId?: string,
  userId?: string,
): Promise<void> {
  const change = action === 'add' ? amount : -amount;
  const held = await getCOAOCBalance(coaId, operatingCompanyId);
  const move = () =>
    supabase.rpc('update_coa_oc_balance', {
      p_coa_id: coaId,
      p_operating_company_id: operatingCompanyId,
      p_amount: amount,
      p_action: action,
    });
  let { data, error } = await move();
  if (error && isOutcomeUnknown(error)) {
    // The balance tells whether it moved, unless somebody else has moved it too.
    const now = await readBalance(coaId, operatingCompanyId);
    const balance = now.error ? null : Number(now.data);
    if (balance === withoutTraces(held + change)) ({ data, error } = now);
    else if (balance === held) ({ data, error } = await move());
  }
  if (error) {
    console.error(`Error updating COA OC balance (COA: ${coaId}, OC: ${operatingCompanyId}):`, error);
    return;
  }
  console.log(
    `Updated COA OC balance: COA ${coaId}, OC ${operatingCompanyId}, ${action} ${amount} -> ${data}`,
  );
  const new_balance = Number(data ?? held);
  await logCOABalanceChange({
    coa_id: coaId,
    operating_company_id: operatingCompanyId,
    transaction_id: transactionId,
    // Worked out backwards: what was read before may be older than another cashier's move.
    old_balance: data === null ? held : withoutTraces(new_balance - change),
    new_balance,
    change_type: action,
    changed_by: userId,
  });
}

const readBalance = (coaId: string, operatingCompanyId: string) =>
  supabase.rpc('get_coa_oc_balance', {
    p_coa_id: coaId,
    p_operating_company_id: operatingCompanyId,
  });

export async function getCOAOCBalance(coaId: string, operatingCompanyId: string): Promise<number> {
  const { data, error } = await readBalance(coaId, operatingCompanyId);
  if (error) console.error('Error getting COA OC balance:', error);
  return Number(data ?? 0);
}

/** What an operating company holds on each chart account. */
export async function getCOABalancesByOC(companyId: string, operatingCompanyId: string) {
  const { data, error } = await supabase
    .from('coa_with_oc_balances')
    .select('id, account_code, account_name, account_type, account_subtype, oc_balance')
    .match({ company_id: companyId, operating_company_id: operatingCompanyId });
  if (error) console.error('Error fetching COA balances by OC:', error);
  return (data ?? []).map(({ id, oc_balance, ...account }) => ({
    coa_id: id,
    ...account,
    balance: oc_balance ?? 0,
  }));
}
