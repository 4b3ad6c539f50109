import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';

const BATCH = 1000;

/** What each customer owes, by id. A customer without ledger entries is missing; without ids the whole company is asked for. */
export async function fetchCustomerLedgerBalances(companyId: string, customerIds?: readonly string[]) {
  const balances = new Map<string, number>();
  for (let from = 0; ; from += BATCH) {
    const { data, error } = await supabase
      .rpc('get_party_balances', {
        p_company_id: companyId,
        p_party: 'customer',
        p_party_ids: customerIds?.length ? customerIds : null,
        p_as_of: null,
      })
      .order('party_id')
      .range(from, from + BATCH - 1);
    if (error) throw failedTo('load customer balances', error);
    const rows = data as { party_id: string; balance: number | string | null }[];
    for (const { party_id, balance } of rows) balances.set(party_id, Number(balance) || 0);
    if (rows.length < BATCH) return balances;
  }
}
