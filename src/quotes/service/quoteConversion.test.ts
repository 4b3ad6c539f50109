/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { generateSplitInvoices } from '@/accounting/invoices/splitInvoices';
import { setCompanyContext, supabase } from '@/app/backend/client';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { send } from '@/app/backend/commit/send';
import { call } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { tenantDate } from '@/app/company/tenantClock';
import { fetchDeliveryDetail } from '@/deliveries/details/deliveryDetail';
import { deliveryColumns, NO_DELIVERY } from '@/sales/checkout/checkoutDelivery';
import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { fetchSalesOrderById } from '../orders/orders';
import type { QuoteCreateInput, QuoteRecord } from '../quoteRecords';
import { shownDiscount, shownLineTotals, shownTotal } from '../rules/cents';
import { recalcItem } from '../rules/lineArithmetic';
import { QuoteConversionRefused } from '../rules/quoteRefusals';
import { ACME, AISHA, COMPANY, insertShowroom, OMAR, SARA, sofaLine, tableLine } from '../testRows';
import { convertQuoteToOrder } from './quoteConversion';
import { fetchOrderForQuote, fetchQuoteById, findOrderedSince } from './quoteReads';
import { createQuote, updateQuote, updateQuoteStatus } from './quotes';

const write = (input: Partial<QuoteCreateInput> = {}) =>
  createQuote({ company_id: COMPANY, items: [sofaLine], created_by: SARA, customer_id: AISHA, ...input });

const refusalOf = async (quoteId: string): Promise<QuoteConversionRefused> => {
  const refusal = await convertQuoteToOrder(quoteId, COMPANY, OMAR).catch((error) => error);
  expect(refusal).toBeInstanceOf(QuoteConversionRefused);
  return refusal;
};

beforeAll(insertShowroom);
beforeAll(hurryRetries);

test('the order carries the lines as last edited, in their order, and what the customer was told to pay', async () => {
  const quote = await write({
    delivery_type: 'delivery',
    delivery_flat_no: '12B',
    delivery_city: 'Dubai',
    notes: 'Half in advance',
  });
  // A third of 100 off: 66.67 after rounding, taxed with 3.33.
  const third = {
    ...sofaLine,
    quantity: 1,
    unit_price: 100,
    discount_percentage: 100 / 3,
    tax_amount: 10 / 3,
  };
  await updateQuote(quote.id, { items: [tableLine, third, third], freight_charges: 25 });

  await insert('sales_orders', [{ company_id: COMPANY, order_number: 'SO-OLD', grand_total: 700 }]);
  const orderId = await convertQuoteToOrder(quote.id, COMPANY, OMAR);
  expect(await sql("select grand_total from sales_orders where order_number = 'SO-OLD'")).toEqual([
    { grand_total: 700 },
  ]);
  const order = await fetchSalesOrderById(orderId, COMPANY);
  expect(order).toMatchObject({
    order_number: expect.stringMatching(/^SO-\d{4}-00001$/),
    quote_id: quote.id,
    customer: { name: 'Aisha Rahman' },
    status: 'confirmed',
    payment_status: 'unpaid',
    original_price: 700,
    discount_amount: 66.67,
    taxable_amount: 633.33,
    tax_amount: 6.67,
    grand_total: 665,
    shipping_address: '12B, Dubai',
    notes: 'Half in advance',
    created_by: OMAR,
    sales_representative_id: SARA,
  });
  expect(order?.items).toMatchObject([
    { name: tableLine.name, final_price: 500, supplier_id: ACME },
    {
      name: sofaLine.name,
      discount_amount: 33.33,
      tax_amount: 3.33,
      final_price: 70,
      custom_product_id: null,
    },
    // Takes the cent that rounding left over, so that an invoice over the lines asks for the same.
    { discount_amount: 33.34, tax_amount: 3.34, final_price: 70 },
  ]);
  expect(await fetchQuoteById(quote.id, COMPANY)).toMatchObject({ status: 'converted' });
  expect(await fetchOrderForQuote(quote.id, COMPANY)).toMatchObject({ id: orderId });

  // Purchasing finds the hand-written table as an item that it can buy.
  const [bought] = await sql('select * from custom_products where id = $1', [
    order?.items?.[0]?.custom_product_id,
  ]);
  expect(bought).toMatchObject({
    name: tableLine.name,
    cost_price: 300,
    selling_price: 500,
    supplier_id: ACME,
    specifications: { notes: 'Rounded corners' },
  });
});

test.each<[string, Partial<QuoteCreateInput>, object]>([
  [
    'delivered to a flat on a wished day',
    {
      ...deliveryColumns({
        ...NO_DELIVERY,
        flatNo: '1204',
        buildingName: 'Jetty Heights',
        floor: '12',
        address: 'Marsa Street 9, Dubai',
        landmark: 'behind the mosque',
        area: 'Marina',
        city: 'Dubai',
        deliveryMobile: '+971 50 555 0123',
        notes: 'Gate code 4711',
        expectedDate: '2100-01-12',
      }),
      notes: 'Half in advance',
    },
    {
      shipping_address: '1204, Jetty Heights, Floor 12, Marsa Street 9, Dubai, behind the mosque, Marina',
      notes: 'Gate code 4711\nRecipient: +971 50 555 0123',
      delivery_date: '2100-01-12',
    },
  ],
  [
    'picked up, by a customer without a record',
    {
      customer_id: null,
      customer_name: 'Noor',
      delivery_type: 'pickup',
      delivery_latitude: 25.1,
      expected_delivery_date: '2025-01-12',
    },
    {
      shipping_address: 'Customer pickup',
      customer_lat: null,
      notes: 'Recipient: Noor',
      delivery_date: tenantDate(new Date(), 'Asia/Dubai'),
    },
  ],
])('what is %s reaches the driver as the salesperson entered it', async (_, input, expected) => {
  const { id } = await write(input);
  const name = 'Sofa with the chaise on the left';
  await updateQuote(id, { items: [{ ...sofaLine, name, description: 'Linen, oak feet' }] });
  const orderId = await convertQuoteToOrder(id, COMPANY, OMAR);
  await sql(`update sales_orders set status = 'ready' where id = $1`, [orderId]);
  const [note] = await sql<{ id: string }>(
    'select *, delivery_date::text from delivery_notes where sales_order_id = $1',
    [orderId],
  );
  expect(note).toMatchObject(expected);
  const delivery = await fetchDeliveryDetail(note?.id ?? '', COMPANY);
  expect(delivery?.items).toMatchObject([{ product_name: name }]);
});

test('the order asks to the cent for what the quotation said, whatever was changed after the discount', async () => {
  const items = [3, 7].map((quantity) =>
    recalcItem({
      ...sofaLine,
      quantity,
      unit_price: 950.1,
      // 400.55 off three, before the quantity was changed.
      discount_percentage: (400.55 / 2850.3) * 100,
      tax_percentage: 5,
    }),
  );
  for (const lines of [items, items.slice(1), [...items, ...items, ...items]]) {
    const quote = await write({ items: lines });
    const order = await fetchSalesOrderById(await convertQuoteToOrder(quote.id, COMPANY, OMAR), COMPANY);
    expect(formatCurrency(order?.grand_total)).toBe(formatCurrency(quote.grand_total));
    expect(order?.discount_amount).toBe(shownDiscount(quote));
    const [sums] = await sql(
      'select sum(final_price) as total, sum(discount_amount) as discount from sales_order_items where order_id = $1',
      [order?.id],
    );
    expect(sums).toEqual({ total: order?.grand_total, discount: order?.discount_amount });
  }
});

test('quotation, order, lines and invoice agree for any price, also with a tax or discount in the header alone', async () => {
  setCompanyContext(COMPANY);
  for (let round = 0; round < 60; round++) {
    const items = Array.from({ length: 1 + (round % 4) }, (_, index) =>
      recalcItem({
        name: 'Table',
        product_id: sofaLine.product_id,
        quantity: [1, 3, 1.5][(round * index) % 3] ?? 1,
        unit_price: roundToCents(1299.1 + round * 37.2 + index * 0.35),
        discount_percentage: round % 5 === 1 ? 100 / (7 + index) : 0,
        tax_percentage: round % 3 === 2 ? 0 : 5,
      }),
    );
    const quote = await write({
      items,
      tax_percentage: 5,
      ...(round % 7 === 3 && { discount_amount: 100.01 }),
    });
    const order = await fetchSalesOrderById(await convertQuoteToOrder(quote.id, COMPANY, OMAR), COMPANY);
    const [invoice] = await generateSplitInvoices(order?.id ?? '');
    const lines = shownLineTotals(quote);
    expect(order?.items?.map(({ final_price }) => final_price)).toEqual(lines);
    expect([
      roundToCents(quote.original_price - shownDiscount(quote) + quote.tax_amount),
      shownTotal(quote),
      roundToCents(lines.reduce((sum, line) => sum + line)),
      order?.grand_total,
      invoice?.total,
    ]).toEqual(Array(5).fill(quote.grand_total));
  }
});

test('a quote that was stored unrounded gives the order that its quotation shows', async () => {
  const { id } = await write({
    items: [recalcItem({ ...tableLine, unit_price: 1299.1, tax_percentage: 5 })],
  });
  await sql(
    'update quotes set tax_amount = 64.95499999999999, grand_total = 1364.0549999999998 where id = $1',
    [id],
  );
  const quote = await fetchQuoteById(id, COMPANY);
  const order = await fetchSalesOrderById(await convertQuoteToOrder(id, COMPANY, OMAR), COMPANY);
  const total = quote && shownTotal(quote);
  expect(order).toMatchObject({ grand_total: total, items: [{ final_price: total }] });
  expect(formatCurrency(order?.tax_amount)).toBe(formatCurrency(quote?.tax_amount));
});

test.each([
  ['rounded off', 1350, 1350],
  ['never stored', 0, 1364.06],
  ['raised', 1400, 1364.06],
])('a quote whose total the office has %s (%d) becomes an order of %d', async (_, stored, ordered) => {
  const { id } = await write({
    items: [recalcItem({ ...tableLine, unit_price: 1299.1, tax_percentage: 5 })],
  });
  await sql('update quotes set grand_total = $2 where id = $1', [id, stored]);
  const quote = await fetchQuoteById(id, COMPANY);
  const order = await fetchSalesOrderById(await convertQuoteToOrder(id, COMPANY, OMAR), COMPANY);
  const [invoice] = await generateSplitInvoices(order?.id ?? '');
  expect([
    ...(quote ? shownLineTotals(quote) : []),
    order?.grand_total,
    order?.items?.[0]?.final_price,
    invoice?.total,
  ]).toEqual(Array(4).fill(ordered));
});

test('a quote is not converted when somebody has saved it since it was shown, be it in the last moment', async () => {
  const shown = await write();
  const saved = await updateQuote(shown.id, { items: [sofaLine, tableLine] });
  await expect(convertQuoteToOrder(shown.id, COMPANY, OMAR, shown)).rejects.toThrow(ChangedMeanwhile);

  const { fetch } = globalThis;
  globalThis.fetch = async (input, init) => {
    if (String(input).includes('/rpc/'))
      await sql('update quotes set updated_at = now() where id = $1', [shown.id]);
    return fetch(input, init);
  };
  const late = await convertQuoteToOrder(shown.id, COMPANY, OMAR, saved).catch((error) => error);
  globalThis.fetch = fetch;
  expect(late).toBeInstanceOf(ChangedMeanwhile);
  expect(await fetchOrderForQuote(shown.id, COMPANY)).toBeNull();
});

test.each([
  ['a product', sofaLine, `update sales_order_items set delivery_status = 'cancelled' where order_id = $1`],
  ['a made-to-order piece', tableLine, `update sales_orders set status = 'cancelled' where id = $1`],
])('an earlier quote first finds %s ordered since, but nothing cancelled', async (_, line, cancel) => {
  const earlier = await write({ items: [line] });
  const later = await write({ items: [sofaLine, tableLine] });
  const orderId = await convertQuoteToOrder(later.id, COMPANY, OMAR);
  const order = await fetchOrderForQuote(later.id, COMPANY);
  expect(await findOrderedSince(earlier)).toMatchObject({
    name: line.name,
    order_number: order?.order_number,
  });
  const alternative = { ...earlier, items: [{ ...tableLine, name: 'Walnut table' }] };
  expect(await findOrderedSince(alternative)).toMatchObject({ order_number: order?.order_number });
  expect(await findOrderedSince({ ...earlier, customer_id: ACME })).toBeUndefined();
  expect(await findOrderedSince(later)).toBeUndefined();
  expect(await findOrderedSince(await write({ items: [line] }))).toBeUndefined();
  await sql(cancel, [orderId]);
  expect(await findOrderedSince(earlier)).toBeUndefined();
});

test('phones that convert one quote at once make one order; the others are led to it', async () => {
  const quotes = await Promise.all([write(), write(), write()]);
  const onAnotherPhone = ({ id }: QuoteRecord) =>
    send(newId(), [call('convert_quote_to_order_atomic', { p_quote_id: id, p_company_id: COMPANY })]);
  const answers = await Promise.allSettled([...quotes, ...quotes, ...quotes].map(onAnotherPhone));
  expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(3);
  const orders = await sql<{ order_number: string }>(
    'select order_number from sales_orders where quote_id = any($1)',
    [quotes.map(({ id }) => id)],
  );
  expect(new Set(orders.map(({ order_number }) => order_number)).size).toBe(3);
  expect(await refusalOf(quotes[0]?.id ?? '')).toMatchObject({
    explanation: {
      title: 'Already converted',
      goTo: { label: expect.stringMatching(/^Open Sales Order SO-\d{4}-\d{5}$/) },
    },
  });
});

test.each([
  [
    'a discount that waits',
    { discount_approval_status: 'pending_approval' },
    'draft',
    'Waiting on discount approval',
  ],
  ['a declined discount', { discount_approval_status: 'rejected' }, 'sent', 'Discount was rejected'],
  ['an expired quote', { valid_until: '2026-03-01' }, 'expired', 'This quotation has expired'],
  ['a cancelled quote', {}, 'cancelled', 'This quotation was cancelled'],
])('%s does not become an order', async (_, input, status, title) => {
  const { id } = await write(input);
  await updateQuoteStatus(id, status);
  expect((await refusalOf(id)).explanation.title).toBe(title);
  expect(await fetchOrderForQuote(id, COMPANY)).toBeNull();
});

test('an order whose answer got lost is found by the next press', async () => {
  const { id } = await write();
  await pressUnheard(() => updateQuoteStatus(id, 'accepted'));
  await pressUnheard(() => convertQuoteToOrder(id, COMPANY, OMAR), 1);
  const orderId = await convertQuoteToOrder(id, COMPANY, OMAR);
  expect(await fetchOrderForQuote(id, COMPANY)).toMatchObject({ id: orderId });
});

test('a conversion that breaks off can be pressed again', async () => {
  const { id } = await write();
  const network = cutNetwork('before it is sent', (request) =>
    request.endsWith('convert_quote_to_order_atomic'),
  );
  const convert = () => convertQuoteToOrder(id, COMPANY).catch(() => null);
  await convert();
  network.restore();
  await convert();
  expect(await fetchOrderForQuote(id, COMPANY)).not.toBeNull();
});

test('a refusal without a known reason says so, and a missing quote is told as one', async () => {
  const { id } = await write();
  await sql(`alter table sales_orders add constraint credit_limit check (customer_id is null) not valid`);
  expect(await refusalOf(id)).toMatchObject({ explanation: { title: 'Conversion could not be completed' } });
  await sql('alter table sales_orders drop constraint credit_limit');
  await expect(convertQuoteToOrder(newId(), COMPANY)).rejects.toThrow('Quote not found');
});

test('an approval asked for before the discount was raised again does not release it', async () => {
  const { id } = await write({ discount_approval_status: 'pending_approval' });
  const instance = newId();
  const step = newId();
  await insert('approval_instances', [
    { id: instance, company_id: COMPANY, source_type: 'sales_discount', source_id: id, submitted_by: SARA },
  ]);
  await insert('approval_steps', [{ id: step, instance_id: instance, level: 1, assigned_to: [OMAR] }]);
  await updateQuote(id, {
    items: [{ ...sofaLine, discount_amount: 900 }],
    discount_approval_status: 'pending_approval',
  });

  const { data, error } = await supabase.rpc('approval_take_action_atomic', {
    p_step_id: step,
    p_user_id: OMAR,
    p_action: 'approve',
    p_action_record: {},
  });
  expect([error, data]).toMatchObject([null, { success: false }]);
  expect(await fetchQuoteById(id, COMPANY)).toMatchObject({ discount_approval_status: 'pending_approval' });
});
