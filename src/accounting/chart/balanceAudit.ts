import { newId } from '@/app/backend/ids';
import { insertOnce } from '@/app/backend/insertOnce';
import { withoutTraces } from '../amounts';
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

/** Leaves a row that tells of a moved balance. The balance stays moved when that fails. */
export async function logCOABalanceChange(change: BalanceChange): Promise<void> {
  const row = {
    ...change,
    id: newId(),
    change_amount: withoutTraces(change.new_balance - change.old_balance),
    balance_scope: change.operating_company_id ? 'operating_company' : 'company',
  };
  await insertOnce('coa_balance_audit', row, { resend: true }).catch((error) =>
    console.error('Failed to log COA balance audit:', error),
  );
}
