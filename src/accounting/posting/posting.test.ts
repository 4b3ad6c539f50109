/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { createOperatingCompany } from '../entities/operatingCompanies';
import { getCOAOCBalance } from '../entities/operatingCompanyBalances';
import { one, openBooks } from '../testRows';
import { createTransaction } from './posting';
import { cancelTransaction } from './transactionChanges';

// Silences console.log; console.error is silenced in the tests that provoke refusals.
beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
});

// The ten amounts run from 10.10 to 40.43 and add up to 252.65. Each order is made out for that
// sum, so it is paid exactly when every cashier has paid once.
test('a hundred receipts of ten cashiers at once agree to the cent', async () => {
  const books = await openBooks();
  const amounts = Array.from({ length: 10 }, (_, index) => 10.1 + index * 3.37);
  const total = amounts.reduce((sum, amount) => sum + amount, 0);
  const orders = await Promise.all(amounts.map(() => books.order(Number(total.toFixed(2)))));

  // Every cashier takes one receipt for every order, each beginning at another.
  await Promise.all(
    amounts.map(async (amount, cashier) => {
      for (const turn of orders.keys()) {
        // Cashier 3 begins at order 3 and reaches order 0 at turn 7, since (3 + 7) % 10 is 0. Each
        // cashier waits for one receipt before the next, so at most ten are under way at once.
        const order = orders[(cashier + turn) % orders.length] ?? null;
        await createTransaction(books.receipt(order, Number(amount.toFixed(2))));
      }
    }),
  );

  // Comes to 2526.5. Rounding removes the remainder of the floating-point sum, which would fail
  // the exact comparisons below.
  const taken = Number((total * 10).toFixed(2));
  expect(
    await one('select count(*)::int as receipts, sum(amount)::float as taken from transactions'),
  ).toEqual({
    receipts: 100,
    taken,
  });
  expect([await books.balance(books.cash), await books.balance(books.receivable)]).toEqual([taken, -taken]);
  // Each of the 100 receipts moves two accounts, which makes 200 audit rows and twice the money
  // taken.
  expect(
    await one(
      'select count(*)::int as moves, round(sum(abs(change_amount)), 2)::float as moved from coa_balance_audit',
    ),
  ).toEqual({ moves: 200, moved: 2 * taken });
  // `distinct` folds equal invoices into one row, so a single invoice that differs would add a
  // second row and fail the test. `agrees` compares the amount on the invoice with the sum of the
  // transactions linked to it.
  const invoices = await sql(`
    select distinct round(paid_amount - total, 2)::float as over, invoices.status, payment_status, receipts::int, (
      select round(sum(amount), 2) = round(paid_amount, 2) from transactions where invoice_id = invoices.id) as agrees
    from invoices join sales_orders on sales_orders.id = sales_order_id
    cross join lateral (select count(*) as receipts from transactions where invoice_id = invoices.id) linked`);
  expect(invoices).toEqual([{ over: 0, status: 'paid', payment_status: 'paid', receipts: 10, agrees: true }]);
  // One invoice for each order, although ten cashiers pay on it, and no number given out twice.
  expect(
    await one(
      'select count(*)::int as invoices, count(distinct invoice_number)::int as numbers from invoices',
    ),
  ).toEqual({
    invoices: 10,
    numbers: 10,
  });
  // Finds journals in which one side doesn't add up to `total_debit`. A side without lines has the
  // sum null, which `is distinct from` catches and `<>` would let through.
  const lopsided = await sql(`
    select journal_id from shadow_ledger_entries join shadow_journals on shadow_journals.id = journal_id group by journal_id, total_debit
    having sum(amount) filter (where direction = 'debit') is distinct from total_debit
      or sum(amount) filter (where direction = 'credit') is distinct from total_debit`);
  expect(lopsided).toEqual([]);
});

// Every second transfer swaps the two accounts. If each locked its balance rows in the order in
// which it names them, two opposite transfers could wait for each other forever.
test('money that goes both ways between two accounts at once, and its cancellations, hold up nobody', async () => {
  const books = await openBooks();
  const ways = [books.cash, books.receivable];
  const transfers = await Promise.all(
    Array.from({ length: 40 }, (_, turn) =>
      createTransaction({
        ...books.receipt(null, turn + 1),
        transaction_type: 'transfer',
        coa_id: ways[turn % 2],
        contra_coa_id: ways[(turn + 1) % 2],
      }),
    ),
  );
  // The odd amounts, 1 to 39, leave cash and add up to 400; the even ones, 2 to 40, come in and
  // add up to 420. So cash ends at 20 and the other account at -20.
  expect([await books.balance(books.cash), await books.balance(books.receivable)]).toEqual([20, -20]);
  await Promise.all(transfers.map(({ id }) => cancelTransaction(id)));
  expect([await books.balance(books.cash), await books.balance(books.receivable)]).toEqual([0, 0]);
});

test('with several operating companies a posting moves the books of its own too, and a cancel takes it back', async () => {
  const books = await openBooks();
  await sql('update companies set multi_entity_enabled = true where id = $1', [books.companyId]);
  const { id: seller } = await createOperatingCompany({ name: 'Teak', code: 'T', is_default: true });
  // Reads the seller's own balances of both accounts, anew at each call.
  const held = () =>
    Promise.all([books.cash, books.receivable].map((account) => getCOAOCBalance(account, seller)));

  // The office has left the balances empty.
  await sql('update chart_of_accounts set current_balance = null');
  // The receipt names no operating company, so it gets the default one. Its 60 is added to an
  // empty balance, which has to count as 0.
  const receipt = await createTransaction(books.receipt(null, 60));
  expect(receipt.operating_company_id).toBe(seller);
  expect(await held()).toEqual([60, -60]);
  await cancelTransaction(receipt.id);
  // In order: the seller's cash, the seller's receivable and the whole company's cash.
  expect([...(await held()), await books.balance(books.cash)]).toEqual([0, 0, 0]);
  // Sorted by balance and scope, so that the test doesn't depend on the order in which the two
  // scopes were written.
  const scopes = await sql(
    'select balance_scope, new_balance::int from coa_balance_audit where coa_id = $1 order by new_balance desc, balance_scope',
    [books.cash],
  );
  expect(scopes.map((move) => `${move.balance_scope} ${move.new_balance}`)).toEqual([
    'company 60',
    'operating_company 60',
    'company 0',
    'operating_company 0',
  ]);
});

// Without a condition the trigger refuses every insert, and the seller's balance stays at 0. With
// it, just the insert of a zero balance is refused, and the 60 still arrives.
test.each([
  ['itself', '', 0],
  ['as it was before', 'when (new.balance = 0)', 60],
])(
  "an operating company's balance that the backend refuses (%s) leaves the whole company's moved",
  async (_, refused, held) => {
    jest.spyOn(console, 'error').mockImplementation();
    const books = await openBooks();
    await sql('update companies set multi_entity_enabled = true where id = $1', [books.companyId]);
    const { id: seller } = await createOperatingCompany({ name: 'Teak', code: 'T', is_default: true });
    await sql(
      "create function refuse() returns trigger language plpgsql as $$ begin raise exception 'Closed'; end $$",
    );
    await sql(
      `create trigger refuse before insert on internal.coa_oc_balances for each row ${refused} execute function refuse()`,
    );
    await createTransaction(books.receipt(null, 60));
    // `cascade` also drops the trigger that uses the function.
    await sql('drop function refuse cascade');
    expect([await books.balance(books.cash), await getCOAOCBalance(books.cash, seller)]).toEqual([60, held]);
  },
);

test("a journal, an audit row, a balance or an order's status that the backend refuses keeps nobody from recording the money", async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const books = await openBooks();
  await sql(
    "create function refuse() returns trigger language plpgsql as $$ begin raise exception 'Closed'; end $$",
  );
  // Each trigger makes one consequence fail. The condition on `pg_trigger_depth` refuses a status
  // update that is sent directly, but lets one through that another trigger makes.
  for (const refused of [
    'insert on shadow_ledger_entries for each row',
    'insert on coa_balance_audit for each row',
    "update on chart_of_accounts for each row when (new.account_code = '1200')",
    'update of payment_status on sales_orders for each row when (pg_trigger_depth() = 0)',
  ])
    await sql(`create trigger refuse before ${refused} execute function refuse()`);
  await createTransaction(books.receipt(await books.order(60), 60));
  await sql('drop function refuse cascade');
  // The invoice and the receipt stand. With its ledger lines refused, no journal is left behind
  // without them.
  expect(
    await one(
      `select (select paid_amount from invoices where company_id = $1) as paid, (select count(*)::int from transactions where company_id = $1) as receipts,
        (select count(*)::int from shadow_journals where company_id = $1) as journals`,
      [books.companyId],
    ),
  ).toEqual({ paid: 60, receipts: 1, journals: 0 });
  // Cash has moved although the other account's update was refused: one balance doesn't hold back
  // the other.
  expect([await books.balance(books.cash), await books.balance(books.receivable)]).toEqual([60, 0]);
});

// `multi_entity_enabled` isn't switched on here, so a failing read of the operating companies must
// not stop the posting.
test('a company without operating companies records money also where their table cannot be read', async () => {
  const books = await openBooks();
  await sql('revoke select on operating_companies from anon');
  await createTransaction(books.receipt(null, 60));
  // Gives the right back for whatever runs later on the same database.
  await sql('grant select on operating_companies to anon');
  expect(await books.balance(books.cash)).toBe(60);
});
