import type { ChartAccountRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { isDuplicate, isPassing, RowBusy } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { insertOnce } from '@/app/backend/insertOnce';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { localToday, utcToday } from '@/app/company/tenantClock';
import { toCents } from '@/ui/amounts/money';
import { withoutTraces } from '@/ui/amounts/sums';
import type { InventoryMovementRecord } from '../records';

/** What the journal needs to know beyond the movement. */
export interface JournalOrder {
  type: string;
  reason: string;
  unitCost?: number;
}

/** A count goes by its sign; other types post nothing. */
export const ADJUSTMENT_POSTING_EVENTS: ReadonlyMap<string, string> = new Map([
  ['damage', 'inventory_writeoff'],
  ['theft', 'inventory_writeoff'],
  ['expired', 'inventory_writeoff'],
  ['found', 'inventory_gain'],
  ['sale', 'cogs_recorded'],
  ['return', 'cogs_reversal'],
]);

const eventOf = (type: string, quantity: number) =>
  ADJUSTMENT_POSTING_EVENTS.get(type !== 'count' ? type : quantity < 0 ? 'damage' : 'found');

interface Journal {
  id: string;
  company_id: string;
  amount: number;
  coa_id: string;
  contra_coa_id: string;
}

const NUMBER_TRIES = 100;

/**
 * Writes an adjustment's journal and moves its two balances, each once however often it is asked. Never throws: failures are
 * logged, and the answer is false when one of them will pass and it is to be asked again.
 */
export async function postAdjustmentJournal(
  movement: InventoryMovementRecord,
  { type, reason, unitCost }: JournalOrder,
): Promise<boolean> {
  const { company_id } = movement;
  const event = eventOf(type, movement.quantity);
  const amount = toCents(Math.abs(movement.quantity) * (unitCost ?? movement.unit_cost));
  if (!event || amount <= 0) return true;

  let isDone = true;
  const report = (error: unknown) => {
    console.error(
      `[Inventory] GL posting FAILED for adjustment movement ${movement.id} (${type}, ${event}, amount ${amount}):`,
      error,
    );
    if (isPassing(error)) isDone = false;
  };
  try {
    const accounts = await resolveAdjustmentGLMapping(company_id, event);
    if (!accounts) return true;
    const row = {
      id: derivedId(movement.id, 'journal'),
      company_id,
      transaction_date: localToday(),
      transaction_type: 'journal',
      amount,
      description: `Inventory adjustment (${type}): ${reason}`,
      coa_id: accounts.debitAccountId,
      contra_coa_id: accounts.creditAccountId,
      status: 'completed',
      reference_number: movement.id,
      idempotency_key: `stock-adj:${company_id}:mv:${movement.id}`,
    };
    const journal = await insertNumbered(row);
    for (const side of ['debit', 'credit'] as const) await applyJournalToCOA(journal, side).catch(report);
  } catch (error) {
    report(error);
  }
  return isDone;
}

/** The rule with the lowest priority decides, active or not; one that leaves a side open posts nothing. */
async function resolveAdjustmentGLMapping(companyId: string, event: string) {
  const { data: rule } = await supabase
    .from('account_mappings')
    .select('debit_account_id, credit_account_id')
    .match({ company_id: companyId, event_type: event })
    .order('priority')
    .order('id')
    .limit(1)
    .maybeSingle()
    .throwOnError();
  if (!rule?.debit_account_id || !rule.credit_account_id) return null;
  return { debitAccountId: rule.debit_account_id, creditAccountId: rule.credit_account_id };
}

/** The number counts the transactions of the UTC day. One that a colleague has just taken gives way to the next. */
async function insertNumbered(journal: Journal): Promise<Journal> {
  const day = utcToday();
  const { count } = await supabase
    .from('transactions')
    .select('id', { count: 'exact', head: true })
    .eq('company_id', journal.company_id)
    .gte('created_at', `${day}T00:00:00Z`)
    .throwOnError();
  for (let tries = 1; tries <= NUMBER_TRIES; tries++) {
    const sequence = String((count ?? 0) + tries).padStart(4, '0');
    const row = { ...journal, transaction_number: `ADJ-JE-${day.replaceAll('-', '')}-${sequence}` };
    try {
      return await insertOnce<Journal>('transactions', row);
    } catch (error) {
      if (!isDuplicate(error)) throw error;
    }
  }
  throw new RowBusy();
}

/** An account grows on its normal side and shrinks on the other. */
const applyJournalToCOA = (
  { id, company_id, amount, coa_id, contra_coa_id }: Journal,
  side: 'debit' | 'credit',
) =>
  changeOnce<ChartAccountRecord>(derivedId(id, side), {
    table: 'chart_of_accounts',
    match: { id: side === 'debit' ? coa_id : contra_coa_id, company_id },
    guard: ['current_balance'],
    change: ({ current_balance, normal_balance }) => ({
      current_balance: withoutTraces(
        (Number(current_balance) || 0) + (normal_balance === side ? amount : -amount),
      ),
      updated_at: new Date().toISOString(),
    }),
  });
