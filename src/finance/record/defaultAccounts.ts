/*
 * Looks up what to prefill for a company's transaction: its default account and a chart account
 * that fits the subtype. The two lookups run side by side, and the result carries just the keys
 * for what was found.
 */
import type { AccountType } from '@/accounting/records';
import { supabase } from '@/app/backend/client';

interface DefaultTransactionAccounts {
  accountId?: string;
  accountName?: string;
  coaId?: string;
  coaName?: string;
}

/** The kind of chart account that a subtype's other side usually is. */
const OTHER_SIDE: Partial<Record<string, [type: AccountType, subtype: string]>> = {
  customer_payment: ['asset', 'receivable'],
  advance_receipt: ['liability', 'other_liability'],
  investment_received: ['equity', 'capital'],
  loan_received: ['liability', 'loan'],
  refund_received: ['asset', 'payable'],
  other_receipt: ['revenue', 'other_revenue'],
  vendor_payment: ['liability', 'payable'],
  expense: ['expense', 'operating_expense'],
  salary_payment: ['expense', 'salary_expense'],
  withdrawal: ['equity', 'drawings'],
  other_payment: ['expense', 'operating_expense'],
  loan_interest: ['expense', 'interest_expense'],
  loan_repayment: ['liability', 'loan'],
  refund_given: ['asset', 'receivable'],
  advance_payment: ['asset', 'other_asset'],
  investment_return: ['equity', 'capital'],
};

/** Suggests the accounts for a transaction. An account that can't be read is left out, and so is the default one when there are two. */
export async function getDefaultAccountsForTransaction(
  companyId: string,
  subtype: string,
): Promise<DefaultTransactionAccounts> {
  // The filters both tables share. It returns an unsent query, so callers can add conditions
  // before awaiting it.
  const active = (table: string) =>
    supabase.from(table).select('id, account_name').match({ company_id: companyId, is_active: true });
  // There is no ordering, so which of several matches comes back is up to the database.
  const chartAccount = async (kind: Record<string, string>) =>
    (await active('chart_of_accounts').match(kind).limit(1)).data?.[0];
  // Tries type and subtype, then the type alone: `customer_payment` looks for an asset/receivable
  // account, then for an active asset account.
  const guess = async ([account_type, account_subtype]: [string, string]) =>
    (await chartAccount({ account_type, account_subtype })) ?? chartAccount({ account_type });

  // A subtype that isn't in the table gives undefined, and the chart lookup is skipped.
  const kind = OTHER_SIDE[subtype];
  const [{ data: account }, chart] = await Promise.all([
    active('accounts').eq('is_default', true).maybeSingle(),
    kind && guess(kind),
  ]);
  return {
    ...(account && { accountId: account.id, accountName: account.account_name }),
    ...(chart && { coaId: chart.id, coaName: chart.account_name }),
  };
}
