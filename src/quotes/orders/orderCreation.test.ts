/** @jest-environment ./backend/testing/environment.ts */
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { deviceToday, shiftIsoDate } from '@/app/company/tenantClock';
import { ACME, AISHA, BORIS, COMPANY, insertShowroom, SOFA, sofaLine } from '@/quotes/testRows';
import { convertQuoteToOrder } from '../service/quoteConversion';
import { createQuote } from '../service/quotes';
import { createSalesOrder } from './orderCreation';
import { getSalesOverviewStats, getTopCustomers, getWeeklySalesData } from './orderStatistics';
import { fetchSalesOrderById } from './orders';

const sofas = {
  name: 'Sofa',
  product_id: SOFA,
  quantity: 2,
  unit_price: 500,
  discount_percentage: 10,
  tax_percentage: 5,
};

beforeAll(async () => {
  await insertShowroom();
  setCompanyContext(COMPANY);
});
afterEach(() => sql('truncate sales_orders cascade'));

test('a new order adds up, and two at once get numbers of their own', async () => {
  const order = { company_id: COMPANY, customer_id: AISHA, items: [sofas, { ...sofas, quantity: 1 }] };
  const [one, other] = await Promise.all([createSalesOrder(order), createSalesOrder(order)]);
  expect(one).toMatchObject({
    status: 'draft',
    original_price: 1500,
    discount_amount: 150,
    tax_amount: 67.5,
    grand_total: 1417.5,
    items: [{ final_price: 945, operating_company_id: null }, { final_price: 472.5 }],
  });
  const year = new Date().getFullYear();
  expect([one.order_number, other.order_number].sort()).toEqual([`SO-${year}-00001`, `SO-${year}-00002`]);
});

test('lines go to the operating company of their supplier, else to the default one', async () => {
  const [own, main] = [newId(), newId()];
  await insert('operating_companies', [
    { id: own, company_id: COMPANY, name: 'Atelier', code: 'A', is_default: false },
    { id: main, company_id: COMPANY, name: 'Showroom', code: 'S', is_default: true },
  ]);
  await sql('update companies set multi_entity_enabled = true where id = $1', [COMPANY]);
  await sql('update suppliers set operating_company_id = $1 where id = $2', [own, ACME]);
  const { items } = await createSalesOrder({
    company_id: COMPANY,
    items: [{ ...sofas, supplier_id: ACME }, sofas],
  });
  expect(items?.map((item) => item.operating_company_id)).toEqual([own, main]);
  const quote = await createQuote({
    company_id: COMPANY,
    items: [sofaLine, { ...sofaLine, supplier_id: null }],
  });
  const order = await fetchSalesOrderById(await convertQuoteToOrder(quote.id, COMPANY), COMPANY);
  expect(order?.items?.map((item) => item.operating_company_id)).toEqual([own, main]);
});

test('no order stays behind when its lines are refused', async () => {
  const order = { company_id: COMPANY, items: [{ ...sofas, product_id: newId() }] };
  await expect(createSalesOrder(order)).rejects.toThrow('sales_order_items');
  expect(await sql('select id from sales_orders')).toEqual([]);
});

test('figures count what was sold, by day and by customer', async () => {
  const today = deviceToday();
  const sold = (customer_id: string | null, daysAgo: number, grand_total: number, status = 'confirmed') => ({
    company_id: COMPANY,
    order_number: newId(),
    order_date: shiftIsoDate(today, -daysAgo),
    customer_id,
    grand_total,
    status,
  });
  await insert('sales_orders', [
    sold(AISHA, 0, 100.4),
    sold(BORIS, 0, 300),
    sold(AISHA, 7, 50),
    sold(AISHA, 0, 900, 'cancelled'),
    sold(null, 0, 10),
  ]);
  const week = await getWeeklySalesData(COMPANY);
  expect(week).toHaveLength(7);
  expect(week[6]).toMatchObject({ thisWeek: 410, lastWeek: 50 });
  expect(await getTopCustomers(COMPANY, 1, today, today)).toEqual([{ name: 'Boris Novak', revenue: 300 }]);
  expect(await getSalesOverviewStats(COMPANY, today, today)).toMatchObject({
    totalSales: 410,
    ordersCount: 3,
    avgOrderValue: 137,
  });
});
