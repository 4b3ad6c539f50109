/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { utcToday } from '@/app/company/tenantClock';
import { AISHA, BORIS, COMPANY, insertShowroom, OMAR, OTHER_COMPANY, SARA } from '@/quotes/testRows';
import type { CustomerSegment } from '../records';
import { listSegment, SEGMENT_LOOKS } from '../segments';
import {
  fetchAllCustomersWithBalance,
  fetchCustomerById,
  fetchCustomerStats,
  fetchCustomers,
} from './customerFigures';
import { countCustomers, listCustomers } from './customerList';
import { fetchSalesRepWorkers } from './customerLookups';
import { fetchCustomerOrders } from './customerOrders';
import { findCustomerIds, findCustomersByPhone, searchCustomers } from './customerSearch';
import { createCustomer, deleteCustomer, updateCustomer } from './customers';

const company_id = COMPANY;
const names = (rows: { name: string }[]) => rows.map(({ name }) => name).join(', ');

beforeAll(async () => {
  await insertShowroom();
  await sql("update customers set phone = '04 333 4455' where id = $1", [BORIS]);
  await insert('customers', [
    {
      company_id,
      name: '100% Oak',
      company_name: 'Palm Hotels',
      created_by: SARA,
      status: 'lead',
      phone: '٠٤٣٣٣٢٢١١',
      alternate_phone: '04-333-2211',
    },
    { company_id, name: 'Gone_away', assigned_sales_rep_id: SARA, is_deleted: true, phone: '0505550199' },
  ]);
  const order = {
    id: newId(),
    company_id,
    customer_id: AISHA,
    order_number: '1',
    grand_total: 700,
    status: 'confirmed',
  };
  await insert('sales_orders', [order, { ...order, id: newId(), order_number: '2', status: 'cancelled' }]);
  await insert('invoices', [
    { company_id, customer_id: AISHA, sales_order_id: order.id, invoice_number: '1', total: 700 },
  ]);
});
beforeEach(() => setCompanyContext(COMPANY));

test.each([
  [{ search: '  ' }, '100% Oak, Aisha Rahman, Boris Novak, Gone_away'],
  [{ search: '%' }, '100% Oak'],
  [{ search: '_' }, 'Gone_away'],
  [{ search: '\\' }, ''],
  [{ search: 'aisha,rah' }, 'Aisha Rahman'],
  [{ search: 'palm hotels' }, '100% Oak'],
  [{ search: 'aisha\0rah' }, 'Aisha Rahman'],
  [{ search: '+971 50 555 0199' }, 'Aisha Rahman, Gone_away'],
  [{ search: '٠٥٠ ٥٥٥ ٠١٩٩' }, 'Aisha Rahman, Gone_away'],
  [{ search: '0971 4 333 4455' }, 'Boris Novak'],
  [{ search: '050 555 01' }, 'Gone_away'],
  // Its last eight digits stand in both numbers, with others between them.
  [{ search: '055 555 0199' }, ''],
  [{ search: '550199' }, 'Gone_away'],
  [{ search: '٠٤٣٣٣٢٢١١' }, '100% Oak'],
  [{ search: '', ownerId: SARA }, '100% Oak, Gone_away'],
  [{ search: 'oak', ownerId: OMAR }, ''],
])('the list for %j', async (asked, expected) => {
  const question = { companyId: COMPANY, ...asked };
  const rows = await listCustomers(question, { offset: 0, limit: 30 });
  expect([names(rows), await countCustomers(question)]).toEqual([expected, rows.length]);
});

test('a search without end finds nobody', async () =>
  expect(await countCustomers({ companyId: COMPANY, search: 'aisha'.repeat(4000) })).toBe(0));

test.each([
  ['050-5550199', 'Aisha Rahman'],
  ['333 2211', '100% Oak'],
  ['+ 555-01', ''],
  // Its digits stand in Aisha's number too, with others between them.
  ['505 509 9', ''],
])('the number %s finds "%s"', async (phone, expected) => {
  expect(names(await findCustomersByPhone(COMPANY, phone))).toBe(expected);
});

test('among the customers found for a session, who came last stands first', async () => {
  await sql("update customers set last_visit_date = '2026-01-01' where id = $1", [BORIS]);
  expect((await searchCustomers(COMPANY, 'a'))[0]).toMatchObject({ id: BORIS });
});

test('figures leave out cancelled orders and deleted customers, and fail rather than read 0', async () => {
  const aisha = { id: AISHA, total_orders: 1, total_spent: 700, outstanding_balance: 700 };
  expect(await fetchCustomerById(AISHA)).toMatchObject(aisha);
  expect(await fetchCustomers({ companyId: COMPANY, search: 'aisha', status: 'all' })).toMatchObject({
    data: [aisha],
    total: 1,
  });
  expect(await fetchCustomers({ companyId: COMPANY, page: 3, pageSize: 2 })).toMatchObject({
    data: [],
    total: 3,
    totalPages: 2,
  });
  expect(await fetchCustomerStats(COMPANY)).toMatchObject({
    total_customers: 3,
    active_customers: 2,
    leads: 1,
  });
  expect((await fetchCustomerOrders(AISHA)).flatMap(({ invoices }) => invoices)).toEqual([
    { paid_amount: 0, balance_due: 700 },
  ]);

  const network = cutNetwork('before it is sent', (request) => request === 'GET sales_orders');
  await expect(fetchCustomerById(AISHA)).rejects.toThrow('Failed to fetch sales orders');
  network.restore();
});

test('customers and balances are not cut at 1,000', async () => {
  await sql(
    `with added as (insert into customers (company_id, name) select $1, 'Same' from generate_series(1, 1001) returning id)
     insert into invoices (company_id, customer_id, invoice_number, total) select $1, id, id, 5 from added`,
    [OTHER_COMPANY],
  );
  const all = await fetchAllCustomersWithBalance(OTHER_COMPANY);
  expect(all.filter(({ outstanding_balance }) => outstanding_balance === 5)).toHaveLength(1001);
});

test("another company's customer can be neither read nor changed", async () => {
  setCompanyContext(OTHER_COMPANY);
  expect(await fetchCustomerById(BORIS)).toBeNull();
  await expect(updateCustomer(BORIS, { name: 'X' })).rejects.toThrow('Failed to update customer');
  await deleteCustomer(BORIS);
  expect(await sql('select name, is_deleted from customers where id = $1', [BORIS])).toEqual([
    { name: 'Boris Novak', is_deleted: false },
  ]);
});

test('a change writes only what it holds', async () => {
  const made = await createCustomer({
    company_id,
    name: 'Zed',
    email: 'z@x.example',
    city: 'Dubai',
    payment_terms_days: 0,
  });
  expect(made).toMatchObject({ payment_terms_days: 30, source: 'direct' });
  expect(await updateCustomer(made.id, { email: null, payment_terms_days: 0 })).toMatchObject({
    email: null,
    city: 'Dubai',
    payment_terms_days: 0,
  });
  await deleteCustomer(made.id, SARA);
  expect(await fetchCustomerById(made.id)).toMatchObject({ is_deleted: true, updated_by: SARA });
});

test('a worker without an account is offered by code', async () => {
  await insert('wos_workers', [
    { company_id, employee_code: 'E2', first_name: 'Ali' },
    { company_id, employee_code: 'E1', first_name: 'S', user_id: SARA },
  ]);
  expect(await fetchSalesRepWorkers(COMPANY)).toMatchObject([
    { display_name: 'Sara', has_app_access: true },
    { display_name: 'E2', has_app_access: false, department_name: null },
  ]);
});

test('asked for a segment, the backend leaves out nobody who is in it, and does not send everybody', async () => {
  await sql(
    `insert into customers (company_id, name, total_orders, total_spent, last_order_date, is_blacklisted)
     select $1, 'Sorted', orders, spent, $2::date - days, barred
     from unnest('{0,1}'::int[]) orders, unnest('{50000,50001}'::int[]) spent, unnest('{null,90,91}'::int[]) days,
       unnest('{true,false}'::bool[]) barred`,
    [COMPANY, utcToday()],
  );
  const read = (segment?: CustomerSegment) =>
    listCustomers({ companyId: COMPANY, search: 'sorted' }, { offset: 0, limit: 30 }, segment);
  const all = await read();
  for (const segment of Object.keys(SEGMENT_LOOKS) as CustomerSegment[]) {
    const members = all.filter((customer) => listSegment(customer) === segment);
    const sent = await read(segment);
    expect(members).not.toEqual([]);
    expect(sent).toEqual(expect.arrayContaining(members));
    expect(sent.length).toBeLessThan(all.length);
  }
});

test('a backend without the column of barred customers still lists a segment', async () => {
  await sql('alter table customers drop column is_blacklisted');
  const question = { companyId: COMPANY, search: 'oak' };
  expect(names(await listCustomers(question, { offset: 0, limit: 30 }, 'blacklisted'))).toBe('100% Oak');
});

test('of 201 namesakes, those with the newest quotes or orders are found', async () => {
  const ids = Array.from({ length: 201 }, newId);
  const january = (day: number) => new Date(Date.UTC(2020, 0, day)).toISOString();
  await insert(
    'customers',
    ids.map((id, day) => ({ id, company_id, name: 'Namesake', created_at: january(day) })),
  );
  // Who has been a customer the longest bought last.
  const bought = ids.map((customer_id, day) => ({ company_id, customer_id, created_at: january(300 - day) }));
  await insert(
    'quotes',
    bought.map((quote) => ({ ...quote, quote_number: quote.customer_id })),
  );
  await insert(
    'sales_orders',
    bought.map((order) => ({ ...order, order_number: order.customer_id })),
  );
  const newest = ids.slice(0, 170);
  expect(await findCustomerIds(COMPANY, 'quotes', ['name'], 'namesake')).toEqual(newest);
  expect(await findCustomerIds(COMPANY, 'sales_orders', ['name'], 'namesake')).toEqual(newest);
});
