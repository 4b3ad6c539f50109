/** @jest-environment ./backend/testing/environment.ts */
import { chance } from '@backend/demo/chance';
import {
  beforeFirst,
  type Cut,
  cutNetwork,
  hurryRetries,
  pressUnheard,
  refuse,
} from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { openStore, type Store } from '../testRows';
import { adjustStock, type StockAdjustmentInput } from './adjustment';
import { fetchInventoryMovements } from './movements';
import { createStockTransfer, type StockTransferInput } from './transfer';

const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];
let store: Store;
let logged: jest.SpyInstance;

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'warn').mockImplementation();
  logged = jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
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

test('a gain and a write-off move their two accounts in one order, so that they never wait for each other', async () => {
  await store.postingRules();
  await store.stock(store.main, 5);
  const { fetch } = globalThis;
  const orders: string[][] = [];
  globalThis.fetch = (input, init) => {
    const moved = String(init?.body).matchAll(/"table":"chart_of_accounts","match":{"id":"([^"]+)/g);
    orders.push([...moved].map(([, id = '']) => id));
    return fetch(input, init);
  };
  for (const quantity of [1, -1]) await adjust(quantity);
  globalThis.fetch = fetch;
  const [gain, writeOff] = orders.filter(({ length }) => length);
  expect(gain).toHaveLength(2);
  expect(writeOff).toEqual(gain);
});

test('two adjustments at once have a journal each, also in a project without the additions', async () => {
  await store.postingRules();
  await store.stock(store.main, 5);
  const restore = refuse('PGRST202', (request) => request === 'POST rpc/commit_writes');
  // By then the second one has drawn the same number.
  beforeFirst('POST rpc/commit_writes', () => adjust(1));
  await adjust(2).finally(restore);
  expect(await store.held()).toEqual([8, 0]);
  expect((await store.rows('transactions')).map(({ amount }) => amount)).toEqual([40, 80]);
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

test('a movement that is refused leaves the shelves as they were; a refused journal doesn’t stop it', async () => {
  await store.stock(store.main, 5);
  await expect(transfer(2, { destination_warehouse_id: newId() })).rejects.toMatchObject({ code: '23503' });
  await refusing('inventory_movements', 'false', async () => {
    await expect(transfer(2)).rejects.toMatchObject({ code: '23514' });
    await expect(adjust(-2)).rejects.toMatchObject({ code: '23514' });
  });
  expect(await store.held()).toEqual([5, 0]);

  await store.postingRules();
  await refusing('chart_of_accounts', "account_code <> '5510'", () => adjust(-1));
  expect([await store.held(), await store.balances()]).toEqual([
    [4, 0],
    [500, 1000],
  ]);
  expect(await store.rows('transactions')).toEqual([]);
  expect(logged).toHaveBeenCalledWith(
    expect.stringMatching(/GL posting FAILED .* \(count, inventory_writeoff, amount 40\)/),
    expect.anything(),
  );
});

test('a form that was changed after a lost answer is told that its first try stands', async () => {
  await store.stock(store.main, 10);
  const annex = await store.own('warehouses', { name: 'Warehouse 3' });
  const [counted, sent] = [newId(), newId()];
  for (const save of [() => adjust(3, { id: counted }), () => transfer(2, { id: sent })]) {
    await pressUnheard(save);
  }
  for (const changed of [
    () => adjust(4, { id: counted }),
    () => adjust(3, { id: counted, reason: 'Found in Count' }),
    () => transfer(3, { id: sent }),
    () => transfer(2, { id: sent, destination_warehouse_id: annex }),
  ])
    await expect(changed()).rejects.toThrow(AlreadyRecorded);
  expect(await store.held()).toEqual([11, 2, 0]);
});

test.each<[string, (id: string) => Promise<void>, number[], number[]]>([
  ['an adjustment', (id) => adjust(-3, { id }), [7, 0], [380, 1120]],
  ['a transfer', (id) => transfer(3, { id }), [7, 3], [500, 1000]],
])('%s takes two rounds, and counts once after a lost answer', async (_, book, held, balances) => {
  await store.postingRules();
  await store.stock(store.main, 10);
  const id = newId();
  await pressUnheard(() => book(id));
  const network = cutNetwork('before it is sent', () => false);
  await book(id).finally(network.restore);
  expect(network.requests.at(-1)).toBe('POST rpc/commit_writes');
  expect(network.requests.filter((request) => !request.startsWith('GET'))).toHaveLength(1);
  expect([await store.held(), await store.balances()]).toEqual([held, balances]);
});

test('of ten who draw the last four units at once, four get one', async () => {
  await store.stock(store.main, 4);
  const tries = await Promise.allSettled(Array.from({ length: 5 }, () => [adjust(-1), transfer(1)]).flat());
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(4);
  expect((await store.held())[0]).toBe(0);
});

test('ten clients on one product leave stock and books right, also where requests and answers get lost', async () => {
  await store.postingRules();
  const draw = chance('stock');
  const lost = CUTS.map((when) => cutNetwork(when, () => draw.happens(0.05)));
  const steps = [
    (id: string) => adjust(5, { id }),
    (id: string) => transfer(2, { id }),
    (id: string) => adjust(-1, { id }),
  ];
  const untilDone = async (step: (typeof steps)[number], id: string, tries = 1): Promise<void> => {
    expect(tries).toBeLessThan(50);
    await step(id).catch(() => untilDone(step, id, tries + 1));
  };
  await Promise.all(
    Array.from({ length: 10 }, async () => {
      for (const step of steps) await untilDone(step, newId());
    }),
  );
  for (const { restore } of lost.reverse()) restore();
  expect(await store.held()).toEqual([20, 20]);
  expect(await store.rows('transactions')).toHaveLength(20);
  expect(await store.balances()).toEqual([500 + 1600, 1000 - 1600]);
});
