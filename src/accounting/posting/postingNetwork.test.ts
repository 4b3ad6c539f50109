/** @jest-environment ./backend/testing/environment.ts */
import { AsyncLocalStorage } from 'node:async_hooks';
import { type Chance, chance } from '@backend/demo/chance';
import { type Cut, cutNetwork, holdBack, hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { AlreadyRecorded, NoAnswer } from '@/app/backend/commit/errors';
import { causeOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { roundToCents } from '@/ui/amounts/money';
import { createOperatingCompany } from '../entities/operatingCompanies';
import { one, openBooks } from '../testRows';
import { createTransaction } from './posting';
import { cancelTransaction, updateTransaction } from './transactionChanges';

/**
 * The request that carries a save's writes. Cutting or holding back this one alone lets the reads
 * that go before it through, so a save fails at its commit and not earlier.
 */
const COMMIT = 'POST rpc/commit_writes';
/**
 * With the first cut nothing has been recorded, with the second everything has. The one who saves
 * gets the same NoAnswer for both, so repeating the save has to come out right either way.
 */
const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];

let books: Awaited<ReturnType<typeof openBooks>>;
let order: string;

beforeAll(() => {
  for (const method of ['log', 'warn', 'error'] as const) jest.spyOn(console, method).mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
  books = await openBooks();
  order = await books.order(5000);
  // With several entities switched on, a posting moves the entity's balances beside the company's,
  // and expectBooksAt compares both. The default entity created next is the one that a receipt
  // falls to.
  await sql('update companies set multi_entity_enabled = true where id = $1', [books.companyId]);
  await createOperatingCompany({ name: 'Teak', code: 'T', is_default: true });
});

/** Every place in which the company's receipts are added up says this, and each receipt that stands has its whole journal. */
async function expectBooksAt(total: number) {
  // Receipts lower the receivable account, so its balances are negated to compare with the same
  // total. An entity without a balance row counts as 0. The audited changes to the cash account
  // must add up to twice the total, hence the halving.
  const found = await one(
    `select
      (select coalesce(sum(amount), 0) from transactions where company_id = $1 and status = 'completed')::float as received,
      (select coalesce(sum(paid_amount), 0) from invoices where company_id = $1)::float as paid,
      (select current_balance from chart_of_accounts where id = $2)::float as cash,
      (select -current_balance from chart_of_accounts where id = $3)::float as receivable,
      coalesce((select balance from internal.coa_oc_balances where coa_id = $2), 0)::float as "entity's cash",
      coalesce((select -balance from internal.coa_oc_balances where coa_id = $3), 0)::float as "entity's receivable",
      (select coalesce(sum(change_amount), 0) / 2 from coa_balance_audit where coa_id = $2)::float as audited`,
    [books.companyId, books.cash, books.receivable],
  );
  // The expected row is built from the names of the columns found, so each column has to equal the
  // total, and a failure names the one that strays.
  expect(found).toEqual(Object.fromEntries(Object.keys(found).map((name) => [name, total])));
  // Each row found is a fault. An order must show its invoice's status, and an invoice must have
  // been paid exactly what its completed transactions add up to. A transaction needs a debit and a
  // credit line that name a party, also after it is cancelled; the left join makes one without a
  // journal count 0 sides. The lines must carry its amount unless its notes say "edited", because
  // an edit leaves the journal as it was posted.
  const faults = await sql(
    `select 'invoice or order' as fault from invoices join sales_orders on sales_orders.id = sales_order_id
    where invoices.company_id = $1 and (payment_status <> invoices.status or paid_amount <> (
      select coalesce(sum(amount), 0) from transactions where invoice_id = invoices.id and status = 'completed'))
    union all
    select 'journal' from transactions posted
    left join shadow_journals journal on journal_number = 'SJ-' || transaction_number and journal.company_id = $1
    where posted.company_id = $1 and 2 <> (
      select count(distinct direction) from shadow_ledger_entries line
      where journal_id = journal.id and party_name is not null and (line.amount = posted.amount or posted.notes = 'edited'))`,
    [books.companyId],
  );
  expect(faults).toEqual([]);
}

/** Runs something without a network, which goes away before or after its commit. Answers its failure. */
async function withoutAnswer(when: Cut, run: () => Promise<unknown>) {
  const network = cutNetwork(when, (request) => request === COMMIT);
  // The failure is turned into a value, so that the network is restored before anything is
  // expected of it.
  const failure = await run().then(
    () => null,
    (error: Error) => error,
  );
  network.restore();
  expect(causeOf(failure, NoAnswer)).not.toBeNull();
}

describe.each(CUTS)('the network goes away %s', (when) => {
  test('while a colleague posts, and a receipt counts once', async () => {
    const receipt = books.receipt(order, 600);
    await withoutAnswer(when, () => createTransaction(receipt));
    await createTransaction(books.receipt(order, 30));
    // The same id is saved again with new notes. After the first cut this creates the row, after
    // the second it only rewords it; in both cases 600 + 30 = 630 stands.
    expect(await createTransaction({ ...receipt, notes: 'By post' })).toMatchObject({ notes: 'By post' });
    await expectBooksAt(630);
    await withoutAnswer(when, () => cancelTransaction(receipt.id));
    // If the cancellation had landed unheard, this one finds the row cancelled and must not take
    // the 600 back a second time.
    await cancelTransaction(receipt.id);
    await expectBooksAt(30);
  });
});

test('saved again with another amount: the new one counts if the first was not recorded, else the cashier is told', async () => {
  const [unsent, unanswered] = [books.receipt(order, 600), books.receipt(order, 70)];
  await withoutAnswer('before it is sent', () => createTransaction(unsent));
  // Nothing of the first save was recorded, so the same id may still carry other money. Only the
  // 650 counts.
  await createTransaction({ ...unsent, amount: 650 });
  await withoutAnswer('before its answer arrives', () => createTransaction(unanswered));
  const refusal = await createTransaction({ ...unanswered, amount: 75 }).catch((error) => error);
  expect(causeOf(refusal, AlreadyRecorded)).not.toBeNull();
  // 650 from the corrected receipt and 70 from the one that had landed; neither 600 nor 75 may
  // show up.
  await expectBooksAt(720);
});

test('the next cheque over the same amount never takes the place of one that landed unheard', async () => {
  const cheque = { ...books.receipt(order, 600), payment_method: 'cheque', reference_number: '000101' };
  await withoutAnswer('before its answer arrives', () => createTransaction(cheque));
  // Each variation keeps the id and the amount of the recorded cheque and changes one other thing,
  // which must be enough to refuse it.
  for (const next of [{ reference_number: '000102' }, { payment_method: 'card' }, { invoice_id: newId() }])
    expect(
      causeOf(await createTransaction({ ...cheque, ...next }).catch((error) => error), AlreadyRecorded),
    ).not.toBeNull();
  // Under an id of its own the second cheque is another payment, so 600 + 600 stands.
  await createTransaction({ ...cheque, id: newId(), reference_number: '000102' });
  await expectBooksAt(1200);
});

test('one posting saved from several phones at once, and one that the backend refuses, leave one receipt', async () => {
  const receipt = books.receipt(order, 600);
  await Promise.all([1, 2, 3].map(() => createTransaction(receipt)));
  // The account doesn't exist, so the whole posting fails, and its 5 may not be left in any
  // balance.
  await expect(createTransaction({ ...books.receipt(order, 5), account_id: newId() })).rejects.toThrow(
    'foreign key',
  );
  await expectBooksAt(600);
});

test('a request that arrives after its corrected successor does nothing', async () => {
  const receipt = books.receipt(order, 5000);
  const late = holdBack(COMMIT);
  const save = createTransaction(receipt);
  // The way is opened again as soon as the save has given up, or the corrected save below would be
  // held back too.
  await expect(save.finally(late.restore)).rejects.toThrow('No answer');
  await createTransaction({ ...receipt, amount: 500 });
  // The held commit of 5000 reaches the backend only now, when the row with 500 exists.
  await late.arrive();
  await expectBooksAt(500);
});

test.each([1, 2, 3, 4])('four cashiers post, edit and cancel through random gaps (seed %i)', async (seed) => {
  const orders = [order, await books.order(300)];
  // All four cashiers share one process and one network. This store tells the cutters whose
  // request they see, so each line fails by itself.
  const phone = new AsyncLocalStorage<{ draws: Chance; gap: number }>();
  const networks = CUTS.map((when) =>
    cutNetwork(when, () => {
      const line = phone.getStore();
      if (!line) return false;
      // A gap is counted down here only: after a gap of 2 is drawn, the next two requests seen
      // here are not sent, and the third may go through or draw a new gap. Requests made outside a
      // cashier's run are never cut.
      if (when === 'before it is sent' && line.gap-- > 0) return true;
      if (!line.draws.happens(0.1)) return false;
      line.gap = line.draws.whole(0, 7);
      return true;
    }),
  );
  // Repeats a save for as long as its answer is missing, and passes other failures on. The receipt
  // is made outside, so that each try carries the same id.
  const insist = async (save: (tries: number) => Promise<unknown>) => {
    for (let tries = 0; ; tries++) {
      try {
        return await save(tries);
      } catch (error) {
        if (!causeOf(error, NoAnswer)) throw error;
      }
    }
  };

  let total = 0;
  const cashier = async (draws: Chance) => {
    for (let turn = 0; turn < 4; turn++) {
      const receipt = books.receipt(orders[turn % 2] ?? null, draws.whole(100, 20_000) / 100);
      await insist((tries) => createTransaction({ ...receipt, description: `try ${tries}` }));
      const choice = draws.pick(['cancel', 'edit', 'keep', 'keep']);
      // What the receipt should add to the books in the end. Amounts drawn are at least 100 / 100
      // = 1, so 0 can stand for a cancelled one below.
      const amount =
        choice === 'cancel' ? 0 : choice === 'edit' ? draws.whole(100, 20_000) / 100 : receipt.amount;
      if (!amount) await insist(() => cancelTransaction(receipt.id));
      else if (choice === 'edit')
        await insist(() => updateTransaction(receipt.id, { amount, notes: 'edited' }));
      total += amount;
    }
  };
  // Network and cashier draw from separate chances, so the number of requests doesn't change which
  // amounts and choices a seed gives.
  await Promise.all(
    [1, 2, 3, 4].map((n) =>
      phone.run({ draws: chance(`line ${seed} ${n}`), gap: 0 }, () =>
        cashier(chance(`cashier ${seed} ${n}`)),
      ),
    ),
  );
  for (const network of networks.reverse()) network.restore();
  // Adding fractions drifts, as 0.1 + 0.2 gives 0.30000000000000004, and the comparison is exact.
  await expectBooksAt(roundToCents(total));
});
