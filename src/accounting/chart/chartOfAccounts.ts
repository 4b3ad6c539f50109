/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { insert, updateAll } from '@/app/backend/commit/writes';
import { failedTo } from '@/app/backend/failures';
import { trying } from '@/app/backend/requests';
import type { AccountType, ChartAccountRecord } from '../records';
import { normalBalanceOf } from './chartVocabulary';

interface ChartOptions {
  accountType?: AccountType;
  /**
   * When true, no filter on activity is applied, and isActive has no effect.
   */
  includeInactive?: boolean;
  /**
   * False lists the retired accounts alone.
   */
  isActive?: boolean;
}

/**
 * Code, name and type are required. Creation copies only the columns it names, so a
 * current_balance or is_system_account given here is not taken over.
 */
type ChartAccountInput = Pick<ChartAccountRecord, 'account_code' | 'account_name' | 'account_type'> &
  Partial<ChartAccountRecord>;

/** The company's chart by code: its active accounts, unless others are asked for. */
export async function fetchChartOfAccounts(
  companyId: string,
  { accountType, includeInactive = false, isActive = true }: ChartOptions = {},
): Promise<ChartAccountRecord[]> {
  let query = supabase.from('chart_of_accounts').select().eq('company_id', companyId);
  if (accountType) query = query.eq('account_type', accountType);
  // Three outcomes: active accounts by default, only retired ones with isActive false, and both
  // with includeInactive.
  if (!includeInactive) query = query.eq('is_active', isActive);
  const { data, error } = await query.order('account_code');
  if (error) {
    console.error('Error fetching COA:', error);
    throw failedTo('fetch chart of accounts', error);
  }
  return data;
}

export async function createChartOfAccount(
  companyId: string,
  input: ChartAccountInput,
  userId?: string,
): Promise<ChartAccountRecord> {
  // An empty string, as a blank form field gives, is stored as null. is_active uses ?? instead, so
  // that an explicit false is kept and only a missing value becomes true. The normal balance
  // follows from the account's type unless the input states one.
  const row = {
    company_id: companyId,
    account_code: input.account_code,
    account_name: input.account_name,
    account_type: input.account_type,
    account_subtype: input.account_subtype || null,
    parent_account_id: input.parent_account_id || null,
    description: input.description || null,
    is_active: input.is_active ?? true,
    is_system_account: false,
    normal_balance: input.normal_balance || normalBalanceOf(input.account_type),
    current_balance: 0,
    opening_balance: input.opening_balance || 0,
    opening_balance_date: input.opening_balance_date || null,
    created_by: userId || null,
  };
  return trying(
    'create chart of account',
    async () => {
      const press = { on: ['new', 'chart account'], typed: input, counts: always } as const;
      // The answers come in the order of the writes, so the only one is the inserted row, with the
      // id the caller needs.
      const [created] = await commit<[ChartAccountRecord]>(press, [insert('chart_of_accounts', row)]);
      return created;
    },
    'Error creating COA:',
  );
}

/**
 * Passes the changes on as given. No defaults are filled in as on creation, and normal_balance is
 * not derived again when the account_type changes.
 */
export const updateChartOfAccount = (id: string, changes: Partial<ChartAccountRecord>) =>
  trying(
    'update chart of account',
    () => commitEdits<ChartAccountRecord>({ table: 'chart_of_accounts', match: { id }, edits: changes }),
    'Error updating COA:',
  );

/** Retires the account; transactions keep pointing to it. */
export async function deleteChartOfAccount(id: string): Promise<void> {
  // The row stays and only is_active turns false. That takes the account out of the default chart,
  // getCoaByCode, the summary and the count of active accounts.
  await trying(
    'delete chart of account',
    () =>
      commit({ on: ['chart_of_accounts', id], typed: 'retire' }, [
        updateAll('chart_of_accounts', { id }, { is_active: false }),
      ]),
    'Error deleting COA:',
  );
}

/** How many active accounts the company has. Throws when they can't be counted. */
export async function countActiveAccounts(companyId: string): Promise<number> {
  // With head set, the backend sends the count and no rows. An error must throw here and not pass
  // for 0, because seeding takes 0 to mean that the company has no chart yet and would create one.
  const { count } = await supabase
    .from('chart_of_accounts')
    .select('id', { count: 'exact', head: true })
    .match({ company_id: companyId, is_active: true })
    .throwOnError();
  return count ?? 0;
}

/**
 * Answers false both for an empty chart and for a failed count. A caller that must tell these
 * apart uses countActiveAccounts, as the seeding of the default chart does.
 */
export async function hasChartOfAccounts(companyId: string): Promise<boolean> {
  try {
    return (await countActiveAccounts(companyId)) > 0;
  } catch (error) {
    console.error('Error checking COA:', error);
    return false;
  }
}

export async function getCoaByCode(companyId: string, code: string): Promise<ChartAccountRecord | null> {
  // single() gives an error unless exactly one row matches, and the data is then null. A missing
  // code is an ordinary answer, so it is logged and not thrown; linkAccountsToCOA turns the null
  // into a message for its caller.
  const { data, error } = await supabase
    .from('chart_of_accounts')
    .select()
    .match({ company_id: companyId, account_code: code, is_active: true })
    .single();
  if (error) console.log(`No COA found for code ${code}:`, error.message);
  return data;
}

/** The number of active accounts of each type; zeros when they can't be read. */
export async function getCOASummary(companyId: string) {
  // Only the type column is read, and the counting is done here, one pass over the list for each
  // type.
  const { data, error } = await supabase
    .from('chart_of_accounts')
    .select('account_type')
    .match({ company_id: companyId, is_active: true });
  if (error) console.error('Error fetching COA summary:', error);
  const types = (data ?? []).map(({ account_type }) => account_type);
  const count = (type: AccountType) => types.filter((each) => each === type).length;
  // The total counts every row read, so it equals the sum of the five only while each account has
  // one of these types. The default chart gives 24 + 22 + 6 + 10 + 31 = 93.
  return {
    asset: count('asset'),
    liability: count('liability'),
    equity: count('equity'),
    revenue: count('revenue'),
    expense: count('expense'),
    total: types.length,
  };
}
