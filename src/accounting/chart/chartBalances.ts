import { isNoRow, isPassing } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { nowIso } from '@/app/backend/writing/changeTime';
import { withoutTraces } from '@/ui/amounts/sums';
import { updateCOAOCBalance } from '../entities/operatingCompanyBalances';
import type { ChartAccountRecord } from '../records';
import { logCOABalanceChange } from './balanceAudit';
import { type ContraAction, chartMoves, type Move } from './chartMoves';

/**
 * Moves a chart account's company-wide balance and leaves one audit row, once under a change id. A failure is logged; the answer
 * is false when it will pass, and the move is to be asked for again.
 */
export async function updateCOABalance(
  coaId: string,
  amount: number,
  action: Move | 'set' = 'add',
  transactionId?: string,
  userId?: string,
  changeId = newId(),
): Promise<boolean> {
  const moved = (balance: number) => {
    if (action === 'set') return amount;
    return action === 'subtract' ? balance - amount : balance + amount;
  };
  try {
    const { before, after } = await changeOnce<ChartAccountRecord>(changeId, {
      table: 'chart_of_accounts',
      match: { id: coaId },
      guard: ['current_balance'],
      change: ({ current_balance }) => ({
        current_balance: withoutTraces(moved(current_balance ?? 0)),
        updated_at: nowIso(),
      }),
    });
    const change = { old_balance: before.current_balance ?? 0, new_balance: after.current_balance ?? 0 };
    console.log(
      `updateCOABalance: ${after.account_name} (${coaId}): ${change.old_balance} -> ${change.new_balance} (${action} ${amount})`,
    );
    return await logCOABalanceChange(changeId, {
      ...change,
      coa_id: coaId,
      transaction_id: transactionId,
      change_type: action,
      changed_by: userId,
    });
  } catch (error) {
    const step = isNoRow(error) ? 'Error fetching COA for balance update:' : 'Error updating COA balance:';
    console.error(step, error);
    return !isPassing(error);
  }
}

/**
 * Carries what happened to a transaction into the balances of its main and contra accounts, one after the other. A cancel
 * makes the same moves with the amount negated; an update takes the old amount back first. Stops and answers false at a move
 * that has to wait for the network: asked again under the same change id, it makes the rest.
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
  changeId = newId(),
): Promise<boolean> {
  if (!coaId) return true;
  if (action === 'update' && oldAmount !== undefined) {
    const again = [undefined, contraAction, operatingCompanyId, changeId] as const;
    return (
      (await processTransactionCOA(coaId, contraCoaId, oldAmount, transactionType, 'cancel', ...again)) &&
      processTransactionCOA(coaId, contraCoaId, amount, transactionType, 'create', ...again)
    );
  }

  const signed = action === 'cancel' ? -amount : amount;
  console.log(
    `processTransactionCOA: type=${transactionType}, action=${action}, coaId=${coaId}, contraCoaId=${contraCoaId}, amount=${amount}, adjustedAmount=${signed}, contraAction=${contraAction}, ocId=${operatingCompanyId ?? 'none'}`,
  );
  const moves = chartMoves(transactionType, contraAction);
  const move = async (account: string, side: 'main' | 'contra') => {
    const as = (scope: string) =>
      [moves[side], undefined, undefined, derivedId(changeId, `${action} ${side} ${scope}`)] as const;
    if (!(await updateCOABalance(account, signed, ...as('company')))) return false;
    return !operatingCompanyId || updateCOAOCBalance(account, operatingCompanyId, signed, ...as('entity'));
  };

  const isReceipt = transactionType === 'receipt';
  if (isReceipt) console.log(`Receipt: Adding ${signed} to main COA ${coaId}`);
  if (!(await move(coaId, 'main'))) return false;
  if (!contraCoaId) return true;
  if (isReceipt) {
    console.log(
      moves.contra === 'subtract'
        ? `Receipt: Subtracting ${signed} from contra COA ${contraCoaId} (credit_decrease - AR reduced)`
        : `Receipt: Adding ${signed} to contra COA ${contraCoaId} (credit_increase)`,
    );
  }
  return move(contraCoaId, 'contra');
}
