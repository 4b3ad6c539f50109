/** @jest-environment ./backend/testing/environment.ts */
import { afterFirst, type Cut, cutNetwork, hurryRetries, refuse } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { newId } from '@/app/backend/ids';
import { finishOwedWork } from '@/app/backend/once/owedWork';
import { showAlert } from '@/ui/asking/alerts';
import { buildQAPayload, type LineForQA, obstacleTo } from '../inspection/decisions';
import { approveGoodsReceipt, completeGRNItemInspection, getGRNItemsForQA } from '../inspection/inspection';
import { cancelPurchaseOrder } from '../orders/orders';
import { receiveRegularProduct } from '../receipts/intoStock';
import { createGoodsReceipt } from '../receipts/receipts';
import { column, type Office, openOffice } from '../testRows';
import { settleBrokenRun } from './brokenRun';
import { loadReceiveFlow } from './flowData';
import { inState, type ReceiveLine, toReceiveLines } from './lines';
import { AlreadySubmitted } from './receiptHold';
import type { RunOutcome } from './receiveRun';
import { countDraft } from './testRows';

// Jest lifts these calls above the imports, so the modules under test already load with the
// replacements.
jest.mock('@/platform/files/readFile', () => ({}));
// A mock, so that a test can read what the user was told.
jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn() }));
jest.mock('./readReceivingAgain', () => ({ readReceivingAgain() {} }));

/**
 * The two ways to lose a request. In the first the backend has done nothing. In the second the
 * write has landed although the phone sees a failure, so a careless repeat would double it.
 */
const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];
/**
 * Both are replaced by each `setUp`, and the helpers below read them when called. A draft or phone
 * from before a `setUp` must not be used after it.
 */
let office: Office;
let orderId: string;

// `settle` logs each write that fails, and these tests make many of them fail on purpose.
beforeAll(() => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  hurryRetries();
});

/** Ten chairs and two sofas are on order. */
async function setUp() {
  // Storage and the alert mock outlive a round. The tests that loop call `setUp` themselves, since
  // `beforeEach` doesn't run between their rounds.
  await AsyncStorage.clear();
  jest.mocked(showAlert).mockClear();
  office = await openOffice();
  // The first line has a product and the second, which was sold to a customer, has none. So both
  // procedures are used: regular goods for the chairs, custom goods for the sofas.
  orderId = await office.order([
    { product_id: office.chair, quantity: 10, unit_price: 40, tax_percent: 5 },
    { ...(await office.sell('Sofa', 2)), quantity: 2, unit_price: 100 },
  ]);
  // With this rule a receipt's event leaves a task to count. A run raises the event whenever it
  // settles with goods in stock, so one task after several tries shows that repeats add nothing.
  await office.own('task_trigger_rules', {
    rule_name: 'Inspect',
    trigger_event: 'goods_receipt.created',
    entity_type: 'goods_receipt',
  });
}
beforeEach(setUp);

/**
 * With an `id` the same draft can be asked for twice. Without one each call starts another draft
 * on the same order.
 */
const startDraft = (id?: string) =>
  createGoodsReceipt(office.companyId, office.userId, {
    id,
    purchase_order_id: orderId,
    warehouse_id: office.main,
  });

/**
 * Each call is a phone with a run of its own, so two calls for one draft compete. The counts are
 * those of the chairs and then the sofas, and the draft already holds them when this resolves.
 */
const phone = (grnId: string, counts = [10, 2], linkedDocumentId?: string) =>
  countDraft(office, grnId, counts, { note: 'Wet box', linkedDocumentId });

/**
 * What must agree after a run, read from the database and not from the run's own outcome. Chairs
 * are looked up in the stock held, sofas on the sales order's line, as custom goods are received
 * for a sale.
 */
const books = async () => ({
  stock: [(await office.held())[0], (await office.rows('sales_order_items'))[0]?.received_qty],
  orderLines: await column(
    'select received_quantity from purchase_order_items where purchase_order_id = $1 order by created_at',
    orderId,
  ),
  billable: (await office.rows('goods_receipt_items')).map((line) => line.line_total),
  order: (await office.rows('purchase_orders'))[0]?.status,
  receipts: (await office.rows('goods_receipts')).map((receipt) => receipt.status),
  tasks: (await office.rows('tasks')).length,
});

/**
 * Billable is quantity times price without tax: 10 × 40 = 400 and 2 × 100 = 200. Goods that
 * entered twice would show as 20 or 4 in the first pair.
 */
const ALL_RECEIVED = {
  stock: [10, 2],
  orderLines: [10, 2],
  billable: [400, 200],
  order: 'received',
  receipts: ['pending_qc'],
  tasks: 1,
};

test('of two phones with one draft, one submits it', async () => {
  const { id } = await startDraft();
  const phones = [await phone(id), await phone(id)];
  // `allSettled` waits for both, so the books are not read while the winner is still writing.
  const results = await Promise.allSettled(phones.map((one) => one.submit()));
  expect(results.filter(({ status }) => status === 'rejected')).toEqual([
    { status: 'rejected', reason: new AlreadySubmitted() },
  ]);
  expect(await books()).toEqual(ALL_RECEIVED);
});

test('a colleague’s count in the same draft is told before another takes its place', async () => {
  const { id } = await startDraft();
  // The second phone is opened last, so its 4 and 2 are what the draft holds when the first one
  // saves.
  const [first] = [await phone(id, [10, 0]), await phone(id, [4, 2])];
  await expect(first.save()).rejects.toThrow(
    '“Chair” has been counted by somebody else meanwhile: received 4',
  );
  // The refused save has changed nothing: 4 × 40 = 160. Having been told, the same phone may save
  // again and put its 10 in place.
  expect(await books()).toMatchObject({ billable: [160, 200] });
  await first.save();
  expect(await books()).toMatchObject({ billable: [400, 200] });
});

test('the counts of the phone that submits hold, whatever another saves before or after', async () => {
  const { id } = await startDraft();
  const [first, other] = [await phone(id, [4, 0]), await phone(id, [7, 2])];
  // Lets the submission slip in once the other phone's save has read the receipt, so that save
  // goes on with a status that is out of date.
  afterFirst('GET goods_receipts', first.submit);
  await expect(other.save()).rejects.toThrow('counted by somebody else meanwhile: received 4');
  await expect(other.save()).rejects.toThrow('already partial');
  expect(await books()).toMatchObject({ stock: [4, 0], billable: [160, 0], order: 'partial' });
});

test.each(CUTS.flatMap((when) => [1, Infinity].map((length) => [when, length] as const)))(
  'a cut at each request of the run, %s, %d requests long, puts every piece into stock once',
  async (when, length) => {
    // Round `at` disturbs the request of that number. The loop ends with the first round in which
    // the run finishes before getting that far.
    for (let at = 1, isHit = true; isHit; at++) {
      await setUp();
      const scan = await office.own('document_uploads', { file_name: 'slip.pdf', file_path: 'slip.pdf' });
      const run = await phone((await startDraft()).id, [10, 2], scan);
      let sent = 0;
      // The count goes up before it is compared, so requests are numbered from 1. With `at` 3, a
      // length of 1 cuts just the third, and `Infinity` cuts the third and whatever follows.
      const network = cutNetwork(when, () => ++sent >= at && sent < at + length);
      let outcome: RunOutcome | null = await run.submit().catch(() => null);
      network.restore();
      isHit = sent >= at;
      // Guards the loop itself: if it ended before 15 requests had been hit, the test would pass
      // while proving little.
      expect(isHit || at > 15).toBe(true);

      // There is no outcome when the receipt couldn't be taken hold of. Nothing was sent then, so
      // the user simply submits again.
      outcome ??= await run.submit();
      const inStock = (await books()).stock;
      for (const line of inState(outcome.lines, 'unanswered')) {
        // Plays the user who goes and looks at the shelf, and answers for the line by what is
        // there.
        const isThere = inStock[line.poItem.product_id ? 0 : 1];
        outcome = await (isThere ? run.takeAsInStock(line) : run.sendAgain(line));
      }
      if (inState(outcome.lines, 'failed').length) outcome = await run.retryFailed();
      // Last, because each earlier try settles again and brings its own list of warnings.
      if (outcome.warnings.length) outcome = await run.retryWarnings();

      // `at` stands on both sides so that a failure names the request that was cut.
      expect({ at, ...(await books()) }).toEqual({ at, ...ALL_RECEIVED });
      expect(outcome).toMatchObject({ warnings: [], finalStatus: 'pending_qc' });
      expect(await office.rows('document_uploads')).toMatchObject([{ status: 'posted' }]);
      expect(await office.rows('goods_receipts')).toMatchObject([{ notes: 'Wet box' }]);
    }
  },
);

test('a line without an answer stays out of the plain retry, and sending it again doubles nothing', async () => {
  const run = await phone((await startDraft()).id);
  const network = cutNetwork('before its answer arrives', (request) => request.includes('rpc/receive_'));
  await run.submit();
  const { lines, finalStatus } = await run.retryFailed();
  network.restore();
  // The two calls are those of `submit`. `retryFailed` picks lines in state `failed`, and these
  // are `unanswered`, so it adds none.
  expect([
    finalStatus,
    network.requests.filter((request) => request.includes('rpc/receive_')).length,
  ]).toEqual(['partial', 2]);
  // These lines still carry the state `unanswered`, from which `callProcedure` tells the backend
  // that they are sent again.
  for (const line of lines) await run.sendAgain(line);
  expect(await books()).toEqual(ALL_RECEIVED);
});

test('a database that takes no writes for a while costs another try, and nothing else', async () => {
  const run = await phone((await startDraft()).id);
  let isReadOnly = false;
  const restore = refuse('25006', (request) => {
    // Stays true from the first goods on. The receipt could still be taken hold of before, but no
    // later write gets through, so the final status is null.
    isReadOnly ||= request.includes('rpc/receive_');
    return isReadOnly && !request.startsWith('GET');
  });
  const { lines, finalStatus } = await run.submit();
  restore();
  expect([inState(lines, 'failed').length, finalStatus]).toEqual([2, null]);
  expect(await run.retryFailed()).toMatchObject({ warnings: [], finalStatus: 'pending_qc' });
  expect(await books()).toEqual(ALL_RECEIVED);
});

test.each(['PGRST002', '55P03'])(
  'sent again while the database is away (%s), a line that is in stock keeps its receipt',
  async (code) => {
    const run = await phone((await startDraft()).id);
    const network = cutNetwork('before its answer arrives', (request) => request.includes('rpc/receive_'));
    const [chairs, sofas] = (await run.submit()).lines as [ReceiveLine, ReceiveLine];
    network.restore();
    // The goods are in stock since `submit`. A refusal of the repeat says nothing about the first
    // sending, so the lines must stay `unanswered`: as `failed` they would lose their counts on
    // the receipt.
    const restore = refuse(code, (request) => request.includes('rpc/receive_'));
    await run.sendAgain(chairs);
    const outcome = await run.sendAgain(sofas);
    restore();
    expect(inState(outcome.lines, 'unanswered')).toHaveLength(2);
    expect(await books()).toMatchObject({ receipts: ['partial'] });
    await run.sendAgain(chairs);
    await run.sendAgain(sofas);
    expect(await books()).toEqual(ALL_RECEIVED);
  },
);

test('a retry keeps away from a receipt that a colleague has submitted since', async () => {
  const { id } = await startDraft();
  const [late, colleague] = [await phone(id), await phone(id, [5, 0])];
  const setActive = (active: boolean) =>
    sql('update warehouses set is_active = $2 where id = $1', [office.main, active]);
  // A closed warehouse makes the backend refuse the goods, so the run wants to turn the receipt
  // back into a draft.
  await setActive(false);
  let isRefused = false;
  // Loses the answers about the receipt once goods were tried. The phone is left with a warning,
  // while the receipt is a draft that the colleague can submit.
  const network = cutNetwork('before its answer arrives', (request) => {
    isRefused ||= request.includes('rpc/receive_');
    return isRefused && request.endsWith(' goods_receipts');
  });
  const { warnings } = await late.submit();
  network.restore();
  expect(warnings).toHaveLength(1);
  await setActive(true);
  await colleague.submit();
  const found = await books();
  expect(found).toMatchObject({ stock: [5, 0], receipts: ['partial'], billable: [200, 0] });
  // Whether the retry throws is left open. What counts is that the colleague's receipt stays as it
  // was.
  await late.retryWarnings().catch(() => {});
  expect(await books()).toEqual(found);
});

/**
 * The key matches the `kind` under which a run writes itself down.
 */
const finishLeftRuns = () => finishOwedWork({ receipt: settleBrokenRun });

test.each(CUTS)(
  'a run that is left for good at each request, %s, is settled later, and the rest enters stock once',
  async (when) => {
    for (let at = 1, isHit = true; isHit; at++) {
      await setUp();
      const { id } = await startDraft();
      const run = await phone(id);
      let sent = 0;
      // This cut counts the requests and hits number `at`. The next one just reads that count and
      // holds back what follows, like a phone that has gone dark.
      const cut = cutNetwork(when, () => ++sent === at);
      const silence = cutNetwork('before it is sent', () => sent >= at);
      await run.submit().catch(() => null);
      await run.leave();
      silence.restore();
      cut.restore();
      isHit = sent >= at;
      expect(isHit || at > 15).toBe(true);
      expect(await finishLeftRuns()).toBe(true);

      const found = await books();
      const [chairs, sofas] = found.stock;
      // Chairs are sent before sofas, so the sofas' stock tells that both are in. With chairs
      // alone the sofas' amount drops to 0. With neither, the receipt is a draft again and keeps
      // its counts.
      const settled = sofas
        ? ALL_RECEIVED
        : chairs
          ? { orderLines: [10, 0], billable: [400, 0], order: 'partial', receipts: ['partial'], tasks: 1 }
          : { orderLines: [0, 0], billable: [400, 200], order: 'sent', receipts: ['draft'], tasks: 0 };
      expect({ at, ...found }).toMatchObject({ at, ...settled });
      if (sofas) continue;
      if (chairs)
        expect(showAlert).toHaveBeenCalledWith(
          'Receipt interrupted',
          expect.stringContaining('stock: Sofa.'),
        );
      // A receipt that holds the chairs is submitted, so the sofas need a new one. Otherwise the
      // old draft serves again.
      await (await phone(chairs ? (await startDraft()).id : id)).submit();
      expect({ at, ...(await books()) }).toMatchObject({
        at,
        stock: [10, 2],
        orderLines: [10, 2],
        order: 'received',
      });
    }
  },
);

test('goods that a lost phone has put into stock are not offered again, and are counted once when it returns', async () => {
  const lost = await phone((await startDraft()).id, [4, 0]);
  const network = cutNetwork('before its answer arrives', (request) => request.includes('rpc/receive_'));
  await lost.submit();
  network.restore();
  // Both openings must offer 10 − 4 = 6, although the phone that sent the four never heard that
  // they arrived.
  const opened = await Promise.all([1, 2].map(() => loadReceiveFlow(office.companyId, { poId: orderId })));
  expect(opened.map(({ poItems }) => toReceiveLines(poItems, [])[0]?.remaining)).toEqual([6, 6]);
  await lost.leave();
  await finishLeftRuns();
  expect(await books()).toMatchObject({ stock: [4, 0], orderLines: [4, 0], billable: [160], tasks: 1 });
});

test('a left run keeps away from a receipt that another phone has taken', async () => {
  const { id } = await startDraft();
  const [late, other] = [await phone(id), await phone(id)];
  const network = cutNetwork('before it is sent', (request) => request.includes('rpc/receive_'));
  await other.submit();
  network.restore();
  // The other phone's goods got lost, but it had already moved the receipt to `partial`, and that
  // is enough to keep this one out.
  await expect(late.submit()).rejects.toThrow(AlreadySubmitted);
  await late.leave();
  await finishLeftRuns();
  expect(await books()).toMatchObject({ receipts: ['partial'], billable: [400, 200] });
});

// The first case loses both lines, so the receipt ends as a draft. The second loses the chairs
// alone: the receipt stays submitted, with nothing accepted on their line.
test.each([
  ['rpc/receive_', 'This receipt has not been submitted'],
  ['rpc/receive_regular', 'Nothing of this line is accepted on the receipt'],
])(
  'what never arrived (%s) is not taken as in stock, nor let in once it is given up',
  async (lost, error) => {
    const { id } = await startDraft();
    const run = await phone(id);
    const network = cutNetwork('before it is sent', (request) => request.includes(lost));
    const chairs = (await run.submit()).lines[0] as ReceiveLine;
    network.restore();
    expect((await run.takeAsInStock(chairs)).lines[0]?.receiveState).toBe('unanswered');
    await run.leave();
    await finishLeftRuns();
    // Stands for the lost request turning up after all. Let in now, the goods would be in stock
    // without being counted on the receipt.
    const late = await receiveRegularProduct(office.companyId, office.userId, {
      goods_receipt_id: id,
      purchase_order_item_id: chairs.poItem.id,
      product_id: office.chair,
      warehouse_id: office.main,
      accepted_qty: 10,
      unit_cost: 40,
    });
    expect(late).toEqual({ success: false, error });
  },
);

test('a refused line is not billable until its retry, which an approval ends', async () => {
  const { id } = await startDraft();
  const run = await phone(id);
  const sold = (quantity: number) =>
    sql('update purchase_order_items set quantity = $2 where purchase_order_id = $1 and product_id is null', [
      orderId,
      quantity,
    ]);
  // Two sofas are counted, and now one is on order, so the backend refuses that line and takes the
  // chairs.
  await sold(1);
  const { lines } = await run.submit();
  expect(lines[1]).toMatchObject({
    receiveState: 'failed',
    receiveError: 'Only 1 of this line remain to be received',
  });
  expect(await books()).toMatchObject({ stock: [10, 0], billable: [400, 0], receipts: ['partial'] });
  await sold(2);
  await run.retryFailed();
  expect(await books()).toEqual(ALL_RECEIVED);

  await approveGoodsReceipt(office.companyId, id);
  // No line is `failed` any more, yet it throws, because a try takes hold of the receipt before it
  // looks at its lines.
  await expect(run.retryFailed()).rejects.toThrow(AlreadySubmitted);
});

test('a run that was given up halfway is approved only without what never arrived', async () => {
  const { id } = await startDraft();
  const run = await phone(id);
  const network = cutNetwork('before it is sent', (request) => request.endsWith('receive_custom_product'));
  await run.submit();
  network.restore();
  await expect(approveGoodsReceipt(office.companyId, id)).rejects.toThrow('Sofa never entered stock');
  const lines = await getGRNItemsForQA(office.companyId, id);
  const sofa = lines.find((line) => line.custom_product_id) as LineForQA;
  expect(obstacleTo(2, sofa)).toContain('Not in stock');
  // Failing both sofas leaves nothing accepted on their line, which removes what stood in the way
  // of the approval.
  await completeGRNItemInspection(sofa, buildQAPayload('fail_all', 2, 0, 'Other'), office.userId, '');
  await approveGoodsReceipt(office.companyId, id);
  expect(await books()).toMatchObject({ stock: [10, 0], billable: [400, 0], receipts: ['approved'] });
});

test('when every line is refused the receipt is a draft again, which is not approved', async () => {
  const { id } = await startDraft();
  const run = await phone(id);
  await cancelPurchaseOrder(orderId);
  expect(await run.submit()).toMatchObject({ finalStatus: 'draft', warnings: [] });
  await expect(approveGoodsReceipt(office.companyId, id)).rejects.toThrow('still a draft');
  // The amounts are those of a full receipt because a draft keeps its counts. They are set to zero
  // for refused lines on a submitted one.
  expect(await books()).toEqual({
    ...ALL_RECEIVED,
    stock: [0, 0],
    orderLines: [0, 0],
    order: 'cancelled',
    receipts: ['draft'],
    tasks: 0,
  });
});

test('two receipts at once add up, and a third draft is limited to what remains', async () => {
  const drafts = await Promise.all([startDraft(), startDraft(), startDraft()]);
  expect(drafts.map(({ grn_number }) => grn_number.slice(-4)).sort()).toEqual(['0001', '0002', '0003']);
  const phones = [await phone(drafts[0].id, [3, 1]), await phone(drafts[1].id, [4, 1])];
  // Counted as 10 and 2 while that much was still due. After 3 + 4 chairs and 1 + 1 sofas have
  // come in, the draft opens with 3 and 0.
  await phone(drafts[2].id);
  await Promise.all(phones.map((one) => one.submit()));
  expect(await books()).toMatchObject({ stock: [7, 2], orderLines: [7, 2], order: 'partial' });
  await expect(cancelPurchaseOrder(orderId)).rejects.toThrow('were accepted, so it can no longer');

  const { poItems, existingItems } = await loadReceiveFlow(office.companyId, { grnId: drafts[2].id });
  expect(toReceiveLines(poItems, existingItems)).toMatchObject([
    { received: 3, accepted: 3 },
    { received: 0, accepted: 0 },
  ]);
});

test('a draft and its lines are written once although their answers get lost', async () => {
  // The id is made before the first try, so the second call can meet the row that the first one
  // wrote.
  const id = newId();
  const network = cutNetwork('before its answer arrives', (request) => request.startsWith('POST goods_'));
  await startDraft(id);
  await startDraft(id);
  await (await phone(id)).save();
  network.restore();
  expect(await books()).toMatchObject({ receipts: ['draft'], billable: [400, 200] });
});

test('another company opens neither order nor draft', async () => {
  const { id } = await startDraft();
  // Only the company is taken from the second office; the draft and the order still belong to the
  // first. Knowing their ids must not be enough.
  const { companyId } = await openOffice();
  await expect(loadReceiveFlow(companyId, { grnId: id })).rejects.toThrow('does not exist for your company');
  await expect(loadReceiveFlow(companyId, { poId: orderId })).rejects.toThrow('no longer receivable');
});
