/** @jest-environment ./backend/testing/environment.ts */
import { type Cut, cutNetwork, hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { finishOwedWork } from '@/app/backend/once/owedWork';
import { createOperatingCompany } from '../entities/operatingCompanies';
import { getCOAOCBalance } from '../entities/operatingCompanyBalances';
import { createShadowJournalFromTransaction } from '../journal/shadowJournal';
import { one, openBooks, untilJournals } from '../testRows';
import { settlePosting } from './attempts';
import { createTransaction } from './posting';
import { cancelTransaction } from './transactionChanges';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
});

test('a hundred receipts of ten cashiers at once agree to the cent', async () => {
  const books = await openBooks();
  const amounts = Array.from({ length: 10 }, (_, index) => 10.1 + index * 3.37);
  const total = amounts.reduce((sum, amount) => sum + amount, 0);
  const orders = await Promise.all(amounts.map(() => books.order(Number(total.toFixed(2)))));

  // Every cashier takes one receipt for every order, each beginning at another.
  await Promise.all(
    amounts.map(async (amount, cashier) => {
      for (const turn of orders.keys()) {
        const order = orders[(cashier + turn) % orders.length] ?? null;
        await createTransaction(books.receipt(order, Number(amount.toFixed(2))));
      }
    }),
  );
  // A balance that found no turn among so many is owed, and the running app comes back to it.
  expect(await finishOwedWork({ posting: settlePosting })).toBe(true);
  await untilJournals(books.companyId, 100);

  const taken = Number((total * 10).toFixed(2));
  expect(
    await one('select count(*)::int as receipts, sum(amount)::float as taken from transactions'),
  ).toEqual({
    receipts: 100,
    taken,
  });
  expect([await books.balance(books.cash), await books.balance(books.receivable)]).toEqual([taken, -taken]);
  expect(
    await one(
      'select count(*)::int as moves, round(sum(abs(change_amount)), 2)::float as moved from coa_balance_audit',
    ),
  ).toEqual({ moves: 200, moved: 2 * taken });
  const invoices = await sql(`
    select distinct round(paid_amount - total, 2)::float as over, invoices.status, payment_status, receipts::int, (
      select round(sum(amount), 2) = round(paid_amount, 2) from transactions where invoice_id = invoices.id) as agrees
    from invoices join sales_orders on sales_orders.id = sales_order_id
    cross join lateral (select count(*) as receipts from transactions where invoice_id = invoices.id) linked`);
  expect(invoices).toEqual([{ over: 0, status: 'paid', payment_status: 'paid', receipts: 10, agrees: true }]);
  expect(
    await one(
      'select count(*)::int as invoices, count(distinct invoice_number)::int as numbers from invoices',
    ),
  ).toEqual({
    invoices: 10,
    numbers: 10,
  });
  const lopsided = await sql(`
    select journal_id from shadow_ledger_entries join shadow_journals on shadow_journals.id = journal_id group by journal_id, total_debit
    having sum(amount) filter (where direction = 'debit') is distinct from total_debit
      or sum(amount) filter (where direction = 'credit') is distinct from total_debit`);
  expect(lopsided).toEqual([]);
});

test('with several operating companies a posting moves the books of its own too, and a cancel takes it back', async () => {
  const books = await openBooks();
  await sql('update companies set multi_entity_enabled = true where id = $1', [books.companyId]);
  const { id: seller } = await createOperatingCompany({ name: 'Teak', code: 'T', is_default: true });
  const held = () =>
    Promise.all([books.cash, books.receivable].map((account) => getCOAOCBalance(account, seller)));

  // The balance of an operating company is moved by a procedure, whose request or answer gets lost once.
  const loseOnce = (when: Cut) => {
    let isLost = false;
    return cutNetwork(when, (request) => {
      if (isLost || request !== 'POST rpc/update_coa_oc_balance_once') return false;
      isLost = true;
      return true;
    });
  };
  const first = loseOnce('before it is sent');
  const receipt = await createTransaction(books.receipt(null, 60));
  first.restore();
  expect(receipt.operating_company_id).toBe(seller);
  expect(await held()).toEqual([60, -60]);
  const second = loseOnce('before its answer arrives');
  await cancelTransaction(receipt.id);
  second.restore();
  expect([...(await held()), await books.balance(books.cash)]).toEqual([0, 0, 0]);
  const scopes = await sql(
    'select balance_scope, new_balance::int from coa_balance_audit where coa_id = $1 order by created_at',
    [books.cash],
  );
  expect(scopes.map((move) => `${move.balance_scope} ${move.new_balance}`)).toEqual([
    'company 60',
    'operating_company 60',
    'company 0',
    'operating_company 0',
  ]);
});

test('a journal has both sides or is not written, and is written once', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const books = await openBooks();
  const transaction = await createTransaction({ ...books.receipt(null, 60), status: 'draft' });
  const completed = { ...transaction, status: 'completed' as const };
  const network = cutNetwork('before it is sent', (request) => request === 'GET chart_of_accounts');
  expect(await createShadowJournalFromTransaction(completed)).toMatchObject({ success: false });
  network.restore();

  const results = await Promise.all(
    [completed, completed].map((same) => createShadowJournalFromTransaction(same)),
  );
  expect(results.map(({ success }) => success)).toEqual([true, true]);
  const journals = 'select count(*)::int as journals from shadow_journals where company_id = $1';
  expect(await one(journals, [books.companyId])).toEqual({ journals: 1 });
});
