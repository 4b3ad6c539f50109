import { supabase } from '@/app/backend/client';

/**
 * The posting rule of a payment, with these columns of its two accounts: the active one with the highest priority. Of two equal ones a
 * preview and the posting must take the same, so the id decides last.
 */
export const askPaymentRule = (company_id: string, event_type: string, columns: string) =>
  supabase
    .from('account_mappings')
    .select(
      `debit:chart_of_accounts!account_mappings_debit_account_id_fkey(${columns}),
      credit:chart_of_accounts!account_mappings_credit_account_id_fkey(${columns})`,
    )
    .match({ company_id, event_type, is_active: true })
    .order('priority', { ascending: false, nullsFirst: false })
    .order('id')
    .limit(1)
    .maybeSingle();
