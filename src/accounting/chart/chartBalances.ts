import { answerOf, call, insert, mayFail, update, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { type ContraAction, chartMoves, type Move } from './chartMoves';

interface BalanceMove {
  coaId: string;
  amount: number;
  action: Move;
  /** Given when the balance of this operating company moves, and not that of the whole company. */
  operatingCompanyId?: string | null;
}

const signed = ({ amount, action }: BalanceMove) => (action === 'subtract' ? -amount : amount);

/** Moves a chart account's company-wide balance, and writes the audit row of the move. */
function updateCOABalance(move: BalanceMove): Write[] {
  const balance = update(
    'chart_of_accounts',
    { id: move.coaId },
    { add: { current_balance: signed(move) }, set: { updated_at: nowIso() } },
  );
  return [
    // A missing balance is 0, and the audit row says so.
    updateAll('chart_of_accounts', { id: move.coaId, current_balance: null }, { current_balance: 0 }),
    balance,
    auditRow(
      move,
      answerOf(balance, 'before', 'current_balance'),
      answerOf(balance, 'after', 'current_balance'),
    ),
  ];
}

/** The same for what one operating company holds on the account, which only the backend's procedure may move. */
function updateCOAOCBalance(move: BalanceMove): Write[] {
  const moving = (amount: number) =>
    call('update_coa_oc_balance', {
      p_coa_id: move.coaId,
      p_operating_company_id: move.operatingCompanyId,
      p_amount: amount,
      p_action: move.action,
    });
  // The procedure answers only the balance after the move. A move by 0 first reads the balance before it, for the audit row.
  const before = moving(0);
  const after = moving(move.amount);
  return [mayFail([before]), after, auditRow(move, answerOf(before), answerOf(after))];
}

/** Records the move in the audit table. When the backend refuses that, the balance is moved all the same. */
const auditRow = (move: BalanceMove, old_balance: number, new_balance: number): Write =>
  mayFail([
    insert('coa_balance_audit', {
      coa_id: move.coaId,
      operating_company_id: move.operatingCompanyId,
      old_balance,
      new_balance,
      change_amount: signed(move),
      change_type: move.action,
      balance_scope: move.operatingCompanyId ? 'operating_company' : 'company',
    }),
  ]);

/** What decides how a transaction moves the balances of its two accounts. */
interface Posted {
  coa_id?: string | null;
  contra_coa_id?: string | null;
  amount: number;
  transaction_type: string;
  /** Given only where the company runs several legal entities. */
  operating_company_id?: string | null;
  contraAction: ContraAction;
  /** A cancellation moves the balances back. */
  action?: 'create' | 'cancel';
}

/**
 * Moves the balances of the main and contra accounts of all that one commit posts or takes back. An account that was deleted is skipped, so
 * that the transaction can still be recorded.
 *
 * Every commit moves balances in the order of their accounts' ids. Each move locks its row until the commit ends, so two that began at
 * different ends would wait for each other.
 */
export const processTransactionCOA = (...posted: Posted[]): Write[] =>
  posted
    .flatMap(movesOf)
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([, move]) => move);

/** The moves of one transaction, each with the account that it moves. */
function movesOf({ coa_id, contra_coa_id, operating_company_id, action, ...posted }: Posted) {
  if (!coa_id || !posted.amount) return [];
  const amount = action === 'cancel' ? -posted.amount : posted.amount;
  const { main, contra } = chartMoves(posted.transaction_type, posted.contraAction);
  const moved = (coaId: string, direction: Move) => {
    const move = { coaId, amount, action: direction };
    const balances = [updateCOABalance(move)];
    if (operating_company_id)
      balances.push(updateCOAOCBalance({ ...move, operatingCompanyId: operating_company_id }));
    return balances.map((writes): [coaId: string, Write] => [coaId, mayFail(writes)]);
  };
  return [...moved(coa_id, main), ...(contra_coa_id ? moved(contra_coa_id, contra) : [])];
}
