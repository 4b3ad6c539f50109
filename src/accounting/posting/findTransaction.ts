import { supabase } from '@/app/backend/client';
import type { TransactionRecord } from '../records';

/** The row as it is stored; null only when the backend says that there is none. */
export async function findTransaction({
  id,
  company_id,
}: Pick<TransactionRecord, 'id' | 'company_id'>): Promise<TransactionRecord | null> {
  const { data } = await supabase
    .from('transactions')
    .select()
    .match({ id, company_id })
    .maybeSingle()
    .retry(true)
    .throwOnError();
  return data;
}
