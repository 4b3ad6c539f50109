import { supabase } from '@/app/backend/client';

/**
 * The posting rules with these columns of their two accounts. Of two equal ones a preview and the posting must take the same, so the
 * id decides last.
 */
const rulesFor = (company_id: string, event_type: string, columns: string) =>
  supabase
    .from('account_mappings')
    .select(
      `debit:chart_of_accounts!account_mappings_debit_account_id_fkey(${columns}),
      credit:chart_of_accounts!account_mappings_credit_account_id_fkey(${columns})`,
    )
    .match({ company_id, event_type });

/** For a payment, the active rule with the highest priority decides. */
export const askPaymentRule = (companyId: string, event: string, columns: string) =>
  rulesFor(companyId, event, columns)
    .eq('is_active', true)
    .order('priority', { ascending: false, nullsFirst: false })
    .order('id')
    .limit(1)
    .maybeSingle();

interface StockAccount {
  id: string;
  normal_balance: 'debit' | 'credit';
}

/** For stock, the rule with the lowest priority decides, active or not; one that leaves a side open posts nothing. */
export async function resolveAdjustmentGLMapping(companyId: string, event: string) {
  const { data: rule } = await rulesFor(companyId, event, 'id, normal_balance')
    .order('priority')
    .order('id')
    .limit(1)
    .maybeSingle<Record<'debit' | 'credit', StockAccount | null>>()
    .throwOnError();
  return rule?.debit && rule.credit ? { debit: rule.debit, credit: rule.credit } : null;
}
