/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { answerOf, insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import { countActiveAccounts, getCoaByCode } from './chartOfAccounts';
import { defaultChart } from './defaultChart';

/** The chart account that stands for each kind of cash or bank account. */
const CODES: Readonly<Record<string, string>> = {
  cash: '1010',
  bank: '1020',
  wallet: '1020',
  credit_card: '2200',
  loan: '2100',
  investor: '3010',
  other: '1030',
};

/** The answer to a write in `mayFail`: why the backend refused it, or null when it was done. */
interface Outcome {
  refused: { message: string } | null;
}

/**
 * Gives a company that has no chart of accounts the default one. An account that the backend refuses is skipped, and its sub-accounts get
 * no parent. When the company's accounts can't be counted, nothing is created, since there may be a chart already.
 */
export async function seedDefaultChartOfAccounts(
  companyId: string,
  userId?: string,
): Promise<{ created: number; skipped: number }> {
  const chart = defaultChart();
  const created = await seed(companyId, chart, userId).catch((error) => {
    console.error('Error checking COA:', error);
    return 0;
  });
  return { created, skipped: chart.length - created };
}

async function seed(companyId: string, chart: ReturnType<typeof defaultChart>, userId?: string) {
  const hasChart = async () => (await countActiveAccounts(companyId)) > 0;
  const accounts = new Map<string | null, Write>();
  for (const { parentCode, ...account } of chart) {
    const parent = accounts.get(parentCode);
    const row = {
      ...account,
      company_id: companyId,
      parent_account_id: parent ? answerOf(parent, 'id') : null,
      is_active: true,
      is_system_account: true,
      current_balance: 0,
      opening_balance: 0,
      created_by: userId || null,
    };
    accounts.set(account.account_code, insert('chart_of_accounts', row));
  }
  const writes = [...accounts.values()].map((account) => mayFail([account]));
  const press = { on: ['companies', companyId], typed: 'default chart', counts: hasChart } as const;
  const answers = await commit<Outcome[]>(press, async () => ((await hasChart()) ? [] : writes));
  return answers.slice(0, writes.length).filter(({ refused }) => !refused).length;
}

async function getDefaultCoaForAccountType(companyId: string, accountType: string): Promise<string | null> {
  const code = CODES[accountType];
  return code ? ((await getCoaByCode(companyId, code))?.id ?? null) : null;
}

/** Gives every cash and bank account without a chart account the one of its kind. */
export async function linkAccountsToCOA(companyId: string): Promise<{ updated: number; errors: string[] }> {
  const { data, error } = await supabase
    .from('accounts')
    .select('id, account_type')
    .eq('company_id', companyId)
    .is('coa_id', null);
  if (error) {
    console.error('Error fetching accounts:', error);
    return { updated: 0, errors: [error.message] };
  }
  const accounts = await Promise.all(
    data.map(async ({ id, account_type }) => ({
      id,
      account_type,
      coa_id: await getDefaultCoaForAccountType(companyId, account_type),
    })),
  );
  const linked = accounts.filter(({ coa_id }) => coa_id);
  const errors = accounts
    .filter(({ coa_id }) => !coa_id)
    .map(({ account_type }) => `No COA found for account type: ${account_type}`);
  try {
    const answers = await commit<Outcome[]>(
      { on: ['companies', companyId], typed: { linked } },
      linked.map(({ id, coa_id }) => mayFail([update('accounts', { id }, { set: { coa_id } })])),
    );
    const refusals = linked.flatMap(({ id }, index) => {
      const refused = answers[index]?.refused;
      return refused ? `Failed to update account ${id}: ${refused.message}` : [];
    });
    return { updated: linked.length - refusals.length, errors: [...errors, ...refusals] };
  } catch (failure) {
    return { updated: 0, errors: [...errors, messageOf(failure)] };
  }
}
