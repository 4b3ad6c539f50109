/** @jest-environment ./backend/testing/environment.ts */
import { interfere } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { localToday, shiftIsoDate } from '@/app/company/tenantClock';
import { fetchDeliveryDetail } from '../details/deliveryDetail';
import { fetchAssignableDeliveries } from '../dispatch/dispatch';
import { fetchDeliveryPage, fetchStatusCounts } from '../list/deliveryList';
import { fetchDriverTodayMission } from '../route/openStops';
import { fetchRouteStops, stopsToWork } from '../route/routeStops';
import { type Depot, noteById, openDepot } from '../testRows';
import { markDeliveryFailed, startDelivery } from './noteChanges';
import { writeDeliveredQuantity } from './noteLines';

let depot: Depot;
beforeEach(async () => {
  depot = await openDepot();
});

const day = (offset: number) => shiftIsoDate(localToday(), offset);
const start = (deliveryId = '', driverId = depot.driverId) =>
  startDelivery({ deliveryId, driverId, companyId: depot.companyId });
const fail = (id = '') => markDeliveryFailed(id, depot.companyId, depot.cashierId, 'Damaged');

test('starts at once, or with a lost answer, open one route', async () => {
  const [one, two, three] = await depot.notes(
    { status: 'assigned' },
    { status: 'pending' },
    { status: 'ready' },
  );
  await Promise.all([start(one), start(one), start(two)]);
  const network = interfere(
    'before its answer arrives',
    (request) => request === 'POST rpc/commit_writes',
    async () => {},
  );
  await expect(start(three)).resolves.toBe(true);
  network.restore();
  expect(await sql('select status from driver_routes where company_id = $1', [depot.companyId])).toEqual([
    { status: 'in_progress' },
  ]);
  expect((await fetchStatusCounts(depot)).in_transit).toBe(3);
});

test("another's note is not started, and a finished one neither revived nor failed", async () => {
  const [waiting, delivered = ''] = await depot.notes({ status: 'assigned' }, { status: 'delivered' });
  await expect(start(waiting, depot.otherDriverId)).rejects.toThrow('not assigned to you');
  await expect(start(delivered)).rejects.toThrow('Delivered');
  await expect(fail(delivered)).rejects.toThrow('Delivered');
  expect((await noteById(delivered)).status).toBe('delivered');
  expect(await sql('select from driver_routes where company_id = $1', [depot.companyId])).toEqual([]);

  const { id, sales_order_id } = await depot.noteInTransit();
  expect([await fail(id), await fail(id)]).toEqual([true, true]);
  // The note in its place stays.
  expect(
    await sql("select from delivery_notes where sales_order_id = $1 and status = 'ready'", [sales_order_id]),
  ).toHaveLength(1);
});

test.each([
  ['assigned', false],
  ['in_transit', true],
] as const)(
  'on a note that is %s, a line that was taken back stays marked: %p',
  async (status, is_marked) => {
    const { id } = await depot.noteInTransit();
    await sql('update delivery_notes set status = $2 where id = $1', [id, status]);
    const lines = async () => (await fetchDeliveryDetail(id, depot.companyId))?.items;
    const [line] = (await lines()) ?? [];
    for (const quantity of [3, 0]) await writeDeliveredQuantity({ id, status }, line?.id ?? '', quantity);
    expect(await lines()).toMatchObject([{ delivered_qty: 0, is_marked }]);
  },
);

test('a made-to-order line tells what its supplier has not brought yet', async () => {
  const { id, sales_order_id } = await depot.noteInTransit();
  await sql(
    `with made as (insert into custom_products (company_id, name) values ($2, 'Bench') returning id)
     update delivery_note_items set custom_product_id = made.id from made where delivery_note_id = $1`,
    [id, depot.companyId],
  );
  await sql('update sales_order_items set received_qty = 2 where order_id = $1', [sales_order_id]);
  expect((await fetchDeliveryDetail(id, depot.companyId))?.items).toMatchObject([{ awaited_qty: 1 }]);
});

test("the day holds what is due, under way or finished today, and the delivery's own place", async () => {
  const cash = { cod_required: true, cod_amount: 100 };
  const [overdue, today, underWay, early, calledOff] = await depot.notes(
    { status: 'assigned', delivery_date: day(-1), customer_lat: 25.9, ...cash },
    {
      status: 'pending',
      delivery_date: day(0),
      shipping_address: 'The beach house',
      ...cash,
      cod_collected: true,
    },
    { status: 'in_transit', delivery_date: day(1), cod_amount: 7 },
    { status: 'partial', delivery_date: day(2), delivered_at: new Date().toISOString() },
    {
      status: 'cancelled',
      delivery_date: day(3),
      cod_collected: true,
      cod_collected_amount: 70,
      cod_collected_at: new Date().toISOString(),
      cod_collected_by: depot.driverId,
    },
    { status: 'returned', delivery_date: day(0) },
    { status: 'assigned', delivery_date: day(1) },
    { status: 'assigned' },
    { status: 'draft', delivery_date: day(0) },
    { status: 'delivered', delivery_date: day(-2), delivered_at: `${day(-2)}T10:00:00Z` },
    { status: 'assigned', delivery_date: day(0), driver_id: depot.otherDriverId },
  );
  expect(await fetchRouteStops(depot.companyId, depot.driverId)).toMatchObject([
    { id: overdue, status: 'pending', customer_lat: 25.1, customer_lng: 55.1 },
    { id: today, customer_address: 'The beach house', customer_lat: null },
    { id: underWay, status: 'in_transit', route_sequence: 3 },
    { id: early, status: 'delivered' },
    { id: calledOff, status: 'failed' },
  ]);
  // A dispatcher sees them all, and works his own where he drives too.
  const all = await fetchRouteStops(depot.companyId);
  const counts = [depot.cashierId, depot.otherDriverId].map((user) => stopsToWork(user, all).length);
  expect(counts).toEqual([6, 1]);
  expect(await fetchDriverTodayMission(depot.driverId, depot.companyId)).toEqual({
    totalStops: 3,
    firstStopCustomerName: 'Noor Haddad',
    codToCollect: 100,
  });
});

test.each([
  ['Palm Tower', 'Flat 3, PALM TOWER', 25.1],
  ['برج النخيل', 'شقة ٣، برج النخيل، دبي', 25.1],
  ['Villa 1', 'Villa 14', null],
  [null, 'The beach house', 25.1],
])(
  'a customer at %s whose goods go to "%s" has the latitude %p',
  async (address, shipping_address, customer_lat) => {
    await sql('update customers set address = $2 where company_id = $1', [depot.companyId, address]);
    await depot.notes({ status: 'in_transit', shipping_address });
    expect(await fetchRouteStops(depot.companyId)).toMatchObject([{ customer_lat }]);
  },
);

test('behind a long past, dispatch finds the old open note and the list begins with what is current', async () => {
  const past = await depot.notes(...Array(310).fill({ status: 'delivered', delivery_date: day(-3) }));
  const current = await depot.notes(
    { status: 'ready', delivery_date: day(-90) },
    { delivery_date: day(-1) },
    { status: 'delivered', delivery_date: day(0) },
    { status: 'draft' },
  );
  // A hosted backend may leave the status empty.
  await sql('alter table delivery_notes alter status drop not null');
  await sql('update delivery_notes set status = null where id = $1', [current[1]]);
  expect((await fetchAssignableDeliveries(depot.companyId)).map(({ id }) => id)).toEqual(
    expect.arrayContaining(current),
  );
  for (const limit of [2, 3, 200]) {
    const pages = await Promise.all(
      [0, 1, 2].map((page) => fetchDeliveryPage(depot, 'all', day(0), { offset: page * limit, limit })),
    );
    expect(pages.flat().map(({ id }) => id)).toEqual([...current, ...past.sort()].slice(0, 3 * limit));
  }
});

test('an order that becomes ready gets one note, which asks only for what is still due', async () => {
  const note = await depot.noteInTransit();
  expect(note).toMatchObject({
    cod_required: true,
    cod_amount: 1500,
    invoice_number: expect.stringMatching(/^INV-\d{4}-00001$/),
  });
  for (const status of ['on_hold', 'ready'])
    await sql('update sales_orders set status = $2 where id = $1', [note.sales_order_id, status]);
  // What the office has called off goes on no further note.
  await sql(`update sales_order_items set delivery_status = 'cancelled' where order_id = $1`, [
    note.sales_order_id,
  ]);
  await fail(note.id);
  for (const [currency, paid, due] of [
    ['KWD', 12.345, 1487.655],
    ['AED', 400, 1100],
    ['AED', 0, 1500],
  ]) {
    await sql('update companies set currency = $2 where id = $1', [depot.companyId, currency]);
    await sql('update invoices set paid_amount = $2 where id = $1', [note.invoice_id, paid]);
    const asked = await sql('select cod_amount from delivery_notes where company_id = $1', [depot.companyId]);
    expect(asked).toEqual([{ cod_amount: due }]);
  }
  // The driver's cash is booked by it, even if his proof arrives after the invoice was cancelled.
  await sql("update invoices set status = 'cancelled' where id = $1", [note.invoice_id]);
  expect(await noteById(note.id)).toMatchObject({ invoice_id: note.invoice_id });
});
