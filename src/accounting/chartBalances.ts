/*
 * Keeps the balances of chart accounts in step with transactions, on two levels: the whole company
 * and, where one is named, an operating company. A transaction is turned into a direction for its
 * main and its contra account, and each account is moved company-wide first and then for the
 * operating company. Each move that succeeds is followed by an audit row with the balance before
 * and after. Backend errors are logged rather than thrown, so a caller doesn't learn from the
 * promise whether a balance moved.
 */
import { supabase } from '@/app/backend';
import { conditionalUpdate } from '@/app/conditionalUpdate';
import { isNoRow } from '@/app/failures';
import { newId } from '@/app/ids';
import { insertOnce } from '@/app/insertOnce';
import { type ContraAction, chartMoves, type Move } from './chartMoves';
import type { ChartAccountRecord } from './records';

interface BalanceChange {
  coa_id: string;
  /**
   * Absent for a company-wide move; its presence alone decides the balance_scope of the audit row.
   */
  operating_company_id?: string;
  transaction_id?: string;
  old_balance: number;
  new_balance: number;
  change_type: Move | 'set';
  changed_by?: string;
}

/** Moves a chart account's company-wide balance and leaves one audit row. A failure is logged and goes no further. */
export async function updateCOABalance(
  coaId: string,
  amount: number,
  action: Move | 'set' = 'add',
  transactionId?: string,
  userId?: string,
): Promise<void> {
  // The amount may be negative, as in a cancel: subtracting -200 from 500 gives 700. With 'set'
  // the former balance doesn't matter.
  const moved = (balance: number) => {
    if (action === 'set') return amount;
    return action === 'subtract' ? balance - amount : balance + amount;
  };
  try {
    const { before, after } = await conditionalUpdate<ChartAccountRecord>({
      table: 'chart_of_accounts',
      match: { id: coaId },
      guard: ['current_balance'],
      // The new balance is computed from the row handed in here, not from one read earlier by the
      // caller. An account without a balance yet counts as 0.
      change: ({ current_balance }) => ({
        current_balance: moved(current_balance ?? 0),
        updated_at: new Date().toISOString(),
      }),
    });
    const change = { old_balance: before.current_balance ?? 0, new_balance: after.current_balance ?? 0 };
    console.log(
      `updateCOABalance: ${after.account_name} (${coaId}): ${change.old_balance} -> ${change.new_balance} (${action} ${amount})`,
    );
    await logCOABalanceChange({
      ...change,
      coa_id: coaId,
      transaction_id: transactionId,
      change_type: action,
      changed_by: userId,
    });
  } catch (error) {
    // Both cases end here without a throw; only the logged text tells a missing account from a
    // failed write.
    const step = isNoRow(error) ? 'Error fetching COA for balance update:' : 'Error updating COA balance:';
    console.error(step, error);
  }
}

/** The same for what one operating company holds on the account; the backend applies it in one step. */
export async function updateCOAOCBalance(
  coaId: string,
  operatingCompanyId: string,
  amount: number,
  action: Move,
  transactionId?: string,
  userId?: string,
): Promise<void> {
  const { data, error } = await supabase.rpc('update_coa_oc_balance', {
    p_coa_id: coaId,
    p_operating_company_id: operatingCompanyId,
    p_amount: amount,
    p_action: action === 'add' ? 'add' : 'subtract',
  });
  if (error) {
    console.error(`Error updating COA OC balance (COA: ${coaId}, OC: ${operatingCompanyId}):`, error);
    // Without a confirmed move there is no audit row.
    return;
  }
  console.log(
    `Updated COA OC balance: COA ${coaId}, OC ${operatingCompanyId}, ${action} ${amount} -> ${data}`,
  );
  // Worked out backwards: a balance read beforehand could be older than another cashier's move.
  const balance = data === null ? await getCOAOCBalance(coaId, operatingCompanyId) : Number(data);
  // If 200 was subtracted and the backend answers 700, the change is -200 and the old balance 900.
  // When it answers null, the balance is read separately and the audit row shows a change of 0.
  const change = data === null ? 0 : action === 'add' ? amount : -amount;
  await logCOABalanceChange({
    coa_id: coaId,
    operating_company_id: operatingCompanyId,
    transaction_id: transactionId,
    old_balance: balance - change,
    new_balance: balance,
    change_type: action,
    changed_by: userId,
  });
}

async function logCOABalanceChange(change: BalanceChange) {
  const row = {
    ...change,
    id: newId(),
    change_amount: change.new_balance - change.old_balance,
    balance_scope: change.operating_company_id ? 'operating_company' : 'company',
  };
  // A failed audit insert is only logged, so the balance that was moved before it stays moved.
  await insertOnce('coa_balance_audit', row, { resend: true }).catch((error) =>
    console.error('Failed to log COA balance audit:', error),
  );
}

export async function getCOAOCBalance(coaId: string, operatingCompanyId: string): Promise<number> {
  const { data, error } = await supabase.rpc('get_coa_oc_balance', {
    p_coa_id: coaId,
    p_operating_company_id: operatingCompanyId,
  });
  if (error) console.error('Error getting COA OC balance:', error);
  // A failed read also ends as 0, so 0 doesn't prove that the account is empty.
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

/**
 * Carries what happened to a transaction into the balances of its main and contra accounts, one after the other. A cancel
 * makes the same moves with the amount negated; an update takes the old amount back first.
 */
export async function processTransactionCOA(
  coaId: string | null | undefined,
  contraCoaId: string | null | undefined,
  amount: number,
  transactionType: string,
  action: 'create' | 'update' | 'cancel',
  oldAmount?: number,
  contraAction: ContraAction = 'credit_increase',
  operatingCompanyId?: string | null,
): Promise<void> {
  // Without a main account nothing moves, even if a contra account is given.
  if (!coaId) return;
  // From 500 to 800 on an account that is added to, this adds -500 and then 800, a net 300. The
  // same accounts, type and contra action serve both steps, so only the amount may differ from the
  // earlier booking. Pass oldAmount with an update: without it the full new amount is moved, as
  // for a create.
  if (action === 'update' && oldAmount !== undefined) {
    const again = [undefined, contraAction, operatingCompanyId] as const;
    await processTransactionCOA(coaId, contraCoaId, oldAmount, transactionType, 'cancel', ...again);
    await processTransactionCOA(coaId, contraCoaId, amount, transactionType, 'create', ...again);
    return;
  }

  const signed = action === 'cancel' ? -amount : amount;
  console.log(
    `processTransactionCOA: type=${transactionType}, action=${action}, coaId=${coaId}, contraCoaId=${contraCoaId}, amount=${amount}, adjustedAmount=${signed}, contraAction=${contraAction}, ocId=${operatingCompanyId ?? 'none'}`,
  );
  const moves = chartMoves(transactionType, contraAction);
  // A cancel keeps the direction and relies on the negated amount; swapping the direction too
  // would book the transaction a second time.
  const move = async (account: string, direction: Move) => {
    await updateCOABalance(account, signed, direction);
    if (operatingCompanyId) await updateCOAOCBalance(account, operatingCompanyId, signed, direction);
  };

  const isReceipt = transactionType === 'receipt';
  if (isReceipt) console.log(`Receipt: Adding ${signed} to main COA ${coaId}`);
  await move(coaId, moves.main);
  if (!contraCoaId) return;
  if (isReceipt) {
    console.log(
      moves.contra === 'subtract'
        ? `Receipt: Subtracting ${signed} from contra COA ${contraCoaId} (credit_decrease - AR reduced)`
        : `Receipt: Adding ${signed} to contra COA ${contraCoaId} (credit_increase)`,
    );
  }
  await move(contraCoaId, moves.contra);
}
