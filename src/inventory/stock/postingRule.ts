import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { utcToday } from '@/app/company/tenantClock';
import type { StockAdjustmentInput } from './adjustment';

/** The posting event of each type of adjustment. A "count" is a write-off or a gain by its sign; other types post nothing. */
const ADJUSTMENT_POSTING_EVENTS: ReadonlyMap<string, string> = new Map([
  ['damage', 'inventory_writeoff'],
  ['theft', 'inventory_writeoff'],
  ['expired', 'inventory_writeoff'],
  ['found', 'inventory_gain'],
  ['sale', 'cogs_recorded'],
  ['return', 'cogs_reversal'],
]);

export const eventOf = ({ adjustment_type: type, adjustment_quantity: quantity }: StockAdjustmentInput) =>
  ADJUSTMENT_POSTING_EVENTS.get(type !== 'count' ? type : quantity < 0 ? 'damage' : 'found');

/** Reads what the journal of an adjustment needs: its two accounts and its number. Null when the company has no rule for it. */
export async function readAdjustmentPosting(companyId: string, input: StockAdjustmentInput) {
  const event = eventOf(input);
  if (!event) return null;
  try {
    const [accounts, number] = await Promise.all([
      resolveAdjustmentGLMapping(companyId, event),
      drawJournalNumber(companyId),
    ]);
    return accounts && { ...accounts, number };
  } catch (error) {
    // An adjustment records what has already happened in the warehouse, so it is booked even without its journal.
    if (isPassing(error)) throw error;
    console.error(`[Inventory] Could not read how to post ${event}:`, error);
    return null;
  }
}

export interface Account {
  id: string;
  normal_balance: 'debit' | 'credit';
}

const ACCOUNTS =
  'debit:chart_of_accounts!account_mappings_debit_account_id_fkey(id, normal_balance), ' +
  'credit:chart_of_accounts!account_mappings_credit_account_id_fkey(id, normal_balance)';

/**
 * The two accounts of the rule with the lowest priority number, whether it is active or not; payments choose theirs differently. Null
 * when that rule lacks an account.
 */
async function resolveAdjustmentGLMapping(company_id: string, event_type: string) {
  const { data: rule } = await supabase
    .from('account_mappings')
    .select(ACCOUNTS)
    .match({ company_id, event_type })
    .order('priority')
    .order('id')
    .limit(1)
    .maybeSingle<Record<'debit' | 'credit', Account | null>>()
    .throwOnError();
  return rule?.debit && rule.credit ? { debit: rule.debit, credit: rule.credit } : null;
}

/**
 * The next journal number of this UTC day. It counts the day's transactions; if some were deleted, the highest number is above that count,
 * and goes on from there.
 */
async function drawJournalNumber(companyId: string): Promise<string> {
  const day = utcToday();
  const prefix = `ADJ-JE-${day.replaceAll('-', '')}-`;
  const numbers = () =>
    supabase
      .from('transactions')
      .select('transaction_number', { count: 'exact' })
      .eq('company_id', companyId);
  const [{ count }, { data: last }] = await Promise.all([
    numbers().gte('created_at', `${day}T00:00:00Z`).limit(1).throwOnError(),
    numbers()
      .like('transaction_number', `${prefix}%`)
      .order('transaction_number', { ascending: false })
      .limit(1)
      .throwOnError(),
  ]);
  const highest = Number(last[0]?.transaction_number.slice(prefix.length)) || 0;
  return prefix + String(Math.max(count ?? 0, highest) + 1).padStart(4, '0');
}
