/** @jest-environment ./backend/testing/environment.ts */
import { type Cut, cutNetwork, hurryRetries } from '@backend/testing/network';
import { one, openBooks, untilJournals } from '../testRows';
import { createTransaction } from './posting';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
});

const WHOLE = {
  receipts: 1,
  linked: 1,
  paid: 60,
  order: 'partial',
  cash: 60,
  receivable: -60,
  audits: 2,
  journals: 1,
};
const NOTHING = {
  receipts: 0,
  linked: 0,
  paid: 0,
  order: 'unpaid',
  cash: 0,
  receivable: 0,
  audits: 0,
  journals: 0,
};

type Books = Awaited<ReturnType<typeof openBooks>>;

async function state({ companyId, cash, receivable }: Books) {
  const counts = await one(
    `select
      (select count(*)::int from transactions where company_id = $1) as receipts,
      (select count(invoice_id)::int from transactions where company_id = $1) as linked,
      (select coalesce(sum(paid_amount), 0)::float from invoices where company_id = $1) as paid,
      (select payment_status from sales_orders where company_id = $1) as "order",
      (select current_balance::float from chart_of_accounts where id = $2) as cash,
      (select current_balance::float from chart_of_accounts where id = $3) as receivable,
      (select count(*)::int from coa_balance_audit where coa_id in ($2, $3)) as audits,
      (select count(*)::int from shadow_journals where company_id = $1) as journals`,
    [companyId, cash, receivable],
  );
  return counts;
}

/** Posts a customer's first receipt for an order while the network fails, and tells what is there afterwards. */
async function postWhile(when: Cut, isCut: (request: string) => boolean, isDown = () => false) {
  const books = await openBooks();
  const receipt = books.receipt(await books.order(100), 60);
  const networks = [cutNetwork(when, isCut), cutNetwork('before it is sent', isDown)];
  const refusal = await createTransaction(receipt).then(
    () => null,
    (error: Error) => error.message,
  );
  if (!refusal) await untilJournals(books.companyId, 1);
  for (const network of networks.reverse()) network.restore();
  return { books, receipt, refusal };
}

const nth = (request: string, count: number) => {
  let left = count;
  return (sent: string) => sent === request && --left === 0;
};

describe.each([
  ['GET transactions', 1],
  ['GET invoices', 1],
  ['POST invoices', 1],
  ['PATCH invoices', 1],
  ['POST transactions', 1],
  ['PATCH chart_of_accounts', 1],
  ['PATCH chart_of_accounts', 2],
  ['POST coa_balance_audit', 1],
  ['PATCH sales_orders', 1],
  ['POST shadow_journals', 1],
  ['POST shadow_ledger_entries', 1],
])('the network fails at %s (%i)', (request, count) => {
  test('when the answer gets lost, nothing is lost or doubled', async () => {
    const { books } = await postWhile('before its answer arrives', nth(request, count));
    expect(await state(books)).toEqual(WHOLE);
  });

  test('when the request gets lost, all is recorded or nothing', async () => {
    const { books, refusal } = await postWhile('before it is sent', nth(request, count));
    expect(await state(books)).toEqual(refusal ? NOTHING : WHOLE);
    expect(!!refusal).toBe(request === 'POST transactions');
  });
});

test.each<[string, Cut]>([
  ['GET transactions', 'before it is sent'],
  ['GET invoices', 'before it is sent'],
  ['PATCH invoices', 'before it is sent'],
  ['PATCH invoices', 'before its answer arrives'],
  ['POST transactions', 'before it is sent'],
  ['POST transactions', 'before its answer arrives'],
])(
  'gone from %s on, %s, the network loses and doubles nothing once the cashier tries again',
  async (last, when) => {
    let isDown = false;
    const isLast = (request: string) => {
      isDown = request === last;
      return isDown;
    };
    const { books, receipt, refusal } = await postWhile(when, isLast, () => isDown);
    expect(refusal).toBe('Failed to create transaction: Network request failed');
    await createTransaction(receipt);
    await untilJournals(books.companyId, 1);
    expect(await state(books)).toEqual(WHOLE);
  },
);
