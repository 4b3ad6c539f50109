/** @jest-environment ./backend/testing/environment.ts */
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { AISHA, BORIS, COMPANY, insertShowroom, OMAR, OTHER_COMPANY, SARA } from '@/quotes/testRows';
import { deleteSalesOrder, fetchSalesOrderById, fetchSalesOrders, updateOrderStatus } from './orders';

/**
 * `number` is also the day in `created_at`, so it must be a single digit, and a higher number
 * means a newer order. `fields` comes last and replaces the defaults.
 */
const order = (number: string, fields: object = {}) => ({
  id: newId(),
  company_id: COMPANY,
  order_number: number,
  order_date: '2026-03-02',
  customer_id: AISHA,
  status: 'confirmed',
  grand_total: 1000,
  created_by: SARA,
  created_at: `2026-03-0${number}T08:00:00Z`,
  ...fields,
});

/**
 * The only order dated before 2 March, which the case "from a day on" relies on.
 */
const first = order('1', { order_date: '2026-03-01' });
/**
 * Taken by Omar but looked after by Sara, so it has to appear in her scope although she didn't
 * create it.
 */
const second = order('2', { customer_id: BORIS, created_by: OMAR, sales_representative_id: SARA });
const third = order('3', { created_by: OMAR, status: 'ready' });

// The third order gets two equal lines and two invoices with 600 and 500 paid, which is 1100
// against its total of 1000.
beforeAll(async () => {
  await insertShowroom();
  await insert('sales_orders', [first, second, third]);
  const line = { company_id: COMPANY, order_id: third.id, name: 'Sofa', quantity: 1 };
  await insert('sales_order_items', [line, line]);
  const invoice = { company_id: COMPANY, sales_order_id: third.id, customer_id: AISHA, total: 600 };
  await insert('invoices', [
    { ...invoice, invoice_number: 'INV-1', paid_amount: 600 },
    { ...invoice, invoice_number: 'INV-2', paid_amount: 500 },
  ]);
});

// The last column lists the order numbers as they come back, so each case checks the sorting as
// well as the filter. A search of nothing but marks has to act like no search, and a page past the
// end has to be empty rather than fail.
test.each([
  ['newest first', {}, '3 2 1'],
  ['by the phone of a customer', { search: '555 0100' }, '2'],
  ['by e-mail', { search: 'aisha@home' }, '3 1'],
  ['by number', { search: '3' }, '3'],
  ['by number in Arabic digits', { search: '٣' }, '3'],
  ['by nothing but marks', { search: ',(%)' }, '3 2 1'],
  ['by status', { status: 'ready' }, '3'],
  ['of one salesperson, by name', { scopeUserId: SARA, search: 'Aisha' }, '1'],
  ['of one salesperson, taken or looked after', { scopeUserId: SARA, status: 'all' }, '2 1'],
  ['from a day on', { dateFrom: '2026-03-02' }, '3 2'],
  ['the second page', { page: 2, pageSize: 2 }, '1'],
  ['past the end', { page: 5, pageSize: 2 }, ''],
])('the list: %s', async (_, options, found) => {
  const { data } = await fetchSalesOrders({ companyId: COMPANY, ...options });
  expect(data.map(({ order_number }) => order_number).join(' ')).toBe(found);
});

// Three orders at two a page make two pages, and the first page holds the third and the second
// order.
test('the list tells lines and money received, also when more came than was owed', async () => {
  const { data, total, totalPages } = await fetchSalesOrders({ companyId: COMPANY, pageSize: 2 });
  expect([total, totalPages]).toEqual([3, 2]);
  expect(data).toMatchObject([
    {
      items_count: 2,
      total_paid: 1100,
      balance_due: -100,
      created_by_user: { name: 'Omar' },
      sales_rep: null,
    },
    { items_count: 0, total_paid: 0, balance_due: 1000, sales_rep: { name: 'Sara' } },
  ]);
});

// `seen` is kept on purpose after the first move. It still says "confirmed" while the row says
// "processing", so the second move must be refused.
test('an order moves on only from the status that the user saw', async () => {
  const seen = await fetchSalesOrderById(first.id, COMPANY);
  if (!seen) throw new Error('no order');
  expect(await updateOrderStatus(seen, 'processing')).toMatchObject({
    status: 'processing',
    updated_by: null,
  });
  await expect(updateOrderStatus(seen, 'on_hold')).rejects.toThrow('has moved to "Processing"');
  expect(await fetchSalesOrderById(first.id, OTHER_COMPANY)).toBeNull();
  // This works where the stale copy failed, because `deleteSalesOrder` reads the order anew. The
  // row must still be there afterwards, only cancelled.
  await deleteSalesOrder(first.id, COMPANY);
  expect(await sql('select status from sales_orders where id = $1', [first.id])).toEqual([
    { status: 'cancelled' },
  ]);
});
