/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';

const company_id = demoId('company:oasis');
const [showroom, warehouse] = [demoId('warehouse:1'), demoId('warehouse:2')];

/**
 * An order of five chairs for 1,500 on its way, or of five sets of chairs. The default warehouse holds two chairs and the
 * showroom `more`.
 */
async function sell(more: number, chairsInSet = 0) {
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
    { company_id, product_id, warehouse_id: warehouse, quantity_on_hand: 2, quantity_reserved: 1 },
    { company_id, product_id, warehouse_id: showroom, quantity_on_hand: more, quantity_reserved: 0 },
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
  ['all, from two shelves', 9, 5, 0, { shelves: [0, 6], moved: -5, ledger: SALE }],
  ['more than was counted', 1, 5, 0, { shelves: [0, 0], moved: -3, ledger: SALE }],
  ['a part', 9, 1, 0, { shelves: [0, 9], moved: -1, ledger: [] }],
  ['two sets of three', 9, 2, 3, { shelves: [0, 5], moved: -6, ledger: [] }],
])('delivering %s reaches stock and ledger once', async (_, more, quantity, chairsInSet, expected) => {
  const { deliver, books } = await sell(more, chairsInSet);
  await deliver(quantity);
  await deliver(quantity);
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
  expect(await books()).toMatchObject({ shelves: [1, 9], moved: null });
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

/** The order's notes, with what each brought; the order's own line must agree. */
async function progressOf(orderId: string) {
  const notes = await sql<{ told: string; brought: number; counted: number }>(
    `select status || ' ' || line.delivered_quantity || ' of ' || ordered_quantity as told, line.delivered_quantity::int as brought,
       sold.quantity_delivered::int as counted
     from delivery_notes note join delivery_note_items line on delivery_note_id = note.id
     join sales_order_items sold on sold.id = sales_order_item_id
     where sales_order_id = $1 order by note.created_at, note.id`,
    [orderId],
  );
  expect(notes.reduce((sum, { brought }) => sum + brought, 0)).toBe(notes[0]?.counted);
  return notes.map(({ told }) => told);
}

test.each([
  ['all of it', 5, [0, 6], []],
  ['a part', 2, [0, 9], [{ status: 'ready', pieces: 3 }]],
])(
  'what a driver hands over after the office has given it up goes out no second time: %s',
  async (...given) => {
    const [_, quantity, shelves, left] = given;
    const { orderId, deliver, books } = await sell(9);
    await sql(`update delivery_notes set status = 'failed' where sales_order_id = $1`, [orderId]);
    await deliver(quantity);
    await deliver(quantity);
    expect(await books()).toMatchObject({ shelves, moved: -quantity });
    expect(await notesOf(orderId)).toEqual([
      { status: left.length ? 'partial' : 'delivered', pieces: 5 },
      { status: 'cancelled', pieces: 5 },
      ...left,
    ]);
  },
);

/** Of five chairs that the driver signed for, a colleague has booked two. */
async function bookInPart() {
  const sold = await sell(9);
  await sql('update delivery_notes set driver_id = $2 where sales_order_id = $1', [
    sold.orderId,
    demoId('user:bilal'),
  ]);
  const [note] = await sql<{ id: string }>('select id from delivery_notes where sales_order_id = $1', [
    sold.orderId,
  ]);
  const complete = (actor: string, quantity?: number) =>
    sql(
      `select complete_delivery_note(company_id, note.id, $2, case when $3::int is not null then (
         select jsonb_agg(jsonb_build_object('item_id', id, 'qty', $3::int)) from delivery_note_items where delivery_note_id = note.id
       ) end) as answer from delivery_notes note where id = $1`,
      [note?.id, demoId(`user:${actor}`), quantity ?? null],
    );
  await complete('samir', 2);
  return { ...sold, complete };
}

test.each([
  ['all of it', undefined, [0, 6], ['delivered 5 of 5', 'cancelled 0 of 3']],
  ['more', 4, [0, 7], ['partial 4 of 5', 'cancelled 0 of 3', 'ready 0 of 1']],
  ['no more', 2, [0, 9], ['partial 2 of 5', 'ready 0 of 3']],
  ['less', 1, [0, 9], ['partial 2 of 5', 'ready 0 of 3']],
])(
  "where a colleague has booked a part, the driver's own proof counts once: he brought %s",
  async (_, quantity, shelves, notes) => {
    const { orderId, complete, books } = await bookInPart();
    await complete('samir');
    for (const _again of [1, 2]) await complete('bilal', quantity);
    expect(await books()).toMatchObject({ shelves });
    expect(await progressOf(orderId)).toEqual(notes);
  },
);

test('what a colleague has left to deliver is not delivered a second time', async () => {
  const { orderId, complete, books } = await bookInPart();
  await sql(
    `update delivery_notes set status = 'in_transit' where sales_order_id = $1 and status = 'ready'`,
    [orderId],
  );
  await sql(
    `select complete_delivery_note(company_id, id, $2) from delivery_notes where sales_order_id = $1 and status = 'in_transit'`,
    [orderId, demoId('user:imran')],
  );
  await complete('bilal');
  expect(await books()).toMatchObject({ shelves: [0, 6], moved: -5 });
  expect(await progressOf(orderId)).toEqual(['partial 2 of 5', 'delivered 3 of 3']);
});

test('of two drivers whose deliveries were both given up, only one has brought the goods', async () => {
  const { orderId, books } = await sell(9);
  const deliver = (status: string) =>
    sql(
      `select complete_delivery_note(company_id, id, $2) from delivery_notes where id = (
         select id from delivery_notes where sales_order_id = $1 and status = $3 order by created_at limit 1)`,
      [orderId, demoId('user:bilal'), status],
    );
  for (const _ of [1, 2]) {
    await sql(
      `update delivery_notes set status = 'failed' where sales_order_id = $1 and status in ('ready', 'in_transit')`,
      [orderId],
    );
  }
  await deliver('failed');
  await deliver('failed');
  expect(await books()).toEqual({ shelves: [0, 6], moved: -5, ledger: SALE });
});

test('goods that went out again are not taken for delivered twice', async () => {
  const { orderId, deliver, books } = await sell(9);
  await sql(`update delivery_notes set status = 'failed' where sales_order_id = $1`, [orderId]);
  await sql(`update sales_orders set status = 'delivered' where id = $1`, [orderId]);
  await deliver(5);
  expect(await books()).toEqual({ shelves: [0, 6], moved: -5, ledger: SALE });
});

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
  expect(await books()).toEqual({ shelves: [0, 6], moved: -5, ledger: SALE });
  expect(await notesOf(orderId)).toEqual([{ status: 'delivered', pieces: 5 }]);
});
