/** @jest-environment ./backend/testing/environment.ts */
import { AsyncLocalStorage } from 'node:async_hooks';
import { type Chance, chance } from '@backend/demo/chance';
import {
  afterFirst,
  type Cut,
  cutNetwork,
  holdBack,
  hurryRetries,
  interfere,
} from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { newId } from '@/app/backend/ids';
import { finishOwedWork } from '@/app/backend/once/owedWork';
import { watchOwedWork } from '@/app/backend/once/watchOwedWork';
import { AlreadyRecorded } from '@/app/backend/writing/insertFromForm';
import { PerhapsWritten } from '@/app/backend/writing/insertOnce';
import { toCents } from '@/ui/amounts/money';
import { createOperatingCompany } from '../entities/operatingCompanies';
import { one, openBooks } from '../testRows';
import { settlePosting } from './attempts';
import { createTransaction } from './posting';
import { cancelTransaction, updateTransaction } from './transactionChanges';

const FINISHERS = { posting: settlePosting };
const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];

let books: Awaited<ReturnType<typeof openBooks>>;
let order: string;

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
  await AsyncStorage.clear();
  books = await openBooks();
  order = await books.order(5000);
  await sql('update companies set multi_entity_enabled = true where id = $1', [books.companyId]);
  await createOperatingCompany({ name: 'Teak', code: 'T', is_default: true });
});

const owed = async () => (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith('owed-work'));
const aMoment = () => new Promise((resolve) => setTimeout(resolve, 500));

async function untilNothingIsOwed() {
  const watch = watchOwedWork(FINISHERS);
  while ((await owed()).length) await aMoment();
  watch.stop();
}

/** Every place in which the company's receipts are added up. */
const sums = () =>
  one(
    `select
      (select coalesce(sum(amount), 0) from transactions where company_id = $1 and status = 'completed')::float as received,
      (select coalesce(sum(paid_amount), 0) from invoices where company_id = $1)::float as paid,
      (select current_balance from chart_of_accounts where id = $2)::float as cash,
      (select -current_balance from chart_of_accounts where id = $3)::float as receivable,
      coalesce((select balance from coa_oc_balances where coa_id = $2), 0)::float as "entity's cash",
      coalesce((select -balance from coa_oc_balances where coa_id = $3), 0)::float as "entity's receivable",
      (select coalesce(sum(change_amount), 0) / 2 from coa_balance_audit where coa_id = $2)::float as audited`,
    [books.companyId, books.cash, books.receivable],
  );

/** Every sum is this one, each order follows its invoice, and each receipt that stands has its whole journal. */
async function expectBooksAt(total: number) {
  const found = await sums();
  expect(found).toEqual(Object.fromEntries(Object.keys(found).map((name) => [name, total])));
  const faults = await sql(
    `select 'invoice or order' as fault from invoices join sales_orders on sales_orders.id = sales_order_id
    where invoices.company_id = $1 and (payment_status <> invoices.status or paid_amount <> (
      select coalesce(sum(amount), 0) from transactions where invoice_id = invoices.id and status = 'completed'))
    union all
    select 'journal' from transactions posted
    left join shadow_journals journal on journal_number = 'SJ-' || transaction_number and journal.company_id = $1
    where posted.company_id = $1 and (posted.status = 'completed' or journal.id is not null) and 2 <> (
      select count(distinct direction) from shadow_ledger_entries line
      where journal_id = journal.id and party_name is not null and (line.amount = posted.amount or posted.notes = 'edited'))`,
    [books.companyId],
  );
  expect(faults).toEqual([]);
}

const nth = (request: string, count: number) => {
  let left = count;
  return (sent: string) => sent === request && --left === 0;
};

/** Runs something while the network goes away at a request and stays away. Answers its failure, if any. */
async function withGapFrom(when: Cut, isLast: (request: string) => boolean, run: () => Promise<unknown>) {
  let isDown = false;
  const last = cutNetwork(when, (request) => {
    isDown ||= isLast(request);
    return isDown;
  });
  const rest = cutNetwork('before it is sent', () => isDown);
  const failure = await run().then(
    () => null,
    (error: Error) => error,
  );
  // The journal follows the answer.
  while (!isDown) await aMoment();
  await finishOwedWork(FINISHERS);
  rest.restore();
  last.restore();
  return failure;
}

const BALANCE_WRITES: [string, number][] = [
  ['PATCH chart_of_accounts', 1],
  ['PATCH chart_of_accounts', 2],
  ['POST rpc/update_coa_oc_balance_once', 1],
  ['POST rpc/update_coa_oc_balance_once', 2],
  ['POST coa_balance_audit', 1],
  ['POST coa_balance_audit', 2],
  ['PATCH invoices', 1],
  ['PATCH sales_orders', 1],
];
const POSTING_REQUESTS: [string, number][] = [
  ...BALANCE_WRITES,
  ['GET sales_orders', 1],
  ['POST invoices', 1],
  ['POST transactions', 1],
  ['GET customers', 1],
  ['POST shadow_journals', 1],
  ['POST shadow_ledger_entries', 1],
];

describe.each(CUTS)('a request is cut %s', (when) => {
  test.each(POSTING_REQUESTS)('at %s (%i), and a colleague posts before the next', async (request, count) => {
    let colleague: Promise<unknown> | undefined;
    const network = interfere(when, nth(request, count), () => {
      colleague = createTransaction(books.receipt(order, 30));
      return colleague;
    });
    await createTransaction(books.receipt(order, 600));
    await untilNothingIsOwed();
    network.restore();
    expect(colleague).toBeDefined();
    await expectBooksAt(630);
  });

  test.each(POSTING_REQUESTS)(
    'at %s (%i) for long; a colleague posts, and who saw a failure adds a note and saves again',
    async (request, count) => {
      const receipt = books.receipt(order, 600);
      const failure = await withGapFrom(when, nth(request, count), () => createTransaction(receipt));
      await createTransaction(books.receipt(order, 30));
      if (failure) {
        expect(failure.message).toBe('Failed to create transaction: Network request failed');
        expect(failure instanceof PerhapsWritten).toBe(request === 'POST transactions');
        const saved = await createTransaction({ ...receipt, notes: 'By post' });
        expect(saved).toMatchObject({ id: receipt.id, notes: 'By post' });
      }
      await untilNothingIsOwed();
      await expectBooksAt(630);
    },
  );

  test.each([...BALANCE_WRITES, ['PATCH transactions', 1] as [string, number]])(
    'at %s (%i) of a cancel for long, and a colleague posts',
    async (request, count) => {
      const { id } = await createTransaction(books.receipt(order, 600));
      await untilNothingIsOwed();
      // The cancel's own moves begin after the posting's have been gone through, which end with a look at the journal.
      let isOwn = request === 'PATCH transactions';
      const isChosen = nth(request, count);
      const isLast = (sent: string) => {
        isOwn ||= sent === 'GET shadow_journals';
        return isOwn && isChosen(sent);
      };
      const failure = await withGapFrom(when, isLast, () => cancelTransaction(id));
      await createTransaction(books.receipt(order, 30));
      if (failure) await cancelTransaction(id);
      await untilNothingIsOwed();
      await expectBooksAt(30);
    },
  );
});

test.each([
  ['POST transactions', 'before its answer arrives'],
  ['POST coa_balance_audit', 'before it is sent'],
] as const)(
  'a receipt that stopped at %s is cancelled elsewhere before its phone is back',
  async (request, when) => {
    const receipt = books.receipt(order, 600);
    await withGapFrom(when, nth(request, 1), () => createTransaction(receipt));
    await cancelTransaction(receipt.id);
    await expectBooksAt(0);
    await untilNothingIsOwed();
    await expectBooksAt(0);
    await expect(createTransaction(receipt)).rejects.toThrow('has been cancelled since');
  },
);

test('saved again with another amount: the new one counts if the first was not recorded, else the cashier is told', async () => {
  const [unsent, unanswered] = [books.receipt(order, 600), books.receipt(order, 70)];
  await withGapFrom('before it is sent', nth('POST transactions', 1), () => createTransaction(unsent));
  await createTransaction({ ...unsent, amount: 650 });
  await withGapFrom('before its answer arrives', nth('POST transactions', 1), () =>
    createTransaction(unanswered),
  );
  const refusal = await createTransaction({ ...unanswered, amount: 75 }).catch((error) => error);
  expect(refusal).toBeInstanceOf(AlreadyRecorded);
  expect(refusal.message).toMatch(/^This was already recorded as RCT-\d{8} for AED 70.00\./);
  await untilNothingIsOwed();
  await expectBooksAt(720);
});

test('the next cheque over the same amount never takes the place of one that landed unheard', async () => {
  const cheque = { ...books.receipt(order, 600), payment_method: 'cheque', reference_number: '000101' };
  await withGapFrom('before its answer arrives', nth('POST transactions', 1), () =>
    createTransaction(cheque),
  );
  for (const next of [{ reference_number: '000102' }, { payment_method: 'card' }])
    await expect(createTransaction({ ...cheque, ...next })).rejects.toThrow(AlreadyRecorded);
  await createTransaction({ ...cheque, id: newId(), reference_number: '000102' });
  await untilNothingIsOwed();
  await expectBooksAt(1200);
});

test('saved again while the first save is still on the last open invoice, a receipt does not miss it', async () => {
  await insert(
    'invoices',
    [
      { invoice_number: 'A', total: 4400, paid_amount: 4400, status: 'paid' },
      { invoice_number: 'B', total: 600, paid_amount: 0, status: 'unpaid' },
    ].map((share) => ({ ...share, company_id: books.companyId, parent_sales_order_id: order })),
  );
  const receipt = books.receipt(order, 600);
  await withGapFrom('before it is sent', nth('POST transactions', 1), () => createTransaction(receipt));
  const network = cutNetwork('before it is sent', nth('POST landed_changes', 1));
  await createTransaction(receipt).catch(() => createTransaction(receipt));
  network.restore();
  await untilNothingIsOwed();
  expect(
    await one(
      'select invoice_number, paid_amount::float from transactions join invoices on invoices.id = invoice_id where transactions.id = $1',
      [receipt.id],
    ),
  ).toEqual({ invoice_number: 'B', paid_amount: 600 });
});

test('one posting saved from several phones at once, and one that the backend refuses, leave one receipt', async () => {
  const receipt = books.receipt(order, 600);
  await Promise.all([receipt, receipt, receipt].map(createTransaction));
  await expect(createTransaction({ ...books.receipt(order, 5), account_id: newId() })).rejects.toThrow(
    'foreign key',
  );
  await untilNothingIsOwed();
  await expectBooksAt(600);
});

test('a save that was given up comes off invoice and order, also when its row arrives late', async () => {
  const late = holdBack('POST transactions');
  const save = createTransaction(books.receipt(order, 5000));
  await expect(save.finally(late.restore)).rejects.toThrow(PerhapsWritten);
  await createTransaction(books.receipt(order, 30));
  await untilNothingIsOwed();
  expect(await late.arrive()).toBe(409);
  await expectBooksAt(30);
});

test.each([
  ['can only be read', '25006'],
  ['is locked', '55P03'],
])('a receipt comes off its invoice again when the database %s in the middle', async (_, code) => {
  await sql(`create function refuse() returns trigger language plpgsql as $$
    begin raise exception 'Not now' using errcode = '${code}'; end $$`);
  afterFirst('PATCH invoices', () =>
    sql(`create trigger aa_refuse before insert on transactions for each row execute function refuse();
      create trigger aa_refuse before insert on landed_changes for each row execute function refuse()`),
  );
  await expect(createTransaction(books.receipt(order, 600))).rejects.toThrow('Not now');
  expect(await finishOwedWork(FINISHERS)).toBe(false);
  expect(await sums()).toMatchObject({ paid: 600, received: 0 });
  await sql('drop function refuse cascade');
  await untilNothingIsOwed();
  await expectBooksAt(0);
});

test('an app that was ended in the middle finishes at its next start, for the signed-in company only', async () => {
  const { fetch } = globalThis;
  await new Promise<void>((ended) => {
    globalThis.fetch = (input, init) =>
      String(input).includes('coa_balance_audit') ? new Promise(() => ended()) : fetch(input, init);
    // The request that hangs must not keep the test's process waiting for its time limit.
    const { setTimeout: wait } = globalThis;
    const timers = jest.spyOn(globalThis, 'setTimeout');
    timers.mockImplementation(((run: () => void, ms = 0) =>
      wait(ms < 10_000 ? run : () => {}, ms < 10_000 ? ms : 0)) as typeof setTimeout);
    void createTransaction(books.receipt(order, 600));
  });
  jest.mocked(setTimeout).mockRestore();
  globalThis.fetch = fetch;

  const storage = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  jest.resetModules();
  await require('@react-native-async-storage/async-storage').multiSet(storage);
  const startFor = (companyId: string) => {
    require('@/app/backend/client').setCompanyContext(companyId);
    return require('@/app/backend/once/owedWork').finishOwedWork({
      posting: require('./attempts').settlePosting,
    });
  };
  await startFor(newId());
  expect(await sums()).toMatchObject({ cash: 600, receivable: 0 });
  await startFor(books.companyId);
  await expectBooksAt(600);
});

test.each([1, 2, 3, 4])('four cashiers post, edit and cancel through random gaps (seed %i)', async (seed) => {
  const orders = [order, await books.order(300)];
  const phone = new AsyncLocalStorage<{ draws: Chance; gap: number }>();
  const networks = CUTS.map((when) =>
    cutNetwork(when, () => {
      const line = phone.getStore();
      if (!line) return false;
      if (when === 'before it is sent' && line.gap-- > 0) return true;
      if (!line.draws.happens(0.04)) return false;
      line.gap = line.draws.whole(0, 7);
      return true;
    }),
  );
  const insist = async (save: (tries: number) => Promise<unknown>) => {
    for (let tries = 0; ; tries++) {
      try {
        return await save(tries);
      } catch (error) {
        if (!/Network request failed|Others are changing|earlier try/.test(String(error))) throw error;
      }
    }
  };

  let total = 0;
  const cashier = async (draws: Chance) => {
    for (let turn = 0; turn < 4; turn++) {
      const receipt = books.receipt(orders[turn % 2] ?? null, draws.whole(100, 20_000) / 100);
      await insist((tries) => createTransaction({ ...receipt, description: `try ${tries}` }));
      const choice = draws.pick(['cancel', 'edit', 'keep', 'keep']);
      const amount =
        choice === 'cancel' ? 0 : choice === 'edit' ? draws.whole(100, 20_000) / 100 : receipt.amount;
      if (!amount) await insist(() => cancelTransaction(receipt.id));
      else if (choice === 'edit')
        await insist(() => updateTransaction(receipt.id, { amount, notes: 'edited' }));
      total += amount;
    }
  };
  await Promise.all(
    [1, 2, 3, 4].map((n) =>
      phone.run({ draws: chance(`line ${seed} ${n}`), gap: 0 }, () =>
        cashier(chance(`cashier ${seed} ${n}`)),
      ),
    ),
  );
  for (const network of networks.reverse()) network.restore();
  await untilNothingIsOwed();
  await expectBooksAt(toCents(total));
});

describe('on a backend that remembers no changes', () => {
  beforeAll(async () => {
    for (const table of ['transactions', 'invoices', 'chart_of_accounts']) {
      await sql(`alter table ${table} drop column change_id cascade`);
    }
    await sql('drop table landed_changes');
    await sql('drop function update_coa_oc_balance_once');
  });

  describe.each(CUTS)('a long gap begins %s', (when) => {
    test.each([
      'PATCH invoices',
      'POST transactions',
      'PATCH chart_of_accounts',
      'POST rpc/update_coa_oc_balance',
      'POST shadow_journals',
    ])('at %s', async (request) => {
      const receipt = books.receipt(order, 600);
      if (await withGapFrom(when, nth(request, 1), () => createTransaction(receipt)))
        await createTransaction(receipt);
      await untilNothingIsOwed();
      await expectBooksAt(600);
      await cancelTransaction(receipt.id);
      await expectBooksAt(0);
    });
  });
});
