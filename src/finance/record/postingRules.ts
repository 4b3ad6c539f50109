import type { JournalAccount } from '@/accounting/journal/journalRows';
import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import type { PaymentCategory } from './categories';
import type { PaymentAccount } from './references';

/** The two sides of the journal that an entry will be booked as. */
interface PostingRuleAccounts {
  /** None while the expense category is still to be chosen. */
  debitAccountId: string | null;
  debitAccountName: string;
  debitAccountCode: string;
  creditAccountId: string;
  creditAccountName: string;
  creditAccountCode: string;
  isExpenseCategoryBased?: boolean;
  needsExpenseCategory?: boolean;
  /** The chosen cash or bank account has replaced one side of the rule. */
  paymentMethodOverride: boolean;
}

const ACCOUNT = 'id, account_code, account_name';
const AWAITED = { id: null, account_code: '????', account_name: '[From Expense Category]' };

/**
 * The accounts of the company's posting rule for the category. The chosen cash or bank account takes the place of the rule's on the
 * side where the money moves, and the expense category's account that of its debit side. Null without a rule, or while a side is left
 * open. Throws when one of these accounts can't be read, since the rule's own would be the wrong one.
 */
export async function getPostingRuleAccounts(
  companyId: string,
  category: PaymentCategory,
  expenseCategoryId?: string,
  account?: Pick<PaymentAccount, 'coa_id'>,
): Promise<PostingRuleAccounts | null> {
  const { requiresExpenseCategory, type } = category;
  const [rule, money, cost] = await Promise.all([
    readRule(companyId, category.eventType),
    account?.coa_id ? readChartAccount(companyId, account.coa_id) : null,
    requiresExpenseCategory && expenseCategoryId ? readCostAccount(companyId, expenseCategoryId) : null,
  ]);
  if (!rule) {
    console.log(`Posting rule not found for ${category.id}`);
    return null;
  }
  const awaited = requiresExpenseCategory && !expenseCategoryId ? AWAITED : null;
  const debit = (type === 'receipt' ? money : (awaited ?? cost)) ?? rule.debit;
  const credit = (type === 'payment' ? money : null) ?? rule.credit;
  if (!debit || !credit) return null;
  return {
    debitAccountId: debit.id,
    debitAccountName: debit.account_name,
    debitAccountCode: debit.account_code,
    creditAccountId: credit.id,
    creditAccountName: credit.account_name,
    creditAccountCode: credit.account_code,
    paymentMethodOverride: !!money,
    ...((awaited || cost) && { isExpenseCategoryBased: true }),
    ...(awaited && { needsExpenseCategory: true }),
  };
}

/** The active rule with the highest priority. Among equals the id decides, so that the preview and the posting use the same rule. */
const readRule = (company_id: string, event_type: string) =>
  dataOf<Record<'debit' | 'credit', JournalAccount | null> | null>(
    supabase
      .from('account_mappings')
      .select(
        `debit:chart_of_accounts!account_mappings_debit_account_id_fkey(${ACCOUNT}),
        credit:chart_of_accounts!account_mappings_credit_account_id_fkey(${ACCOUNT})`,
      )
      .match({ company_id, event_type, is_active: true })
      .order('priority', { ascending: false, nullsFirst: false })
      .order('id')
      .limit(1)
      .maybeSingle(),
    'Posting rule',
    'the posting rule',
  );

const readChartAccount = (company_id: string, id: string) =>
  dataOf<JournalAccount | null>(
    supabase.from('chart_of_accounts').select(ACCOUNT).match({ company_id, id }).maybeSingle(),
    'Account',
    'the account',
  );

async function readCostAccount(company_id: string, id: string) {
  const category = await dataOf<{ account: JournalAccount | null } | null>(
    supabase
      .from('expense_categories')
      .select(`account:chart_of_accounts!expense_categories_coa_id_fkey(${ACCOUNT})`)
      .match({ company_id, id })
      .maybeSingle(),
    'Expense category',
    'the expense category',
  );
  const account = category?.account;
  return account ? { ...account, account_name: account.account_name || 'Expense Account' } : null;
}
