/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { setTenantTimezone } from '@/app/company/tenantClock';
import { AISHA, BORIS, COMPANY, insertShowroom, OTHER_COMPANY, SARA, SOFA } from '@/quotes/testRows';
import { loadCustomer360 } from './customer360';
import { last6Months } from './figures';

const hers = { company_id: COMPANY, customer_id: AISHA };
const times = <Row>(count: number, row: (index: number) => Row) =>
  Array.from({ length: count }, (_, index) => row(index));

beforeAll(async () => {
  setTenantTimezone('Asia/Dubai');
  await insertShowroom();
  await sql('update customers set is_blacklisted = true where id = $1', [BORIS]);
  const firstBar = Date.parse(`${last6Months()[0]?.key}-01T00:00:00+04:00`);
  const order = (number: string, fields: object) => ({
    ...hers,
    id: newId(),
    order_number: number,
    status: 'confirmed',
    grand_total: 4000,
    ...fields,
  });
  const orders = [
    order('cancelled', { status: 'cancelled' }),
    order('just in', { created_at: new Date(firstBar).toISOString() }),
    order('just out', { created_at: new Date(firstBar - 1000).toISOString() }),
    ...times(12, (index) => order(`${index}`, {})),
  ];
  await insert('sales_orders', orders);
  await insert(
    'sales_order_items',
    orders.map(({ id }) => ({
      company_id: COMPANY,
      order_id: id,
      name: 'Bench',
      quantity: 1,
      final_price: 10,
    })),
  );
  await insert(
    'sales_bucket',
    times(12, (index) => ({
      ...hers,
      user_id: SARA,
      product_name: `Chair ${index}`,
      quantity: 1,
      unit_price: 100,
      line_total: 100,
    })),
  );

  const invoice = newId();
  await insert('invoices', [
    {
      ...hers,
      id: invoice,
      invoice_number: '1',
      sales_order_id: orders[1]?.id,
      total: 1000,
      waived_amount: 10,
    },
    ...['draft', 'cancelled'].map((status) => ({ ...hers, invoice_number: status, total: 5000, status })),
  ]);
  const receipt = { ...hers, transaction_type: 'receipt', status: 'completed' };
  await insert('transactions', [
    { ...receipt, transaction_number: 'handed in', amount: 300, reference_number: 'COD-1' },
    {
      ...receipt,
      transaction_number: 'sale',
      transaction_type: 'journal',
      amount: 1000,
      invoice_id: invoice,
    },
    { ...receipt, transaction_number: 'refund', transaction_type: 'payment', amount: 5 },
    { ...receipt, transaction_number: 'by hand', transaction_type: 'journal', amount: 40 },
    ...['cancelled', 'reversed'].map((status) => ({
      ...receipt,
      transaction_number: status,
      amount: 77,
      status,
      reference_number: 'COD-2',
    })),
  ]);
  const atTheDoor = {
    company_id: COMPANY,
    payment_type: 'received',
    invoice_id: invoice,
    is_cod_payment: true,
  };
  await insert('payments', [
    { ...atTheDoor, amount: 300, reference_number: 'COD-1' },
    { ...atTheDoor, amount: 200, reference_number: 'COD-2' },
  ]);
  await insert('product_enquiry_logs', [{ ...hers, product_id: SOFA, action: 'scanned' }]);
});

test("the figures cover all orders and cart lines, by the company's months", async () => {
  const page = await loadCustomer360(COMPANY, AISHA);
  expect(page).toMatchObject({
    failure: null,
    totals: { total_orders: 14, total_spent: 56_000 },
    segment: 'vip',
    cart: { count: 12, total: 1200 },
    topProducts: [{ name: 'Bench', total_qty: 14, total_revenue: 140 }],
    interests: [{ sku: 'SOF-1', actions: ['scanned'] }],
  });
  expect(page?.months?.map(({ amount }) => amount)).toEqual([4000, 0, 0, 0, 0, 48_000]);
});

test('the balance counts each sale and payment once, and void receipts not at all', async () => {
  expect(await loadCustomer360(COMPANY, AISHA)).toMatchObject({
    // Thirteen orders are not invoiced yet.
    balance: 13 * 4000 + 990 - 300 - 200 + 5 + 40,
    receipts: [{ amount: 300 }],
  });
  expect(await loadCustomer360(COMPANY, BORIS)).toMatchObject({
    balance: 0,
    orders: [],
    topProducts: [],
    segment: 'blacklisted',
  });
  expect(await loadCustomer360(OTHER_COMPANY, AISHA)).toBeNull();
});

test('what cannot be read is unknown, and an unread customer is not "not found"', async () => {
  let lost = ['POST rpc/get_party_balances', 'GET sales_orders', 'GET quotes'];
  const network = cutNetwork('before it is sent', (request) => lost.includes(request));
  expect(await loadCustomer360(COMPANY, AISHA)).toMatchObject({
    balance: null,
    totals: null,
    segment: null,
    quotes: null,
    returns: [],
    failure: expect.anything(),
  });
  lost = ['GET customers'];
  await expect(loadCustomer360(COMPANY, AISHA)).rejects.toThrow('Failed to fetch customer');
  network.restore();
});
