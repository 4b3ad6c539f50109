import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { withoutTraces } from '@/ui/amounts/sums';
import { logCOABalanceChange } from '../chart/balanceAudit';
import type { Move } from '../chart/chartMoves';
import { moveEntityBalance } from './entityBalanceMove';

/**
 * Moves what one operating company holds on a chart account and leaves one audit row. The backend applies it in one step, once
 * under a change id. A failure is logged; the answer is false when it will pass, and the move is to be asked for again.
 */
export async function updateCOAOCBalance(
  coaId: string,
  operatingCompanyId: string,
  amount: number,
  action: Move,
  transactionId?: string,
  userId?: string,
  changeId = newId(),
): Promise<boolean> {
  try {
    const new_balance = await moveEntityBalance(changeId, {
      p_coa_id: coaId,
      p_operating_company_id: operatingCompanyId,
      p_amount: amount,
      p_action: action,
    });
    console.log(
      `Updated COA OC balance: COA ${coaId}, OC ${operatingCompanyId}, ${action} ${amount} -> ${new_balance}`,
    );
    return await logCOABalanceChange(changeId, {
      coa_id: coaId,
      operating_company_id: operatingCompanyId,
      transaction_id: transactionId,
      // Worked out backwards: a balance read before may be older than another cashier's move.
      old_balance: withoutTraces(new_balance - (action === 'add' ? amount : -amount)),
      new_balance,
      change_type: action,
      changed_by: userId,
    });
  } catch (error) {
    console.error(`Error updating COA OC balance (COA: ${coaId}, OC: ${operatingCompanyId}):`, error);
    return !isPassing(error);
  }
}

export async function getCOAOCBalance(coaId: string, operatingCompanyId: string): Promise<number> {
  const { data, error } = await supabase.rpc('get_coa_oc_balance', {
    p_coa_id: coaId,
    p_operating_company_id: operatingCompanyId,
  });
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
