import { resolveAdjustmentGLMapping } from '@/accounting/chart/accountMappings';
import { supabase } from '@/app/backend/client';
import { absent, insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { tenantToday, utcToday } from '@/app/company/tenantClock';
import { toCents } from '@/ui/amounts/money';
import type { InventoryMovementRecord } from '../records';
import type { StockAdjustmentInput } from './adjustment';

/** A count goes by its sign; other types post nothing. */
export const ADJUSTMENT_POSTING_EVENTS: ReadonlyMap<string, string> = new Map([
  ['damage', 'inventory_writeoff'],
  ['theft', 'inventory_writeoff'],
  ['expired', 'inventory_writeoff'],
  ['found', 'inventory_gain'],
  ['sale', 'cogs_recorded'],
  ['return', 'cogs_reversal'],
]);

const eventOf = ({ adjustment_type: type, adjustment_quantity: quantity }: StockAdjustmentInput) =>
  ADJUSTMENT_POSTING_EVENTS.get(type !== 'count' ? type : quantity < 0 ? 'damage' : 'found');

type Movement = Pick<InventoryMovementRecord, 'id' | 'company_id' | 'quantity' | 'unit_cost'>;

const amountOf = ({ quantity, unit_cost }: Movement, input: StockAdjustmentInput) =>
  toCents(Math.abs(quantity) * (input.unit_cost ?? unit_cost));

/** For whoever looks after the books: the stock has moved without its journal. */
export const logUnposted = (movement: Movement, input: StockAdjustmentInput, error: unknown) =>
  console.error(
    `[Inventory] GL posting FAILED for adjustment movement ${movement.id} (${input.adjustment_type}, ${eventOf(input)}, amount ${amountOf(movement, input)}):`,
    error,
  );

type Posting = Awaited<ReturnType<typeof readAdjustmentPosting>>;

/** The accounts of the company's posting rule and the journal's number. Null where nothing is to be posted. */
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
    // The stock has moved on the shelf, whatever the books allow.
    if (isPassing(error)) throw error;
    console.error(`[Inventory] Could not read how to post ${event}:`, error);
    return null;
  }
}

/** Counts the transactions of the UTC day, and goes on behind the highest number where one of them was deleted. */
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

/**
 * An adjustment's journal with the balances of its two accounts, all or nothing. It goes past the posting engine of the receipts and
 * payments: no shadow journal, no audit rows.
 */
export function postAdjustment(posting: Posting, movement: Movement, input: StockAdjustmentInput): Write[] {
  const { id, company_id } = movement;
  const amount = amountOf(movement, input);
  if (!posting || amount <= 0) return [];
  const { debit, credit, number: transaction_number } = posting;
  /** An account grows on its normal side and shrinks on the other. */
  const move = (account: typeof debit, side: string) =>
    update(
      'chart_of_accounts',
      { id: account.id },
      {
        add: { current_balance: account.normal_balance === side ? amount : -amount },
        set: { updated_at: nowIso() },
      },
    );
  return [
    mayFail([
      absent('transactions', { company_id, transaction_number }),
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
      move(debit, 'debit'),
      move(credit, 'credit'),
    ]),
  ];
}
