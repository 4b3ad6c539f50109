/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { getCOASummary } from './chartOfAccounts';
import { linkAccountsToCOA, seedDefaultChartOfAccounts } from './chartSetup';

/**
 * A company of its own, so that its chart starts out empty and the exact counts below hold.
 */
const companyId = newId();

beforeAll(async () => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
  await insert('companies', [{ id: companyId, company_name: 'New' }]);
});

test('a new company gets the default chart once, and not when its chart cannot be counted', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  // The HEAD request is the count in countActiveAccounts. When it fails, seeding must not take the
  // chart for empty, so it creates 0 and reports all 93 as skipped.
  const network = cutNetwork('before it is sent', (request) => request === 'HEAD chart_of_accounts');
  expect(await seedDefaultChartOfAccounts(companyId)).toEqual({ created: 0, skipped: 93 });
  network.restore();

  // This time the commit is what gets lost. The attempt reports 0, yet the next one after
  // reconnecting must still report all 93 as created.
  const reconnect = loseFrom('POST rpc/commit_writes');
  expect(await seedDefaultChartOfAccounts(companyId)).toEqual({ created: 0, skipped: 93 });
  reconnect();
  expect(await seedDefaultChartOfAccounts(companyId)).toEqual({ created: 93, skipped: 0 });
  // The count is now above 0, so the list of writes is empty and nothing is added twice.
  expect(await seedDefaultChartOfAccounts(companyId)).toEqual({ created: 0, skipped: 93 });
  expect(await getCOASummary(companyId)).toEqual({
    asset: 24,
    liability: 22,
    equity: 6,
    revenue: 10,
    expense: 31,
    total: 93,
  });
  // The left join keeps 1000, which has no parent. The other two prove that a parent's id, known
  // only once its insert is answered, reaches the sub-accounts of the same commit.
  expect(
    await sql(`select child.account_code as child, parent.account_code as parent, child.normal_balance
      from chart_of_accounts child left join chart_of_accounts parent on parent.id = child.parent_account_id
      where child.account_code in ('1000', '1110', '1600') order by 1`),
  ).toEqual([
    { child: '1000', parent: null, normal_balance: 'debit' },
    { child: '1110', parent: '1100', normal_balance: 'debit' },
    { child: '1600', parent: '1500', normal_balance: 'credit' },
  ]);
});

// Needs the chart that the test before it has seeded, so it can't run alone.
test('cash and bank accounts find their chart account', async () => {
  const types = ['cash', 'bank', 'credit_card', 'investor'];
  await insert(
    'accounts',
    types.map((type) => ({ company_id: companyId, account_name: type, account_type: type })),
  );
  // Three types find their account by code. For investor no active account is found, which is
  // reported by type and does not keep the others from being linked.
  expect(await linkAccountsToCOA(companyId)).toEqual({
    updated: 3,
    errors: ['No COA found for account type: investor'],
  });
  const linked = await sql(
    'select account_code from accounts join chart_of_accounts on chart_of_accounts.id = coa_id order by 1',
  );
  expect(linked.map((row) => row.account_code)).toEqual(['1010', '1020', '2200']);
});
