/** @jest-environment ./backend/testing/environment.ts */
import {
  beforeFirst,
  type Cut,
  cutNetwork,
  holdBack,
  hurryRetries,
  pressUnheard,
} from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { NoAnswer } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { fetchReceivingSnapshot } from '../hub/hubRows';
import { cancelPurchaseOrder } from '../orders/orders';
import { createGoodsReceipt, type GoodsReceipt } from '../receipts/receipts';
import type { OrderLineForReceipt } from '../receipts/receivableOrders';
import type { GoodsReceiptItemRecord } from '../records';
import { openOffice } from '../testRows';
import { loadReceiveFlow } from './flowData';
import { acceptAllUnlessChanged, toReceiveLines, withReceived } from './lines';
import { receiveLinesIntoStock } from './receiveLines';
import { AlreadySubmitted, saveLines } from './saveLines';
import { ALL_RECEIVED, countDraft, openReceiving } from './testRows';

// Replaced by an empty module, so that whatever imports it loads here without the real file
// access.
jest.mock('@/platform/files/readFile', () => ({}));

/**
 * The request that carries a batch of writes. Tests match on it to cut, delay or get ahead of
 * exactly that call.
 */
const COMMIT = 'POST rpc/commit_writes';
let office: Awaited<ReturnType<typeof openReceiving>>;
/**
 * Tests that need an order of their own assign it here before they call startDraft, which reads it
 * at that moment.
 */
let orderId: string;

beforeAll(() => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
  office = await openReceiving();
  orderId = office.orderId;
});
const books = () => office.books();

/**
 * A test can pass the id in, and so knows it even if the answer to the creation is lost.
 */
const startDraft = (id?: string) =>
  createGoodsReceipt(office.companyId, office.userId, {
    id,
    purchase_order_id: orderId,
    warehouse_id: office.main,
  });

/**
 * Counts belong to the order's lines by position. The default of 10 and 2 is the whole of the
 * order that openReceiving makes.
 */
const phone = (grnId: string, counts = [10, 2], linkedDocumentId?: string) =>
  countDraft(office, grnId, counts, { note: 'Wet box', linkedDocumentId });

test('a delivery of any number of lines takes two rounds, with its note, paper and task', async () => {
  const scan = await office.own('document_uploads', { file_name: 'slip.pdf', file_path: 'slip.pdf' });
  const run = await phone((await startDraft()).id, [10, 2], scan);
  // The condition is never true, so nothing is cut; the network just records the requests.
  const network = cutNetwork('before it is sent', () => false);
  await run.submit();
  network.restore();
  // Stock, note, paper and task have to travel in this single commit, since a separate write would
  // show up as a second entry.
  expect(network.requests.filter((request) => !request.startsWith('GET'))).toEqual([COMMIT]);
  expect(await books()).toEqual(ALL_RECEIVED);
  expect(await office.rows('document_uploads')).toMatchObject([{ status: 'posted' }]);
  expect(await office.rows('goods_receipts')).toMatchObject([{ notes: 'Wet box' }]);
});

test('its task names the order and the warehouse, also where the draft could not be read after its start', async () => {
  // The joined names are removed from the receipt, so the task can't take them from there.
  const receipt = { ...(await startDraft()), purchase_order: null, warehouse: null };
  await (await countDraft(office, receipt.id, [10, 2], { receipt })).submit();
  const [order] = await office.rows('purchase_orders');
  const [warehouse] = await sql('select name from warehouses where id = $1', [office.main]);
  expect(await office.rows('tasks')).toMatchObject([
    { metadata: { event: { po_number: order?.po_number, warehouse_name: warehouse?.name } } },
  ]);
});

test('goods are received also where the backend refuses the new status of their order', async () => {
  // With "not valid" the database skips the rows that exist and checks writes from now on, so just
  // the move to "received" is refused.
  await sql("alter table purchase_orders add constraint guarded check (status <> 'received') not valid");
  await (await phone((await startDraft()).id)).submit();
  await sql('alter table purchase_orders drop constraint guarded');
  expect(await books()).toEqual({ ...ALL_RECEIVED, order: 'sent' });
});

test('of two phones with one draft, one submits it, with its own counts', async () => {
  const { id } = await startDraft();
  // Both phones open the draft before either submits, so the second still believes it to be a
  // draft when its turn comes.
  const [first, other] = [await phone(id, [4, 0]), await phone(id, [4, 0])];
  await first.submit();
  await expect(other.submit()).rejects.toThrow(AlreadySubmitted);
  await expect(other.save()).rejects.toThrow(AlreadySubmitted);
  // Chairs bill at 40 a piece, so 160 stands for 4 of them: the other phone's equal count has
  // added nothing.
  expect(await books()).toMatchObject({ stock: [4, 0], billable: [160], order: 'partial' });
});

test('a colleague’s counts in the same draft are told at once before others take their place', async () => {
  const { id } = await startDraft();
  const first = await phone(id, [10, 2]);
  await phone(id, [4, 1]);
  await expect(first.save()).rejects.toThrow(/“Chair”: received 4, accepted 4\n“Sofa”: received 1/);
  // 160 and 100 are the colleague's 4 chairs and 1 sofa, so the refused save has overwritten
  // nothing.
  expect(await books()).toMatchObject({ billable: [160, 100] });
  // The refusal has told this phone of the other counts, so the next press goes through and puts
  // 10 and 2 in their place.
  await first.submit();
  expect(await books()).toMatchObject({ stock: [10, 2], billable: [400, 200] });
});

/**
 * Undefined is a line that this phone has not counted, whereas 0 is a count of none and replaces
 * what is stored.
 */
type Counts = (number | undefined)[];

/** A phone whose counts are saved and submitted as they are typed, whether or not an answer comes. */
async function openPhone(grnId?: string) {
  const { grn, poItems } = await loadReceiveFlow(office.companyId, {
    grnId: grnId ?? (await startDraft()).id,
  });
  const receipt = grn as GoodsReceipt;
  // The lines are built anew on each call and without saved rows, so the phone remembers nothing
  // from earlier answers, as if none had come.
  const count = (...counts: Counts) =>
    toReceiveLines(poItems, [])
      .map((line, index) => {
        const quantity = counts[index];
        // Marking the line as counted keeps withRows from replacing the typed quantity with the
        // stored one.
        return quantity === undefined ? line : { ...withReceived(line, quantity), isCounted: true };
      })
      .map(acceptAllUnlessChanged);
  return {
    save: (...counts: Counts) => saveLines(receipt, office.main, count(...counts)),
    submit: (note: string, ...counts: Counts) =>
      receiveLinesIntoStock({
        ...{ receipt, userId: office.userId, warehouseId: office.main },
        ...{ note, lines: count(...counts) },
      }),
  };
}

test('who submits a draft receives what a colleague has counted on the other lines, once', async () => {
  const { id } = await startDraft();
  // Both open the draft while it is empty, so neither knows of the other's counts from loading it.
  const [ana, ben] = [await openPhone(id), await openPhone(id)];
  await ana.save(6, undefined);
  expect(await ben.save(undefined, 2)).toMatchObject([{ received_qty: 6 }, { received_qty: 2 }]);
  // Ana leaves the second line uncounted, yet her result shows the 2 that Ben has stored for it.
  const received = [{ receiveState: 'success' }, { received: 2, receiveState: 'success' }];
  await pressUnheard(() => ana.submit('', 6, undefined));
  // The same press again after an answer that was not heard: stock has to end at 6 and 2, not at
  // 12 and 4.
  expect(await ana.submit('', 6, undefined)).toMatchObject(received);
  expect(await books()).toMatchObject({ stock: [6, 2], orderLines: [6, 2], billable: [240, 200] });
});

test('what a colleague counts while the receipt is being submitted goes into stock too', async () => {
  const { save, submit } = await openPhone();
  // Runs right before the first commit goes out, when the submission has already been put together
  // without the second line. The other user id makes the save a colleague's.
  beforeFirst(COMMIT, async () => {
    setUserContext(newId());
    await save(undefined, 2);
    setUserContext(office.userId);
  });
  await submit('', 6, undefined);
  // The colleague's 2 sofas at 100 are listed first here, then the 6 chairs at 40.
  expect(await books()).toMatchObject({ stock: [6, 2], orderLines: [6, 2], billable: [200, 240] });
});

test('goods that were counted on the wrong line without an answer are received on the right one', async () => {
  const { save, submit } = await openPhone();
  await pressUnheard(() => save(2, 0));
  // The 0 has to be written over the 2 chairs that were stored unheard; leaving the line uncounted
  // would keep them.
  await save(0, 2);
  await submit('', 0, 2);
  expect(await books()).toMatchObject({ stock: [0, 2], orderLines: [0, 2], billable: [0, 200] });
});

test('after a submission without an answer its note can be corrected, and its counts are told', async () => {
  const { save, submit } = await openPhone();
  await save(4, 0);
  // The receipt is submitted although the phone doesn't know it. From here on 4 chairs are a fact,
  // and a count of 3 is refused with a message that names them.
  await pressUnheard(() => submit('Wet', 4, 0));
  const told = 'This receipt has already been submitted:\n\n“Chair”: received 4, accepted 4';
  await expect(save(3, 0)).rejects.toThrow(told);
  await expect(submit('Wet', 3, 0)).rejects.toThrow(told);
  await pressUnheard(() => submit('Wet box', 4, 0), 1);
  expect(await submit('Wet box', 4, 0)).toMatchObject([
    { receiveState: 'success' },
    { receiveState: 'idle' },
  ]);
  // 4 of 12 pieces make the receipt partial, and a single task shows that the repeated presses
  // have not announced it twice.
  expect(await books()).toMatchObject({ stock: [4, 0], billable: [160], receipts: ['partial'], tasks: 1 });
  expect(await office.rows('goods_receipts')).toMatchObject([{ notes: 'Wet box' }]);
});

// In the first case the backend has heard nothing, in the second it has done the work and just the
// phone is unaware. The next press can't tell them apart, so both must end the same.
test.each<Cut>(['before it is sent', 'before its answer arrives'])(
  'without a network (%s) the next press puts every piece into stock once, with the note of by then',
  async (when) => {
    // Kept in a variable so that the note can change between presses; the run has to submit the
    // one that holds by then.
    const delivery = { note: 'Wet' };
    const run = await countDraft(office, (await startDraft()).id, [10, 2], delivery);
    const network = cutNetwork(when, () => true);
    await expect(run.submit()).rejects.toThrow();
    network.restore();
    // The second press sends a commit that is held back until the third has finished, like a
    // request stuck on a slow line.
    const late = holdBack(COMMIT);
    await expect(run.submit()).rejects.toThrow(NoAnswer);
    late.restore();
    delivery.note = 'Wet box';
    await run.submit();
    // The stale commit lands after the goods are in stock, and the books below must not show them
    // a second time.
    await late.arrive();
    expect(await books()).toEqual(ALL_RECEIVED);
    expect(await office.rows('goods_receipts')).toMatchObject([{ notes: 'Wet box' }]);
  },
);

test.each([
  // Another receipt has brought some of them.
  [6, 6, 0],
  [2, 2, 2],
  // The torn one was replaced.
  [3, 2, 2],
])(
  'where 2 are left, a draft with %i counted and %i accepted offers %i',
  (received_qty, accepted_qty, offered) => {
    // 6 ordered less 4 received leaves 2. An accepted count of 6 is above that, so the draft
    // counts as outdated and offers 0. With 3 received and 2 accepted it is not outdated, and the
    // 3 is limited to 2.
    const ordered = { id: 'rugs', product_id: 'rug', quantity: 6, received_quantity: 4 };
    const stored = { purchase_order_item_id: 'rugs', received_qty, accepted_qty };
    const [rugs] = toReceiveLines([ordered as OrderLineForReceipt], [stored as GoodsReceiptItemRecord]);
    expect(rugs).toMatchObject({ remaining: 2, received: offered, accepted: offered });
  },
);

test('two receipts at once add up and leave nobody the rest to receive, and a third draft is limited to what remains', async () => {
  // This rule makes a task for the rest whenever a receipt is partial. The other receipt brings
  // that rest, so the task must end as done.
  await office.own('task_trigger_rules', {
    rule_name: 'Receive the rest',
    trigger_event: 'goods_receipt.created',
    entity_type: 'goods_receipt',
    condition_json: { status: 'partial' },
    custom_task_config: { capability: 'receive_goods' },
  });
  const drafts = await Promise.all([startDraft(), startDraft(), startDraft()]);
  // Sorted, because it is open which of the simultaneous drafts gets which number; what counts is
  // that no two share one.
  expect(drafts.map(({ grn_number }) => grn_number.slice(-4)).sort()).toEqual(['0001', '0002', '0003']);
  const phones = [await phone(drafts[0].id, [10, 0]), await phone(drafts[1].id, [0, 2])];
  // Counted while chairs were still due, so this phone holds a 3 that the two submissions below
  // make obsolete.
  const third = await phone(drafts[2].id, [3, 0]);
  await Promise.all(phones.map((one) => one.submit()));
  expect(await books()).toMatchObject({ stock: [10, 2], orderLines: [10, 2], order: 'received' });
  const rest = (await office.rows('tasks')).filter(({ title }) => title === 'Receive the rest');
  expect(rest).toMatchObject([{ status: 'done' }]);
  await expect(cancelPurchaseOrder(orderId)).rejects.toThrow('is received by now');

  const { poItems, existingItems } = await loadReceiveFlow(office.companyId, { grnId: drafts[2].id });
  // Loaded afresh, the stored 3 is more than the 0 that remain, so both counts start at 0.
  expect(toReceiveLines(poItems, existingItems)).toMatchObject([
    { received: 0, accepted: 0 },
    { received: 0, accepted: 0 },
  ]);
  // The phone that still has its old 3 is told on submitting, per line; the sofas were not counted
  // and stay idle.
  expect(await third.submit()).toMatchObject([
    { receiveError: 'Only 0 of this line remain to be received' },
    { receiveState: 'idle' },
  ]);
});

test('a receipt that was begun twice is in progress until its order has arrived, also if the office has closed that', async () => {
  // Drafts are receipts in progress, recent ones those already submitted.
  const listed = async () => {
    const { drafts, recent } = await fetchReceivingSnapshot(office.companyId);
    return { drafts: drafts.length, submitted: recent.length };
  };
  await (await phone((await startDraft()).id, [4, 0])).submit();
  // Just the first of the two is submitted. The second has to leave the list by itself once
  // nothing of the order is left to arrive.
  const [begun] = [await startDraft(), await startDraft()];
  // 4 of the 10 chairs are in already, so 6 chairs and 2 sofas complete the order.
  const run = await phone(begun.id, [6, 2]);
  await sql("update purchase_orders set status = 'closed' where id = $1", [orderId]);
  expect(await listed()).toEqual({ drafts: 2, submitted: 1 });
  await run.submit();
  expect(await listed()).toEqual({ drafts: 0, submitted: 2 });
});

test('four receipts of the same products, each in its own order, are all received at the same moment', async () => {
  const products = Array.from({ length: 40 }, newId);
  await insert(
    'products',
    products.map((id) => ({ id, company_id: office.companyId, name: id })),
  );
  const phones = [];
  // Each order lists the same 40 products from a different starting point. Submissions that locked
  // stock in the order of their lines could then wait for each other in a circle and deadlock.
  for (const turn of [0, 11, 22, 33]) {
    const turned = [...products.slice(turn), ...products.slice(0, turn)];
    orderId = await office.order(turned.map((product_id) => ({ product_id, quantity: 1 })));
    phones.push(await phone((await startDraft()).id, Array(40).fill(1)));
  }
  await Promise.all(phones.map((one) => one.submit()));
  const held = await sql(
    'select distinct quantity_on_hand as held from warehouse_stock where product_id = any ($1)',
    [products],
  );
  // One distinct value means that the stock rows agree: 4 of each product, one from each receipt.
  expect(held).toEqual([{ held: 4 }]);
});

test('a receipt of 400 lines is received within the time that the backend gives it', async () => {
  // All 400 lines name the same chair, so their single pieces add up in one figure.
  orderId = await office.order(Array(400).fill({ product_id: office.chair, quantity: 1 }));
  await (await phone((await startDraft()).id, Array(400).fill(1))).submit();
  expect(await books()).toMatchObject({ stock: [400, 0] });
});

test('a draft and its lines are written once although their answers get lost', async () => {
  const id = newId();
  // Counts commits and no other requests, since the comparison before it must hold first. The
  // first, third and fifth lose their answers, and the ones between get through.
  let lost = 0;
  const network = cutNetwork(
    'before its answer arrives',
    (request) => request === COMMIT && lost++ % 2 === 0,
  );
  await startDraft(id);
  await (await phone(id)).save();
  network.restore();
  // One draft and one amount per line: the repeated commits have left no second copy of either.
  expect(await books()).toMatchObject({ receipts: ['draft'], billable: [400, 200] });
});

test('another company opens neither order nor draft', async () => {
  const { id } = await startDraft();
  // A second office stands for the other company. It is refused the draft by name, while the order
  // is simply not among those it can receive, hence the different messages.
  const { companyId } = await openOffice();
  await expect(loadReceiveFlow(companyId, { grnId: id })).rejects.toThrow('does not exist for your company');
  await expect(loadReceiveFlow(companyId, { poId: orderId })).rejects.toThrow('no longer receivable');
});
