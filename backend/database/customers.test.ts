/** @jest-environment ./backend/testing/environment.ts */
import { insert, overlapping, sql } from '@backend/testing/rows';

const company_id = '00000000-0000-4000-8000-000000000001';

beforeAll(() => insert('companies', [{ id: company_id, company_name: 'Oasis' }]));

test('customers added at the same time get codes of their own, past one that was typed', async () => {
  await insert('customers', [{ company_id, name: 'Typed', code: 'CUS-00003' }]);
  await Promise.all(
    Array.from({ length: 8 }, (_, n) => insert('customers', [{ company_id, name: `Customer ${n}` }])),
  );
  const codes = await sql<{ code: string }>('select code from customers order by code');
  expect(codes.map(({ code }) => code)).toEqual(Array.from({ length: 9 }, (_, n) => `CUS-0000${n + 1}`));
});

test('quotes and orders pass over numbers that were typed', async () => {
  const quote = { company_id, quote_date: '2026-03-01' };
  await insert('quotes', [{ ...quote, quote_number: 'QT-2026-00001' }]);
  await insert('quotes', [quote]);
  await insert('sales_orders', [{ company_id, order_number: 'SO-2026-00001' }]);
  expect(
    await sql(
      'select max(quote_number) as quote, internal.next_order_number($1, 2026) as order from quotes',
      [company_id],
    ),
  ).toEqual([{ quote: 'QT-2026-00002', order: 'SO-2026-00002' }]);
});

test('an e-mail belongs to one customer until that one is deleted', async () => {
  const customer = { company_id, name: 'Lina', email: 'lina@mail.example' };
  await insert('customers', [customer]);
  await expect(insert('customers', [{ ...customer, email: 'LINA@mail.example' }])).rejects.toThrow(/email/);
  await sql("update customers set is_deleted = true where name = 'Lina'");
  await insert('customers', [customer]);
});

test('visits and orders are counted on the customer', async () => {
  const [customer] = await sql<{ id: string }>(
    'insert into customers (company_id, name) values ($1, $2) returning id',
    [company_id, 'Omar'],
  );
  const customer_id = customer?.id;
  await insert('customer_visits', [
    { company_id, customer_id, visit_date: '2026-03-01' },
    { company_id, customer_id, visit_date: '2026-03-01' },
    { company_id, customer_id, visit_date: '2026-02-01' },
  ]);
  await insert('sales_orders', [
    { company_id, customer_id, order_number: 'A', order_date: '2026-03-01', grand_total: 40 },
    { company_id, customer_id, order_number: 'B', order_date: '2026-03-09', grand_total: 30 },
    {
      company_id,
      customer_id,
      order_number: 'C',
      status: 'cancelled',
      order_date: '2026-02-01',
      grand_total: 60,
    },
  ]);
  const becomes = (status: string, order: string) =>
    `update sales_orders set status = '${status}' where order_number = '${order}'`;
  await overlapping(becomes('draft', 'C'), becomes('cancelled', 'B'));
  expect(
    await sql(
      'select total_visit_count, last_visit_date, total_orders, total_spent, last_order_date from customers where id = $1',
      [customer_id],
    ),
  ).toEqual([
    {
      total_visit_count: 2,
      last_visit_date: '2026-03-01',
      total_orders: 2,
      total_spent: 100,
      last_order_date: '2026-03-01',
    },
  ]);
});
