import { resolveAdjustmentGLMapping } from '@/accounting/chart/accountMappings';
import { applyJournalToCOA, insertStockJournal } from '@/accounting/journal/stockJournal';
import { isPassing } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { getTenantTimezone, tenantDate } from '@/app/company/tenantClock';
import { toCents } from '@/ui/amounts/money';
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
      // It may be finished days after the stock has moved.
      transaction_date: tenantDate(new Date(movement.created_at), getTenantTimezone()),
      transaction_type: 'journal',
      amount,
      description: `Inventory adjustment (${type}): ${reason}`,
      coa_id: accounts.debitAccountId,
      contra_coa_id: accounts.creditAccountId,
      status: 'completed',
      reference_number: movement.id,
      idempotency_key: `stock-adj:${company_id}:mv:${movement.id}`,
    };
    const journal = await insertStockJournal(row);
    for (const side of ['debit', 'credit'] as const) await applyJournalToCOA(journal, side).catch(report);
  } catch (error) {
    report(error);
  }
  return isDone;
}
