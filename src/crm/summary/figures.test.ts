/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { countLeads } from '../leads/list/leadList';
import { fetchCrmOverview } from '../overview/overview';
import { capNote, fetchCrmSummaryDetail } from './summaryDetail';

const [company_id, other, customer_id] = [newId(), newId(), newId()];
const salesman_id = newId();
const DAY = { from: '2026-03-10', to: '2026-03-10', prevFrom: '2026-03-09', prevTo: '2026-03-09' };
const NOON = '2026-03-10T08:00:00Z';
const detailOf = (metric: string) => fetchCrmSummaryDetail(company_id, metric, DAY.from, DAY.to);
const add = (table: string, number: string | null, rows: object[], shared: object = {}) =>
  insert(
    table,
    rows.map((row, n) => ({ company_id, ...(number && { [number]: `N${n}` }), ...shared, ...row })),
  );

beforeAll(async () => {
  await insert('companies', [
    { id: company_id, company_name: 'Oasis', timezone: 'Asia/Dubai' },
    { id: other, company_name: 'Oasis', timezone: '' },
  ]);
  await add('users', null, [{ id: salesman_id, name: 'Sara', email: 'sara@oasis.example' }]);
  await add('customers', 'name', [{ id: customer_id }, { created_at: '2025-03-10' }, { company_id: other }], {
    created_at: NOON,
  });
  await add(
    'crm_leads',
    'name',
    [
      // The company's day runs from 20:00 to 20:00 UTC.
      { created_at: '2026-03-09T19:59:59Z' },
      { created_at: '2026-03-09T20:00:00Z', source: 'Instagram_DM' },
      { created_at: '2026-03-10T20:00:00Z' },
      { is_deleted: true },
      { company_id: other },
      ...Array.from({ length: 204 }, () => ({})),
    ],
    { created_at: NOON },
  );
  await add(
    'sales_sessions',
    'session_number',
    [
      { outcome: 'purchased' },
      { outcome: 'browsing' },
      // One visit: a colleague went on with it after the quote.
      { status: 'transferred', customer_id },
      { customer_id, started_at: '2026-03-10T09:00:00Z' },
      { started_at: '2026-03-11T08:00:00Z' },
      { company_id: other },
    ],
    { salesman_id, status: 'completed', started_at: NOON, ended_at: '2026-03-10T09:00:00Z' },
  );
  await add('quotes', 'quote_number', [{ status: 'converted', customer_id }, {}, { company_id: other }], {
    quote_date: DAY.to,
    created_at: '2026-03-10T08:30:00Z',
  });
  await add(
    'sales_orders',
    'order_number',
    [
      { payment_status: 'paid' },
      { payment_status: 'partial' },
      { status: 'confirmed' },
      { status: 'cancelled' },
      { status: 'draft' },
      { company_id: other },
    ],
    { order_date: DAY.to, grand_total: 100, waived_amount: 10 },
  );
  await add(
    'invoices',
    'invoice_number',
    [
      { total: 100.1 },
      { total: 200.2 },
      { status: 'draft' },
      { status: 'cancelled' },
      { status: 'refunded' },
      { invoice_type: 'credit_note' },
      { invoice_date: DAY.prevTo },
      { company_id: other },
    ],
    { invoice_date: DAY.to, total: 50 },
  );
  await add(
    'customer_interactions',
    null,
    [5, 4, 3, 1, null].map((review_rating) => ({ review_rating })),
    { customer_id, review_given: true, review_given_at: NOON },
  );
});

test("the figures count the company's own rows of its own day", async () => {
  expect(await fetchCrmOverview(company_id, DAY)).toMatchObject({
    kpis: {
      customers: { value: 2, current: 1 },
      inquiries: { value: 207, current: 205, previous: 1 },
      opportunities: { value: 2, current: 2 },
      revenue: { value: 350.3, current: 300.3, previous: 50 },
    },
    visit_to_purchase: { visits: 3, purchased: 2 },
    quote_to_order: { quotes: 2, converted: 1 },
    orders_payments: { total: 4, fully_paid: 1, partially_paid: 1, pending: 2 },
    inquiries_by_source: { total: 205, channels: { instagram: 1, others: 204 } },
    sentiment: { total: 4, positive: 2, neutral: 1, negative: 1, prev_total: 0 },
  });
  expect(await fetchCrmOverview(other, DAY)).toMatchObject({ inquiries_by_source: { total: 1 } });
  expect(
    await countLeads({
      companyId: company_id,
      fromIso: '2026-03-09T20:00:00Z',
      toIso: '2026-03-10T19:59:59.999Z',
    }),
  ).toBe(205);
});

test.each([
  ['inquiries', 205, 205, 'Showing the latest 200 of 205'],
  ['visits', 3, 3, null],
  ['quotes', 2, 2, null],
  ['orders', 4, 4, null],
  ['payments', 3, 3, null],
  ['revenue', 2, 300.3, null],
  ['online', 4, 4, null],
])('the records and the claim behind "%s" give its figure', async (metric, total, value, note) => {
  const detail = await detailOf(metric);
  expect([detail.total, detail.rows.length, capNote(detail)]).toEqual([total, detail.shown, note]);
  expect(detail.breakdown.reduce((sum, { n }) => sum + n, 0)).toBe(total);
  expect(await sql('select value from assistant.claims where id = $1', [detail.claim_id])).toEqual([
    { value },
  ]);
});

test('the listed invoices add up to the revenue', async () => {
  const { rows } = await detailOf('revenue');
  expect(rows.reduce((sum, { amount }) => sum + (amount ?? 0), 0)).toBeCloseTo(300.3);
});

test('an order without invoices is due in full, its special discount being in its total, and a draft not yet', async () => {
  const { rows } = await detailOf('payments');
  const due = rows.map(({ status, balance }) => [status, balance]);
  expect(due).toEqual(
    expect.arrayContaining([
      ['unpaid', 100],
      ['draft', null],
    ]),
  );
});

test('an order that two legal entities invoice is due as they say, and each invoice lists its own goods', async () => {
  const [sold, teak, brass] = [newId(), newId(), newId()];
  const day = '2026-04-01';
  await add('operating_companies', 'code', [{ id: teak }, { id: brass }], { name: 'Oasis Trading' });
  await add('sales_orders', 'order_number', [{ id: sold }], {
    order_number: 'SPLIT',
    status: 'confirmed',
    order_date: day,
    grand_total: 500,
  });
  const shares = [
    { name: 'Table', operating_company_id: teak, final_price: 300 },
    { name: 'Lamp', operating_company_id: brass, final_price: 200 },
  ];
  await add(
    'sales_order_items',
    null,
    shares.map((share) => ({ ...share, order_id: sold, quantity: 1 })),
  );
  await add(
    'invoices',
    'invoice_number',
    shares.map(({ name, operating_company_id, final_price: total }) => ({
      invoice_number: name,
      operating_company_id,
      total,
    })),
    { invoice_date: day, parent_sales_order_id: sold },
  );
  const pay = (number: string, status: string, amount: number) =>
    sql('update invoices set status = $2, paid_amount = $3 where invoice_number = $1', [
      number,
      status,
      amount,
    ]);
  const orders = async () => (await fetchCrmSummaryDetail(company_id, 'orders', day, day)).rows;

  await Promise.all([pay('Table', 'paid', 300), pay('Lamp', 'partial', 50)]);
  expect(await orders()).toMatchObject([{ status: 'partial', amount: 500, balance: 150 }]);
  await pay('Lamp', 'paid', 200);
  expect(await orders()).toMatchObject([{ status: 'paid', balance: 0 }]);
  const { rows } = await fetchCrmSummaryDetail(company_id, 'revenue', day, day);
  expect(rows.map(({ meta, subtitle, items }) => [meta, subtitle, items.map(({ name }) => name)])).toEqual(
    expect.arrayContaining([
      ['Table', 'Order SPLIT', ['Table']],
      ['Lamp', 'Order SPLIT', ['Lamp']],
    ]),
  );
});

test('an unknown metric is refused', () =>
  expect(detailOf('profit')).rejects.toMatchObject({ code: '22023' }));
