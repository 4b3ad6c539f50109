import { isPassing } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { insertOnce } from '@/app/backend/writing/insertOnce';
import { withoutTraces } from '@/ui/amounts/sums';
import type { Move } from './chartMoves';

interface BalanceChange {
  coa_id: string;
  /** Given when only this operating company's share of the account moved. */
  operating_company_id?: string;
  transaction_id?: string;
  old_balance: number;
  new_balance: number;
  change_type: Move | 'set';
  changed_by?: string;
}

/** Leaves the one row that tells of a move. The balance stays moved when that fails; false while the row is owed. */
export async function logCOABalanceChange(changeId: string, change: BalanceChange): Promise<boolean> {
  const row = {
    ...change,
    id: derivedId(changeId, 'audit'),
    change_amount: withoutTraces(change.new_balance - change.old_balance),
    balance_scope: change.operating_company_id ? 'operating_company' : 'company',
  };
  try {
    await insertOnce('coa_balance_audit', row, { resend: true });
    return true;
  } catch (error) {
    console.error('Failed to log COA balance audit:', error);
    return !isPassing(error);
  }
}
