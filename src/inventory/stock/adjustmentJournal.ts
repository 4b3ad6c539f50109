import { insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { tenantToday } from '@/app/company/tenantClock';
import { roundToCoin } from '@/ui/amounts/money';
import type { InventoryMovementRecord } from '../records';
import type { StockAdjustmentInput } from './adjustment';
import { type Account, eventOf, type readAdjustmentPosting } from './postingRule';

type Movement = Pick<InventoryMovementRecord, 'id' | 'company_id' | 'quantity' | 'unit_cost'>;

const amountOf = ({ quantity, unit_cost }: Movement, input: StockAdjustmentInput) =>
  roundToCoin(Math.abs(quantity) * (input.unit_cost ?? unit_cost));

/** Logs that the stock was changed but its journal was not posted, so that an accountant can add it. */
export const logUnposted = (movement: Movement, input: StockAdjustmentInput, error: unknown) =>
  console.error(
    `[Inventory] GL posting FAILED for adjustment movement ${movement.id} (${input.adjustment_type}, ${eventOf(input)}, amount ${amountOf(movement, input)}):`,
    error,
  );

type Posting = Awaited<ReturnType<typeof readAdjustmentPosting>>;

/**
 * The writes that post an adjustment: its transaction, and the balances of its two accounts. They are done together or not at all, and the
 * stock changes either way. Unlike receipts and payments, an adjustment gets no shadow journal and no audit rows.
 */
export function postAdjustment(posting: Posting, movement: Movement, input: StockAdjustmentInput): Write[] {
  const { id, company_id } = movement;
  const amount = amountOf(movement, input);
  if (!posting || amount <= 0) return [];
  const { debit, credit, number: transaction_number } = posting;
  /** Adds the amount when the account's normal balance is on this side, and subtracts it otherwise. */
  const move = ([side, { id, normal_balance }]: [side: string, account: Account]) =>
    update(
      'chart_of_accounts',
      { id },
      {
        add: { current_balance: normal_balance === side ? amount : -amount },
        set: { updated_at: nowIso() },
      },
    );
  // In the order of their ids, as every commit moves balances, or two would wait for each other.
  const sides = Object.entries({ debit, credit }).sort(([, one], [, other]) =>
    one.id.localeCompare(other.id),
  );
  return [
    mayFail([
      insert('transactions', {
        company_id,
        transaction_number,
        transaction_date: tenantToday(),
        transaction_type: 'journal',
        amount,
        description: `Inventory adjustment (${input.adjustment_type}): ${input.reason}`,
        coa_id: debit.id,
        contra_coa_id: credit.id,
        status: 'completed',
        reference_number: id,
        idempotency_key: `stock-adj:${company_id}:mv:${id}`,
      }),
      ...sides.map(move),
    ]),
  ];
}
