import { supabase } from '@/app/backend/client';
import { isDuplicate, RowBusy } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { insertRenumbering } from '@/app/backend/writing/insertRenumbering';
import { utcToday } from '@/app/company/tenantClock';
import { withoutTraces } from '@/ui/amounts/sums';
import type { ChartAccountRecord } from '../records';

/** The journal of a stock adjustment. It goes past the posting engine: no shadow journal, no audit rows. */
interface Journal {
  id: string;
  company_id: string;
  amount: number;
  coa_id: string;
  contra_coa_id: string;
}

/** The number counts the transactions of the UTC day. One that a colleague has just taken gives way to a later one. */
export async function insertStockJournal(journal: Journal): Promise<Journal> {
  const day = utcToday();
  let sequence = 0;
  const draw = async () => {
    const { count } = await supabase
      .from('transactions')
      .select('id', { count: 'exact', head: true })
      .eq('company_id', journal.company_id)
      .gte('created_at', `${day}T00:00:00Z`)
      .throwOnError();
    sequence = Math.max(sequence, count ?? 0) + 1;
    return `ADJ-JE-${day.replaceAll('-', '')}-${String(sequence).padStart(4, '0')}`;
  };
  const row = { ...journal, transaction_number: await draw() };
  return insertRenumbering<Journal>('transactions', 'transaction_number', row, draw).catch((error) => {
    // The stock has moved, so the journal stays owed.
    throw isDuplicate(error) ? new RowBusy() : error;
  });
}

/** An account grows on its normal side and shrinks on the other. */
export const applyJournalToCOA = (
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
      updated_at: nowIso(),
    }),
  });
