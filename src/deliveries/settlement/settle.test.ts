/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, pressUnheard, refuse } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { getDriverCollectionSummary } from '../collections/driverCollections';
import { notifyCashHandover } from '../handover/handover';
import { fetchRouteStops } from '../route/routeStops';
import { type Depot, openDepot } from '../testRows';
import { processCodSettlement, type Settlement } from './settle';
import { fetchSettlementPage } from './settlementHistory';
import { fetchDriverUnsettledCollections, fetchUnsettledDrivers } from './unsettledCash';

let depot: Depot;
beforeAll(hurryRetries);
beforeEach(async () => {
  depot = await openDepot();
});

/** So many collections of 0.10 each. */
async function settlementOf(count: number): Promise<Settlement> {
  const { companyId, driverId, cashierId } = depot;
  const collected = {
    cod_collected: true,
    cod_collected_amount: 0.1,
    cod_collected_by: driverId,
    cod_collected_at: '2026-03-01T10:00:00Z',
  };
  const collectionIds = await depot.notes(...Array(count).fill(collected));
  return {
    companyId,
    driverId,
    settledBy: cashierId,
    collectionIds,
    amount: count * 0.1,
    referenceNumber: 'CASH-1',
    notes: null,
  };
}

const history = async (search = '') => (await fetchSettlementPage(depot.companyId, 0, search)).rows;

/** The service as it runs on a second phone. */
function anotherPhone(): typeof processCodSettlement {
  let settle = processCodSettlement;
  jest.isolateModules(() => {
    settle = require('./settle').processCodSettlement;
  });
  return settle;
}

test.each([3, 1050])('two cashiers at once settle %i collections once', async (count) => {
  const settlement = await settlementOf(count);
  expect(await fetchDriverUnsettledCollections(depot.companyId, depot.driverId)).toHaveLength(count);
  const ends = await Promise.allSettled([
    processCodSettlement(settlement),
    anotherPhone()({
      ...settlement,
      settledBy: depot.otherCashierId,
      collectionIds: [...settlement.collectionIds].reverse(),
    }),
  ]);
  expect(ends.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(await history()).toMatchObject([
    { collections_count: count, settled_amount: count / 10, driver_name: 'Bilal Khan' },
  ]);
  expect(await getDriverCollectionSummary(depot.driverId, depot.companyId)).toMatchObject({
    total_settled: count / 10,
    total_unsettled: 0,
  });
});

test('after a settlement without an answer the same again is one, and other collections are another', async () => {
  const settlement = await settlementOf(2);
  const [first = '', second = ''] = settlement.collectionIds;
  const settle = (id: string) => processCodSettlement({ ...settlement, collectionIds: [id], amount: 0.1 });
  await pressUnheard(() => settle(first));
  await settle(first);
  expect(await history()).toHaveLength(1);
  await pressUnheard(() => settle(second));
  await expect(settle(first)).rejects.toThrow('Your first press has already settled 1 collection');
  expect(await history()).toHaveLength(2);
});

test('collections that are not what the cashier confirmed are refused whole', async () => {
  const settlement = await settlementOf(3);
  for (const change of [
    { amount: 0.4 },
    { driverId: depot.otherDriverId },
    { collectionIds: [], amount: 0 },
  ]) {
    await expect(processCodSettlement({ ...settlement, ...change })).rejects.toThrow('Nothing was settled');
  }
  expect(await history()).toEqual([]);
  expect(await fetchUnsettledDrivers(depot.companyId)).toMatchObject([{ unsettled_count: 3 }]);
});

test('the history is searched by reference or driver, whatever is typed', async () => {
  await processCodSettlement(await settlementOf(1));
  const found = await Promise.all(['cash-1', '(bilal),', 'imran', '"'].map(history));
  expect(found.map((rows) => rows.length)).toEqual([1, 1, 0, 0]);
});

test('a handover tells each cashier who is still there once, also of a second one of the same amount', async () => {
  const { companyId, driverId, cashierId, otherCashierId } = depot;
  const handover = {
    companyId,
    driverId,
    driverName: 'Bilal Khan',
    amount: 1500,
    collected: 1500,
    currency: 'AED',
    referenceNumber: 'HND-1',
  };
  const roles = (...held: [string, string][]) =>
    insert(
      'user_roles',
      held.map(([user_id, role_name]) => ({ company_id: companyId, user_id, role_name })),
    );
  await roles([driverId, 'cashier'], [otherCashierId, 'Cash Desk']);
  expect(await notifyCashHandover(handover)).toMatchObject({ sent: false, recipientCount: 0 });
  await sql(`update users set status = 'inactive' where id = $1`, [otherCashierId]);
  await roles([cashierId, 'cashier'], [cashierId, 'Senior Accountant'], [otherCashierId, 'cashier']);
  for (const collected of [1500, 1500, 3000])
    expect(await notifyCashHandover({ ...handover, collected })).toEqual({ sent: true, recipientCount: 1 });
  expect(await sql('select user_id from inbox_items where company_id = $1', [companyId])).toEqual(
    Array(2).fill({ user_id: cashierId }),
  );
});

// The last two take something away from the backend.
test('a backend without the procedure and the history still lists and settles', async () => {
  const settlement = await settlementOf(3);
  await depot.notes(
    { driver_id: depot.otherDriverId, cod_collected: true, cod_collected_amount: 200 },
    { driver_id: null, cod_collected: true, cod_collected_amount: 9 },
  );
  const drivers = await fetchUnsettledDrivers(depot.companyId);
  expect(drivers.map(({ total_unsettled }) => total_unsettled)).toEqual([200, 0.3]);
  await sql('drop function get_drivers_with_unsettled_cod');
  expect(await fetchUnsettledDrivers(depot.companyId)).toEqual(drivers);
  await processCodSettlement(settlement);
  expect(await fetchUnsettledDrivers(depot.companyId)).toHaveLength(1);
  await sql('drop table cod_settlements');
  expect(await history()).toEqual([]);
  // What older backends answer there.
  const restore = refuse('PGRST200', (request) => request === 'GET cod_settlements');
  expect(await history()).toEqual([]);
  restore();
});

test('cashier and driver see theirs also where the notes lack a column', async () => {
  const { companyId, driverId } = depot;
  const { collectionIds } = await settlementOf(1);
  const open = await depot.notes({ status: 'in_transit' });
  await sql(`alter table delivery_notes drop invoice_number, drop cod_collected_by, drop cod_settled_at,
    drop cod_settlement_reference cascade`);
  const lists = await Promise.all([
    fetchDriverUnsettledCollections(companyId, driverId),
    fetchRouteStops(companyId, driverId),
  ]);
  expect(lists.map((notes) => notes.map(({ id }) => id))).toEqual([collectionIds, open]);
});
