import { changeTime } from '@/app/backend/changeTime';
import { conditionalUpdate } from '@/app/backend/conditionalUpdate';
import { isNoRow } from '@/app/backend/failures';
import { withoutTraces } from '../amounts';
import { updateCOAOCBalance } from '../entities/operatingCompanyBalances';
import type { ChartAccountRecord } from '../records';
import { logCOABalanceChange } from './balanceAudit';
import { type ContraAction, chartMoves, type Move } from './chartMoves';

/** Moves a chart account's company-wide balance and leaves one audit row. A failure is logged and goes no further. */
export async function updateCOABalance(
  coaId: string,
  amount: number,
  action: Move | 'set' = 'add',
  transactionId?: string,
  userId?: string,
): Promise<void> {
  const moved = (balance: number) => {
    if (action === 'set') return amount;
    return action === 'subtract' ? balance - amount : balance + amount;
  };
  try {
    const { before, after } = await conditionalUpdate<ChartAccountRecord>({
      table: 'chart_of_accounts',
      match: { id: coaId },
      guard: ['current_balance'],
      change: ({ current_balance }) => ({
        current_balance: withoutTraces(moved(current_balance ?? 0)),
        updated_at: changeTime(),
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
    const step = isNoRow(error) ? 'Error fetching COA for balance update:' : 'Error updating COA balance:';
    console.error(step, error);
  }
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
  if (!coaId) return;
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
