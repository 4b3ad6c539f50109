/*
 * Checks the purchasing rules that need no database: urgency, the first state of an order form,
 * inspection results, received lines and the requirements of a receipt. Each test hands plain
 * objects to the real functions. Rows are cast to their record types and hold just the fields that
 * the rule under test reads. Where a rule depends on today, the date is passed in or the clock is
 * faked.
 */
import { buildQAPayload, decisionOf, deriveGRNQAState } from './inspection/decisions';
import { firstForm } from './orderForm/orderForm';
import { type ManufacturingQueueItem, priorityOf } from './queue/queueItems';
import type { OrderLineForReceipt } from './receipts/receivableOrders';
import type { GoodsReceiptItemRecord } from './records';
import { acceptAllUnlessChanged, toReceiveLines, withReceived } from './wizard/lines';
import { blockingMessages, fileSize } from './wizard/requirements';

// Runs even after a failed assertion, so the clock faked for the inspection states never reaches a
// later test.
afterEach(() => jest.useRealTimers());

test('a line is urgent for a week ahead, and normal for thirty days', () => {
  // Counted from 1 March, these are a past day, 7, 8, 30 and 31 days ahead, and no date: both
  // limits are inclusive, and a past date is still urgent.
  const dates = ['2026-02-01', '2026-03-08', '2026-03-09', '2026-03-31', '2026-04-01', null];
  expect(dates.map((date) => priorityOf(date, '2026-03-01'))).toEqual([
    'high',
    'high',
    'medium',
    'medium',
    'low',
    'low',
  ]);
});

// The form asks for delivery a week before the goods are wanted, 15 March giving 8 March. A week
// before 4 March is already past, so today is used. Two different suppliers leave the choice open,
// while a missing one doesn't.
test.each([
  ['2026-03-15', ['a', null], '2026-03-08', 'a'],
  ['2026-03-04', ['a', 'b'], '2026-03-01', null],
])(
  'wanted on %s from %j, the form expects %s from %s',
  (expected_delivery_date, suppliers, expectedDate, supplierId) => {
    const items = suppliers.map(
      (supplier_id) => ({ supplier_id, expected_delivery_date }) as ManufacturingQueueItem,
    );
    expect(firstForm(items, null, '2026-03-01')).toMatchObject({ expectedDate, supplierId });
  },
);

// The typed count matters only for `partial`. It is capped at what was received, so 12 of 10
// passes all 10, and 2 of 2.3 must reject 0.3 without a floating-point tail. The reason is
// trimmed, and kept only when something is rejected.
test.each([
  ['pass_all', 10, 3, 'passed', 10, 0, null],
  ['fail_all', 10, 3, 'failed', 0, 10, 'Defective'],
  ['partial', 10, 12, 'passed', 10, 0, null],
  ['partial', 10, 0, 'failed', 0, 10, 'Defective'],
  ['partial', 2.3, 2, 'partial', 2, 0.3, 'Defective'],
  ['partial', 0, 0, 'passed', 0, 0, null],
] as const)('%s of %d with %d typed is %s', (decision, received, typed, ...payload) => {
  // `Object.values` ties the expected rows to the order of the payload's keys: status, accepted,
  // rejected, reason.
  expect(Object.values(buildQAPayload(decision, received, typed, ' Defective '))).toEqual(payload);
});

test.each([
  ['pending', 10, 'pass_all'],
  ['pending', 0, 'fail_all'],
  ['passed', 10, 'pass_all'],
  ['failed', 0, 'fail_all'],
] as const)('a %s line with %d of 10 accepted opens on %s', (qa_status, accepted_qty, decision) => {
  expect(decisionOf({ qa_status, accepted_qty, received_qty: 10 })).toBe(decision);
});

// With the clock at 10 March, a receipt of the 7th is still pending and one of the 6th is overdue.
// A failed line or finished inspection outweighs age.
test.each([
  [[], '2025-01-01', 'pending'],
  [[null, 'pending'], '2026-03-07', 'pending'],
  [[null, 'pending'], '2026-03-06', 'overdue'],
  [['failed', null], '2025-01-01', 'in_review'],
  [['passed', 'not_required'], '2025-01-01', 'completed'],
] as const)('lines %j of %s are %s', (statuses, date, state) => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9) });
  expect(
    deriveGRNQAState(
      statuses.map((qa_status) => ({ qa_status })),
      date,
    ),
  ).toBe(state);
});

// The typed list holds every count the field passes through: typing 12 goes through 1. A passing
// low count must not lower what is accepted in the end, and the 2 really rejected must stay
// rejected.
test.each([
  ['8 becomes 12', 8, 8, [1, 12], 12],
  ['the rest of a resumed draft has come', 3, 3, [6], 6],
  ['10 with 2 rejected become 12', 10, 8, [1, 12], 8],
  ['10 with 2 rejected become 6, and then 10', 10, 8, [6, 1, 10], 8],
])('a corrected count rejects nothing by itself: %s', (_, received_qty, accepted_qty, typed, accepted) => {
  const ordered = { id: 'line', product_id: 'chair', quantity: 12 } as OrderLineForReceipt;
  const stored = { purchase_order_item_id: 'line', received_qty, accepted_qty } as GoodsReceiptItemRecord;
  const [line] = toReceiveLines([ordered], [stored]).map((resumed) => typed.reduce(withReceived, resumed));
  expect(line && acceptAllUnlessChanged(line).accepted).toBe(accepted);
});

test('an item that was renamed when it was sold is received under its new name, with its size where the order has it', () => {
  const table = {
    sales_order_item: { name: 'Round table' },
    custom_product: { name: 'Table' },
    description: 'Solid oak, oiled',
  } as OrderLineForReceipt;
  // As an order made in this app describes it.
  const sized = { ...table, description: 'Round table: 180 cm, oak' };
  // The name at the sale wins over the product's own. The description is used where it carries
  // that name with the size, but 'Solid oak, oiled' is not.
  expect(toReceiveLines([table, sized], [])).toMatchObject([
    { name: 'Round table' },
    { name: 'Round table: 180 cm, oak' },
  ]);
});

test('a photo is no document, a linked scan is one, and a signature can never be given', () => {
  const requirements = ['photo', 'document', 'note', 'signature'].map((kind) => ({
    kind,
    label: kind,
    required: true,
  }));
  // Keeps the first word of each message, so the messages have to begin with the requirement's
  // label.
  const missing = (linkedDocument: object | null, note: string) =>
    blockingMessages(requirements, { documents: [{ document_type: 'photo' }], linkedDocument, note }).map(
      (message) => message.split(' ')[0],
    );
  expect(missing(null, ' ')).toEqual(['document', 'note', 'signature']);
  expect(missing({}, 'Dry')).toEqual(['signature']);
});

test('file sizes', () => {
  // Any content shows at least 1 KB, and megabytes start at exactly 1,048,576 bytes.
  expect([0, 10, 1_048_575, 1_048_576].map(fileSize)).toEqual(['0 KB', '1 KB', '1024 KB', '1.0 MB']);
});
