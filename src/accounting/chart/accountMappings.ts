import { supabase } from '@/app/backend/client';

/** The posting rules. Of two equal ones a preview and the posting must take the same, so the id decides last. */
const rulesFor = (company_id: string, event_type: string, columns: string) =>
  supabase.from('account_mappings').select(columns).match({ company_id, event_type });

/** For a payment, the active rule with the highest priority decides. Asks for these columns of its two accounts. */
export const askPaymentRule = (companyId: string, event: string, columns: string) =>
  rulesFor(
    companyId,
    event,
    `debit:chart_of_accounts!account_mappings_debit_account_id_fkey(${columns}),
    credit:chart_of_accounts!account_mappings_credit_account_id_fkey(${columns})`,
  )
    .eq('is_active', true)
    .order('priority', { ascending: false, nullsFirst: false })
    .order('id')
    .limit(1)
    .maybeSingle();

/** For stock, the rule with the lowest priority decides, active or not; one that leaves a side open posts nothing. */
export async function resolveAdjustmentGLMapping(companyId: string, event: string) {
  const { data: rule } = await rulesFor(companyId, event, 'debit_account_id, credit_account_id')
    .order('priority')
    .order('id')
    .limit(1)
    .maybeSingle<Record<'debit_account_id' | 'credit_account_id', string | null>>()
    .throwOnError();
  if (!rule?.debit_account_id || !rule.credit_account_id) return null;
  return { debitAccountId: rule.debit_account_id, creditAccountId: rule.credit_account_id };
}
