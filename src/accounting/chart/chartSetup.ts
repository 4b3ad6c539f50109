import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { insertOnce } from '@/app/backend/writing/insertOnce';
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

/** Gives a company without a chart the default one. A chart that can't be counted counts as there. */
export async function seedDefaultChartOfAccounts(
  companyId: string,
  userId?: string,
): Promise<{ created: number; skipped: number }> {
  const chart = defaultChart();
  const ids = new Map<string, string>();
  const hasNone = await countActiveAccounts(companyId).then(
    (count) => count === 0,
    (error) => console.error('Error checking COA:', error),
  );
  for (const { parentCode, ...account } of hasNone ? chart : []) {
    const row = {
      ...account,
      id: newId(),
      company_id: companyId,
      parent_account_id: (parentCode && ids.get(parentCode)) || null,
      is_active: true,
      is_system_account: true,
      current_balance: 0,
      opening_balance: 0,
      created_by: userId || null,
    };
    await insertOnce('chart_of_accounts', row, { resend: true }).then(
      () => ids.set(account.account_code, row.id),
      (error) => console.error(`Error creating account ${account.account_code}:`, error),
    );
  }
  return { created: ids.size, skipped: chart.length - ids.size };
}

export async function getDefaultCoaForAccountType(
  companyId: string,
  accountType: string,
): Promise<string | null> {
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
  const errors: string[] = [];
  for (const { id, account_type } of data) {
    const fault = await linkAccount(companyId, id, account_type).catch(
      (failure) => `Error processing account ${id}: ${messageOf(failure)}`,
    );
    if (fault) errors.push(fault);
  }
  return { updated: data.length - errors.length, errors };
}

async function linkAccount(companyId: string, accountId: string, accountType: string) {
  const coaId = await getDefaultCoaForAccountType(companyId, accountType);
  if (!coaId) return `No COA found for account type: ${accountType}`;
  const { error } = await supabase.from('accounts').update({ coa_id: coaId }).eq('id', accountId);
  return error && `Failed to update account ${accountId}: ${error.message}`;
}
