/** @jest-environment ./backend/testing/environment.ts */
import { beforeFirst, cutNetwork, hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { createTransaction } from '../posting/posting';
import { openBooks } from '../testRows';
import { addPaymentToInvoice, handlePaymentForOrder } from './invoicePayments';
import { createInvoice } from './invoices';
import { generateSplitInvoices } from './splitInvoices';

const YEAR = new Date().getFullYear();

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
});

test('invoices created at once have numbers of their own, past those that the company has', async () => {
  const { companyId: company_id, order, receipt } = await openBooks();
  await insert('invoices', [
    { company_id, invoice_number: `INV-${YEAR}-00003`, created_at: '2020-01-01' },
    { company_id, invoice_number: `INV-${YEAR}-00001` },
  ]);
  const orders = await Promise.all([1, 2, 3, 4, 5, 6].map(order));
  await Promise.all(orders.map((id) => createTransaction(receipt(id, 1))));
  const invoices = await sql('select invoice_number from invoices where company_id = $1 order by 1', [
    company_id,
  ]);
  expect(invoices.map((invoice) => invoice.invoice_number)).toEqual(
    [1, 2, 3, 4, 5, 6, 7, 8].map((sequence) => `INV-${YEAR}-0000${sequence}`),
  );
});

test('numbers that were typed or imported stop no invoice, however many there are', async () => {
  const { companyId: company_id, order } = await openBooks();
  const have = (number: string | number, created_at?: string) => ({
    company_id,
    invoice_number: `INV-${YEAR}-${number}`,
    ...(created_at && { created_at }),
  });
  const next = () => createInvoice({ company_id, sales_order_id: null, subtotal: 1, total: 1 });
  await insert('invoices', [
    ...Array.from({ length: 1100 }, (_, n) => have(n + 2, '2020-01-01')),
    have('00005', '2020-01-02'),
    have('00012B'),
    have('٠٠٠١٢'),
  ]);
  expect(await next()).toMatchObject({ invoice_number: `INV-${YEAR}-01102` });
  await insert('invoices', [have('01104')]);
  await insert('invoices', [have('01103')]);
  expect(await next()).toMatchObject({ invoice_number: `INV-${YEAR}-01105` });

  // The backend draws from the same numbers.
  const [ready, split] = [await order(1), await order(1)];
  const lines = [ready, split].map((order_id) => ({ company_id, order_id, name: 'Chair', quantity: 1 }));
  await insert('sales_order_items', lines);
  await becomeReady(ready);
  await splitByBackend(split);
  expect(await next()).toMatchObject({ invoice_number: `INV-${YEAR}-01108` });
});

test('a number that the web application takes at the same moment is drawn again', async () => {
  const { companyId, order, receipt } = await openBooks();
  // Nobody sees its row until its transaction ends, which it does once the phone waits for it.
  const taking = sql(`do $$ begin
    insert into invoices (company_id, invoice_number) values ('${companyId}', 'INV-${YEAR}-00001');
    while not exists (select from pg_locks where not granted and pg_backend_pid() = any (pg_blocking_pids(pid))) loop
      perform pg_sleep(0.01);
    end loop;
  end $$`);
  const { invoice_id } = await createTransaction(receipt(await order(10), 10));
  await taking;
  expect(await sql('select invoice_number from invoices where id = $1', [invoice_id])).toEqual([
    { invoice_number: `INV-${YEAR}-00002` },
  ]);
});

test('an amount that was added to an invoice without an answer is added once, whatever others add', async () => {
  const { companyId: company_id } = await openBooks();
  const { id } = await createInvoice({ company_id, sales_order_id: null, subtotal: 100, total: 100 });
  await pressUnheard(() => addPaymentToInvoice(id, 10));
  await sql('update invoices set paid_amount = paid_amount + 5 where id = $1', [id]);
  await addPaymentToInvoice(id, 10);
  expect(await sql('select paid_amount from invoices where id = $1', [id])).toEqual([{ paid_amount: 15 }]);
});

test('cashiers who take the first money for an order at once make one invoice, which belongs to whoever sold it', async () => {
  const books = await openBooks();
  const order = await books.order(50);
  const seller = newId();
  await insert('users', [{ id: seller, company_id: books.companyId, email: 'sara@oasis.example' }]);
  await sql('update sales_orders set sales_representative_id = $2 where id = $1', [order, seller]);
  await Promise.all([10, 15, 25].map((amount) => createTransaction(books.receipt(order, amount))));
  expect(
    await sql('select paid_amount::int, status, created_by from invoices where sales_order_id = $1', [order]),
  ).toEqual([{ paid_amount: 50, status: 'paid', created_by: seller }]);
});

test("an order's first invoice that another cashier makes between two reads takes the money", async () => {
  const books = await openBooks();
  const order = await books.order(50);
  beforeFirst('GET sales_orders', () => createTransaction(books.receipt(order, 10)));
  expect(await handlePaymentForOrder(order, 15)).toMatchObject({
    isNew: false,
    invoice: { paid_amount: 25 },
  });
});

test('an invoice that the order gets in the last moment takes the money, also where the order itself stays as it was read', async () => {
  const { companyId: company_id, order, receipt } = await openBooks();
  const sales_order_id = await order(50);
  beforeFirst('POST rpc/commit_writes', () =>
    insert('invoices', [{ company_id, sales_order_id, invoice_number: 'INV-1', total: 50 }]),
  );
  await createTransaction(receipt(sales_order_id, 15));
  expect(
    await sql('select invoice_number, paid_amount::int from invoices where sales_order_id = $1', [
      sales_order_id,
    ]),
  ).toEqual([{ invoice_number: 'INV-1', paid_amount: 15 }]);
});

test('an order with several invoices of its own is not paid once the first of them is', async () => {
  const { companyId: company_id, order, receipt } = await openBooks();
  const orderId = await order(50);
  const invoice = { company_id, sales_order_id: orderId, total: 25 };
  await insert(
    'invoices',
    ['INV-1', 'INV-2'].map((invoice_number) => ({ ...invoice, invoice_number })),
  );
  await createTransaction(receipt(orderId, 25));
  expect(await sql('select payment_status from sales_orders where id = $1', [orderId])).toEqual([
    { payment_status: 'partial' },
  ]);
});

test('the money for an order that was cancelled meanwhile asks for no more', async () => {
  const books = await openBooks();
  const order = await books.order(50);
  await sql("update sales_orders set status = 'cancelled' where id = $1", [order]);
  await expect(handlePaymentForOrder(order, 10)).rejects.toThrow('cancelled');
  expect(await sql('select id from invoices where sales_order_id = $1', [order])).toEqual([]);
});

test("while the order's invoices can't be read, none is created", async () => {
  const books = await openBooks();
  const order = await books.order(50);
  const network = cutNetwork('before it is sent', (request) => request === 'GET invoices');
  await expect(handlePaymentForOrder(order, 10)).rejects.toThrow('Network request failed');
  await expect(
    createInvoice({ company_id: books.companyId, sales_order_id: order, subtotal: 1, total: 1 }),
  ).rejects.toThrow('Failed to create invoice: No answer');
  network.restore();
  expect(network.requests).not.toContain('POST rpc/commit_writes');
});

test('an order is split into an invoice for each company that sells a part of it', async () => {
  const { companyId, order, receipt } = await openBooks();
  const orderId = await order(500);
  const seller = newId();
  await sql('update companies set multi_entity_enabled = true where id = $1', [companyId]);
  await insert('operating_companies', [
    {
      id: seller,
      company_id: companyId,
      name: 'Teak',
      code: 'TK',
      invoice_prefix: 'TK',
      state: 'Kerala',
      // Of an earlier year, so the numbers begin again.
      current_fy_start: '2020-04-01',
      invoice_sequence: 7,
    },
  ]);
  const line = {
    company_id: companyId,
    order_id: orderId,
    name: 'Chair',
    quantity: 1,
    taxable_amount: 100,
    tax_amount: 5,
    final_price: 105,
  };
  await insert('sales_order_items', [
    { ...line, operating_company_id: seller, created_at: '2025-01-01' },
    { ...line, operating_company_id: null, created_at: '2025-01-02' },
    { ...line, operating_company_id: seller, created_at: '2025-01-03' },
  ]);
  const [ofSeller, ofNone] = await generateSplitInvoices(orderId);
  expect(ofSeller).toMatchObject({
    total: 210,
    tax_amount: 10,
    place_of_supply: 'Kerala',
    parent_sales_order_id: orderId,
  });
  expect(ofSeller?.invoice_number).toMatch(/^TK-\d{4}-00001$/);
  const [next] = await sql('select generate_oc_invoice_number($1) as number', [seller]);
  expect(next?.number).toMatch(/-00002$/);
  expect(ofNone).toMatchObject({
    total: 105,
    operating_company_id: null,
    invoice_number: `INV-${YEAR}-00001`,
  });

  // Two cashiers at once pay both, not the first one twice.
  await Promise.all([210, 210].map((amount) => createTransaction(receipt(orderId, amount))));
  expect(
    await sql('select paid_amount::int, status from invoices where parent_sales_order_id = $1', [orderId]),
  ).toEqual([
    { paid_amount: 210, status: 'paid' },
    { paid_amount: 210, status: 'paid' },
  ]);
  await expect(handlePaymentForOrder(orderId, 1)).rejects.toThrow(
    'All invoices for this order are already paid',
  );
});

const splitByBackend = (orderId: string) => sql('select split_order_to_invoices($1)', [orderId]);
const becomeReady = (orderId: string) =>
  sql("update sales_orders set status = 'ready' where id = $1", [orderId]);

test('an invoice that the backend makes belongs to whoever sold, too', async () => {
  const { companyId: company_id, order } = await openBooks();
  const [seller, ready, split] = [newId(), await order(1), await order(1)];
  await insert('users', [{ id: seller, company_id, email: 'omar@oasis.example' }]);
  await sql('update sales_orders set sales_representative_id = $2 where company_id = $1', [
    company_id,
    seller,
  ]);
  const lines = [ready, split].map((order_id) => ({ company_id, order_id, name: 'Chair', quantity: 1 }));
  await insert('sales_order_items', lines);
  await becomeReady(ready);
  await splitByBackend(split);
  expect(await sql('select created_by from invoices where company_id = $1', [company_id])).toEqual([
    { created_by: seller },
    { created_by: seller },
  ]);
});

test('the invoices into which the backend splits a discounted order add up', async () => {
  const { companyId: company_id, order } = await openBooks();
  const order_id = await order(199.5);
  await sql('update companies set multi_entity_enabled = true where id = $1', [company_id]);
  const line = { company_id, order_id, name: 'Chair', quantity: 1, discount_amount: 10 };
  await insert('sales_order_items', [
    { ...line, taxable_amount: 90, tax_amount: 4.5, final_price: 94.5 },
    { ...line, taxable_amount: 100, tax_amount: 5, final_price: 105 },
  ]);
  await Promise.all([splitByBackend(order_id), splitByBackend(order_id)]);
  expect(
    await sql(
      `select subtotal::float, invoices.discount_amount::float, invoices.tax_amount::float, total::float, payment_status
       from invoices join sales_orders sold on sold.id = parent_sales_order_id where sold.id = $1`,
      [order_id],
    ),
  ).toEqual([
    { subtotal: 210, discount_amount: 20, tax_amount: 9.5, total: 199.5, payment_status: 'unpaid' },
  ]);
});

test.each([
  ['the backend splits it', splitByBackend],
  ['it becomes ready', becomeReady],
  [
    'its draft is issued',
    async (sales_order_id: string) => {
      await sql(
        `insert into invoices (company_id, sales_order_id, invoice_number, status)
         select company_id, id, 'INV-1', 'draft' from sales_orders where id = $1`,
        [sales_order_id],
      );
      await becomeReady(sales_order_id);
    },
  ],
])('an order over nothing is paid once %s', async (_, invoice) => {
  const { companyId: company_id, order } = await openBooks();
  const order_id = await order(0);
  await sql('update companies set multi_entity_enabled = true where id = $1', [company_id]);
  await insert('sales_order_items', [{ company_id, order_id, name: 'Chair', quantity: 1 }]);
  await invoice(order_id);
  expect(
    await sql(
      `select invoices.status, payment_status from invoices join sales_orders sold
       on sold.id in (sales_order_id, parent_sales_order_id) where sold.id = $1`,
      [order_id],
    ),
  ).toEqual([{ status: 'paid', payment_status: 'paid' }]);
});
