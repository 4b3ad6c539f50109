/** @jest-environment ./backend/testing/environment.ts */
import { chance } from '@backend/demo/chance';
import { type Cut, cutNetwork, hurryRetries, interfere } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { causeOf, NothingWritten } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { finishOwedWork } from '@/app/backend/once/owedWork';
import { DAY_MS, tenantToday } from '@/app/company/tenantClock';
import { openStore, type Store } from '../testRows';
import { adjustStock, type StockAdjustmentInput } from './adjustment';
import { settleStock } from './booking';
import { fetchInventoryMovements } from './movements';
import { createStockTransfer, type StockTransferInput } from './transfer';

const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];
let store: Store;
let logged: jest.SpyInstance;

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  logged = jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
  await AsyncStorage.clear();
  logged.mockClear();
  store = await openStore();
});

const adjust = (adjustment_quantity: number, more: Partial<StockAdjustmentInput> = {}) =>
  adjustStock({
    product_id: store.chair,
    warehouse_id: store.main,
    adjustment_quantity,
    adjustment_type: 'count',
    reason: 'Other',
    ...more,
  });

const transfer = (quantity: number, more: Partial<StockTransferInput> = {}) =>
  createStockTransfer({
    product_id: store.chair,
    source_warehouse_id: store.main,
    destination_warehouse_id: store.shop,
    quantity,
    ...more,
  });

const finishOwed = async () => expect(await finishOwedWork({ stock: settleStock })).toBe(true);

/** Runs something while the backend refuses what the check forbids. */
async function refusing(table: string, check: string, run: () => Promise<unknown>) {
  await sql(`alter table ${table} add constraint refused check (${check}) not valid`);
  try {
    await run();
  } finally {
    await sql(`alter table ${table} drop constraint refused`);
  }
}

test('an adjustment leaves a movement, a numbered journal and two moved balances', async () => {
  const { expense, inventory } = await store.postingRules();
  await adjust(10, { adjustment_type: 'purchase' });
  const day = new Date().toISOString().slice(0, 10).replaceAll('-', '');
  await store.own('transactions', { transaction_number: `ADJ-JE-${day}-0002`, transaction_type: 'journal' });
  const id = newId();
  await adjust(-3, { id, reason: 'Lost in Count', notes: 'aisle 4' });

  expect(await fetchInventoryMovements({ productId: store.chair, limit: 1 })).toMatchObject([
    {
      id,
      quantity: -3,
      quantity_before: 10,
      quantity_after: 7,
      unit_cost: 40,
      notes: 'Lost in Count: aisle 4',
      created_by_name: 'Tariq',
    },
  ]);
  expect((await store.rows('transactions')).slice(1)).toMatchObject([
    {
      transaction_number: `ADJ-JE-${day}-0003`,
      amount: 120,
      coa_id: expense,
      contra_coa_id: inventory,
      reference_number: id,
      description: 'Inventory adjustment (count): Lost in Count',
      idempotency_key: `stock-adj:${store.companyId}:mv:${id}`,
    },
  ]);
  expect(await store.balances()).toEqual([380, 1120]);

  await adjust(2, { unit_cost: 5 });
  await adjust(2, { unit_cost: 0 });
  await store.own('account_mappings', {
    event_type: 'inventory_gain',
    debit_account_id: inventory,
    priority: 1,
  });
  await adjust(2);
  expect(await store.balances()).toEqual([390, 1110]);
});

test('a journal that is finished days later bears its movement’s day', async () => {
  await store.postingRules();
  const network = cutNetwork('before it is sent', (request) => request === 'POST transactions');
  await adjust(2).finally(network.restore);
  expect(await store.rows('transactions')).toEqual([]);
  const today = tenantToday();
  jest.useFakeTimers({ now: Date.now() + 3 * DAY_MS, doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  await finishOwed().finally(jest.useRealTimers);
  expect(await store.rows('transactions')).toMatchObject([{ transaction_date: today }]);
});

test('only removals are refused for going below zero', async () => {
  await sql('update warehouses set allows_negative_stock = true where id = $1', [store.main]);
  await store.stock(store.main, -5);
  await adjust(2);
  await expect(adjust(-1)).rejects.toThrow('Adjustment would result in negative stock');
  await expect(adjust(-1, { warehouse_id: store.shop })).rejects.toThrow('negative stock');
  expect(await store.held()).toEqual([-3, 0]);
});

test('a transfer moves reserved units too, and refuses what makes no sense', async () => {
  await store.stock(store.main, 5, store.chair, 4);
  await expect(transfer(6)).rejects.toThrow('Insufficient stock for transfer');
  await expect(transfer(0)).rejects.toThrow('Transfer quantity must be positive');
  await expect(transfer(1, { destination_warehouse_id: store.main })).rejects.toThrow('different warehouses');
  await transfer(5);
  expect(await store.held()).toEqual([0, 5]);
  expect((await store.rows('inventory_movements', 'movement_type')).slice(1)).toMatchObject([
    { movement_type: 'transfer_in', quantity_before: 0, quantity_after: 5, notes: 'Stock transfer in' },
    { movement_type: 'transfer_out', quantity_before: 5, quantity_after: 0, notes: 'Stock transfer out' },
  ]);
});

test('a refused step gives the earlier ones back; a refused balance stops neither the other nor the adjustment', async () => {
  await store.stock(store.main, 5);
  await expect(transfer(2, { destination_warehouse_id: newId() })).rejects.toMatchObject({ code: '23503' });
  await refusing('inventory_movements', 'false', async () => {
    await expect(transfer(2)).rejects.toMatchObject({ code: '23514' });
    await expect(adjust(-2)).rejects.toMatchObject({ code: '23514' });
  });
  expect(await store.held()).toEqual([5, 0]);

  await store.postingRules();
  await refusing('chart_of_accounts', "account_code <> '5510'", () => adjust(-1));
  expect(await store.balances()).toEqual([460, 1000]);
  expect(logged).toHaveBeenCalledWith(expect.stringContaining('GL posting FAILED'), expect.anything());
});

test('a form that was changed after a lost answer is told that its first try stands', async () => {
  const id = newId();
  await adjust(3, { id });
  for (const changed of [adjust(4, { id }), adjust(3, { id, reason: 'Found in Count' })])
    await expect(changed).rejects.toThrow('3 units, “Other”');
  expect(await store.held()).toEqual([3, 0]);
});

describe.each([
  ['an adjustment', (id: string) => adjust(-3, { id }), [7, 0], [380, 1120]],
  ['a transfer', (id: string) => transfer(3, { id }), [7, 3], [500, 1000]],
])('%s', (_, book, held, balances) => {
  /** Tries every request of the booking in turn, each time in a new store. */
  async function atEachRequest(attempt: (place: number) => Promise<boolean>) {
    let place = 0;
    for (let isHit = true; isHit; ) {
      store = await openStore();
      await store.postingRules();
      await store.stock(store.main, 10);
      isHit = await attempt(++place);
    }
    expect(place).toBeGreaterThan(7);
  }

  test.each(CUTS)(
    'is whole or undone when the network goes for long at any request, %s',
    async (when) => {
      await atEachRequest(async (place) => {
        const id = newId();
        let sent = 0;
        const network = cutNetwork(when, () => ++sent >= place);
        const possible = await book(id).then(
          () => [held],
          (error) => (causeOf(error, NothingWritten) ? [[10, 0]] : [held, [10, 0]]),
        );
        network.restore();
        await finishOwed();
        expect(possible).toContainEqual(await store.held());

        await book(id);
        expect([await store.held(), await store.balances()]).toEqual([held, balances]);
        return sent >= place;
      });
    },
    120_000,
  );

  test.each(CUTS)(
    'counts once when one request is lost %s and a colleague comes between',
    async (when) => {
      await atEachRequest(async (place) => {
        const id = newId();
        let sent = 0;
        let gained = 0;
        const network = interfere(
          when,
          () => ++sent === place,
          async () => {
            for (const warehouse_id of [store.main, store.shop])
              await adjust(20, { warehouse_id, adjustment_type: 'purchase' });
            gained = 20;
          },
        );
        await book(id).catch(() => book(id));
        network.restore();
        await finishOwed();
        expect([await store.held(), await store.balances()]).toEqual([
          held.map((units) => units + gained),
          balances,
        ]);
        return gained > 0;
      });
    },
    120_000,
  );
});

test('of ten who draw the last four units at once, four get one', async () => {
  await store.stock(store.main, 4);
  const tries = await Promise.allSettled(
    Array.from({ length: 10 }, (_, client) => (client % 2 ? adjust(-1) : transfer(1))),
  );
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(4);
  expect((await store.held())[0]).toBe(0);
});

test.each([
  [0, CUTS[0]],
  [0.1, CUTS[0]],
  [0.1, CUTS[1]],
])(
  'ten clients on one product leave stock and books right, with a share of %s of the requests lost %s',
  async (share, when) => {
    await store.postingRules();
    const draw = chance(`stock ${when}`);
    const network = cutNetwork(when as Cut, () => draw.happens(share));
    const steps = [
      (id: string) => adjust(5, { id }),
      (id: string) => transfer(2, { id }),
      (id: string) => adjust(-1, { id }),
    ];
    await Promise.all(
      Array.from({ length: 10 }, async () => {
        for (const step of steps) {
          const id = newId();
          for (
            let tries = 1;
            !(await step(id).then(
              () => true,
              () => false,
            ));
            tries++
          )
            expect(tries).toBeLessThan(50);
        }
      }),
    ).finally(network.restore);
    await finishOwed();
    expect(await store.held()).toEqual([20, 20]);
    expect(await store.rows('transactions')).toHaveLength(20);
    expect(await store.balances()).toEqual([500 + 1600, 1000 - 1600]);
  },
);
