/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openOffice } from '@/purchasing/testRows';

const company_id = demoId('company:oasis');
const [showroom, warehouse] = [demoId('warehouse:1'), demoId('warehouse:2')];

/**
 * An order of five chairs for 1,500 on its way, or of five sets of chairs. The default warehouse holds two chairs and `sets`, the
 * showroom `more` chairs, one of them reserved.
 */
async function sell(more: number, chairsInSet = 0, sets = 0) {
  const [orderId, product_id, setId] = [newId(), newId(), newId()];
  await insert('products', [
    { id: product_id, company_id, name: 'Chair', sku: product_id },
    { id: setId, company_id, name: 'Set', sku: setId, is_kit: true },
  ]);
  await insert('bom_components', [
    {
      company_id,
      parent_product_id: setId,
      component_product_id: product_id,
      component_name: 'Chair',
      quantity: chairsInSet || 1,
    },
  ]);
  await insert('warehouse_stock', [
    { company_id, product_id, warehouse_id: warehouse, quantity_on_hand: 2, quantity_reserved: 2 },
    { company_id, product_id, warehouse_id: showroom, quantity_on_hand: more, quantity_reserved: 1 },
    {
      company_id,
      product_id: setId,
      warehouse_id: warehouse,
      quantity_on_hand: sets,
      quantity_reserved: 0,
    },
  ]);
  await insert('sales_orders', [
    { id: orderId, company_id, order_number: orderId, status: 'processing', grand_total: 1500 },
  ]);
  await insert('sales_order_items', [
    {
      company_id,
      order_id: orderId,
      product_id: chairsInSet ? setId : product_id,
      name: 'Chair',
      quantity: 5,
    },
  ]);
  await sql(`update sales_orders set status = 'ready' where id = $1`, [orderId]);
  await sql(`update delivery_notes set status = 'in_transit' where sales_order_id = $1`, [orderId]);

  const deliver = (quantity: number) =>
    sql(
      `select complete_delivery_note(note.company_id, note.id, $2, jsonb_build_array(jsonb_build_object('item_id', line.id, 'qty', $3::int)))
       from delivery_notes note join delivery_note_items line on delivery_note_id = note.id where sales_order_id = $1`,
      [orderId, demoId('user:bilal'), quantity],
    );
  const books = async () =>
    (
      await sql(
        `select array(select quantity_available::int from warehouse_stock where product_id = $2 order by warehouse_id = $3 desc) as shelves,
           (select sum(quantity) from inventory_movements where product_id = $2) as moved,
           array(select direction || ' ' || account_code || ' ' || entry.amount::int from shadow_ledger_entries entry
             join transactions sale on sale.id = journal_id where sales_order_id = $1 order by line_number) as ledger`,
        [orderId, product_id, warehouse],
      )
    )[0];
  return { orderId, deliver, books };
}

const SALE = ['debit 1210 1500', 'credit 4100 1500'];

test.each([
  ['all, from two shelves', 9, 5, [], { shelves: [0, 5], moved: -5, ledger: SALE }],
  ['more than was counted', 1, 5, [], { shelves: [0, 0], moved: -3, ledger: SALE }],
  ['a part', 9, 1, [], { shelves: [0, 8], moved: -1, ledger: [] }],
  ['two sets of three', 9, 2, [3], { shelves: [0, 4], moved: -6, ledger: [] }],
  ['two sets of three, one in stock as a set', 9, 2, [3, 1], { shelves: [0, 7], moved: -3, ledger: [] }],
])('delivering %s reaches stock and ledger once', async (_, more, quantity, sets, expected) => {
  const { deliver, books } = await sell(more, ...sets);
  await deliver(quantity);
  await deliver(quantity);
  // The next delivery leaves these goods alone.
  await (await sell(9)).deliver(1);
  expect(await books()).toEqual(expected);
});

test('an order that becomes delivered a second time is not booked again', async () => {
  const { orderId, deliver, books } = await sell(9);
  await deliver(5);
  for (const status of ['partial_delivery', 'delivered'])
    await sql('update sales_orders set status = $2 where id = $1', [orderId, status]);
  expect(await books()).toMatchObject({ ledger: SALE });
});

test('a cancelled order takes its goods off the road, also those of a failed delivery', async () => {
  const { orderId, deliver, books } = await sell(9);
  await sql(`update delivery_notes set status = 'failed' where sales_order_id = $1`, [orderId]);
  await sql(`update sales_orders set status = 'cancelled' where id = $1`, [orderId]);
  await deliver(5);
  expect(await books()).toMatchObject({ shelves: [0, 8], moved: null });
  expect(
    await sql(
      'select status, cod_required from delivery_notes where sales_order_id = $1 order by created_at',
      [orderId],
    ),
  ).toEqual([
    { status: 'failed', cod_required: true },
    { status: 'cancelled', cod_required: false },
  ]);
});

const notesOf = (orderId: string) =>
  sql(
    `select status, ordered_quantity as pieces from delivery_notes note join delivery_note_items on delivery_note_id = note.id
     where sales_order_id = $1 order by note.created_at, note.id`,
    [orderId],
  );

test('an order that is called delivered by hand hands over what no driver has with him', async () => {
  const { orderId, books } = await sell(9);
  const callDelivered = () => sql(`update sales_orders set status = 'delivered' where id = $1`, [orderId]);
  await expect(callDelivered()).rejects.toThrow('is on its way');
  // One piece was marked before it was seen that all are there.
  await sql(`update delivery_notes set status = 'assigned' where sales_order_id = $1`, [orderId]);
  await sql(
    'update delivery_note_items set delivered_quantity = 1 where delivery_note_id in (select id from delivery_notes where sales_order_id = $1)',
    [orderId],
  );
  await callDelivered();
  expect(await books()).toEqual({ shelves: [0, 5], moved: -5, ledger: SALE });
  expect(await notesOf(orderId)).toEqual([{ status: 'delivered', pieces: 5 }]);
});

test('what the office has called off leaves the shelves only if a driver says so, and goes on no further note', async () => {
  const callOff = (orderId: string) =>
    sql(`update sales_order_items set delivery_status = 'cancelled' where order_id = $1`, [orderId]);
  const [left, brought] = [await sell(9), await sell(9)];
  await callOff(left.orderId);
  await sql(`update delivery_notes set status = 'assigned' where sales_order_id = $1`, [left.orderId]);
  await sql(`update sales_orders set status = 'delivered' where id = $1`, [left.orderId]);
  expect(await left.books()).toMatchObject({ moved: null });
  await callOff(brought.orderId);
  await brought.deliver(2);
  expect(await brought.books()).toMatchObject({ moved: -2 });
  expect(await notesOf(brought.orderId)).toHaveLength(1);
});

test.each([
  [0, 0],
  [45, 45],
  [null, 30],
])('with terms of %p days, money is due %p days after the delivery', async (payment_terms_days, days) => {
  const { orderId, deliver } = await sell(9);
  const customer_id = newId();
  const invoice = { company_id, sales_order_id: orderId, total: 9 };
  await insert('customers', [
    { id: customer_id, company_id, code: customer_id, name: 'Noor', payment_terms_days },
  ]);
  await sql('update sales_orders set customer_id = $2 where id = $1', [orderId, customer_id]);
  await insert('invoices', [
    { ...invoice, invoice_number: `${orderId} agreed`, due_date: '2026-01-31' },
    { ...invoice, invoice_number: `${orderId} paid`, paid_amount: 9, status: 'paid' },
  ]);
  const due = () =>
    sql(
      `select due_date, due_date - internal.company_day(company_id, now()) as days from invoices
       where sales_order_id = $1 order by total desc, balance_due desc`,
      [orderId],
    );
  const [agreed, paid] = [{ due_date: '2026-01-31' }, { due_date: null }];
  await deliver(2);
  expect(await due()).toMatchObject([{ days: null }, agreed, paid]);
  await sql(`update sales_orders set status = 'delivered' where id = $1`, [orderId]);
  expect(await due()).toMatchObject([{ days }, agreed, paid]);
});

test('a rest that is still being made goes out when it is expected, or once a piece has come', async () => {
  const office = await openOffice();
  const sofa = await office.sell('Sofa', 6, { status: 'processing' });
  const purchase_order_id = await office.order([{ ...sofa, quantity: 6 }]);
  const receiptId = await office.own('goods_receipts', { purchase_order_id, grn_number: 'GRN-1' });
  await sql('update sales_order_items set po_created_at = now() where id = $1', [sofa.sales_order_item_id]);
  const receive = () =>
    sql(
      `select receive_custom_product(line.company_id, $1, bought.id, line.custom_product_id, line.id, order_id, $2, 1, 100)
       from sales_order_items line join purchase_order_items bought on sales_order_item_id = line.id where line.id = $3`,
      [receiptId, office.main, sofa.sales_order_item_id],
    );
  const change = (table: string, set: string) =>
    sql(`update ${table} set ${set} where company_id = $1`, [office.companyId]);
  /** Hands over one piece of all that is on the note. */
  async function deliver(name: string) {
    await sql(
      `update delivery_notes set status = 'in_transit' where company_id = $1 and internal.delivery_is_open(status)`,
      [office.companyId],
    );
    await sql(
      `select complete_delivery_note(company_id, note.id, null, jsonb_agg(
         jsonb_build_object('item_id', line.id, 'qty', case description when $2 then 1 else 0 end)))
       from delivery_notes note join delivery_note_items line on delivery_note_id = note.id
       where company_id = $1 and internal.delivery_is_open(status) group by note.id`,
      [office.companyId, name],
    );
  }
  /** In how many days the last note goes out. */
  const waits = async () =>
    (
      await sql(
        `select delivery_date - internal.company_day(company_id, now()) as days from delivery_notes where company_id = $1
         order by created_at desc limit 1`,
        [office.companyId],
      )
    )[0]?.days;

  // The office has called the order ready.
  await change('sales_orders', `status = 'ready'`);
  expect(await waits()).toBe(0);
  // Nobody there has ever entered what comes.
  await deliver('Sofa');
  expect(await waits()).toBe(0);
  await sql(
    `insert into sales_order_items (order_id, company_id, name, quantity)
     select order_id, company_id, 'Chair', 1 from sales_order_items where id = $1`,
    [sofa.sales_order_item_id],
  );
  await receive();
  await receive();
  await deliver('Sofa');
  // The chair is in stock.
  expect(await waits()).toBe(0);
  await deliver('Chair');
  expect(await waits()).toBe(30);
  // A later inspection passes a piece.
  await change('sales_order_items', 'received_qty = received_qty + 1');
  expect(await waits()).toBe(0);
  await receive();
  await deliver('Sofa');
  // One of two that have come is still there.
  expect(await waits()).toBe(0);
  await change('sales_orders', 'expected_delivery_date = internal.company_day(company_id, now()) + 3');
  for (const [status, days] of [
    ['in_transit', 0],
    ['assigned', 3],
  ]) {
    await change('delivery_notes', `status = '${status}'`);
    await receive();
    expect(await waits()).toBe(days);
  }
});
