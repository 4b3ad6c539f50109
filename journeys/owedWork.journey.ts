/*
 * Posts a receipt from the test process itself while the update of account balances cannot get
 * through, then hands what that process stored to a phone and restarts it. The app must finish the
 * posting from there, once and completely.
 */
import { cutNetwork as cutRequests, hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTransaction } from '@/accounting/posting/posting';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { closeApps, openApp, restartApp } from './support/app';

afterAll(closeApps);

test('what a posting still owed when the app ended is finished after its next start', async () => {
  hurryRetries();
  // One row with the company and its two accounts; the defaults only satisfy the types if nothing
  // is found.
  const [{ company_id = '', cash = '', income = '' } = {}] = await sql<{
    company_id?: string;
    cash?: string;
    income?: string;
  }>(`select company_id,
      (select id from chart_of_accounts where company_id = users.company_id and account_code = '1010') as cash,
      (select id from chart_of_accounts where company_id = users.company_id and account_type = 'revenue' limit 1) as income
    from users where email = 'sara@oasis.example'`);
  const inCash = async () =>
    Number(
      (await sql('select current_balance from chart_of_accounts where id = $1', [cash]))[0]?.current_balance,
    );
  const journalLines = async () => (await sql('select id from shadow_ledger_entries')).length;
  const [before, linesBefore] = [await inCash(), await journalLines()];

  setCompanyContext(company_id);
  // Only the balance update is stopped, so the posting is left half done and the balance stays as
  // it was.
  const network = cutRequests('before it is sent', (request) => request === 'PATCH chart_of_accounts');
  await createTransaction({
    id: newId(),
    company_id,
    transaction_type: 'receipt',
    amount: 600,
    coa_id: cash,
    contra_coa_id: income,
    status: 'completed',
  });
  network.restore();
  expect(await inCash()).toBe(before);

  const phone = await openApp('sara');
  // The test process and the page have separate storage, so the entries are copied over; the
  // restart makes the app read them.
  const stored = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  await phone.evaluate((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, value ?? '');
  }, stored);
  await restartApp(phone);
  await phone.waitForFunction(() => !Object.keys(localStorage).some((key) => key.startsWith('owed-work')));
  // Two lines, one for each account. Four would mean that the posting had been repeated.
  expect(await journalLines()).toBe(linesBefore + 2);
  expect(await inCash()).toBeCloseTo(before + 600);
});
