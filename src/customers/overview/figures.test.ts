import type { EnquiryLog, SessionActivityEntry } from './entries';
import { countedOnce, productInterests } from './figures';
import { deliveryPill, durationOf, orderPill, quotePill } from './wording';

const log = (
  product_id: string,
  action: string,
  price: number | string = 0,
  session_id = 'one',
): EnquiryLog => ({
  product_id,
  action,
  unit_price_at_enquiry: price,
  session_id,
  products: null,
});

test.each([
  [
    [log('sofa', 'viewed', 100), log('sofa', 'scanned', '120'), log('sofa', 'added_to_bucket')],
    [1, 1, 120],
  ],
  [
    [log('sofa', 'viewed', 'x'), log('bed', 'viewed')],
    [2, 5, 900],
  ],
  [[log('sofa', 'added_to_bucket', 50, 'another')], [7, 5, 900]],
])('a session is countedOnce as far as its logs go, case %#', (logs, expected) => {
  const stored = { id: 'one', products_scanned: 7, products_added_to_bucket: 5, total_enquiry_value: 900 };
  const session = countedOnce(stored as SessionActivityEntry, logs);
  expect([session.products_scanned, session.products_added_to_bucket, session.total_enquiry_value]).toEqual(
    expected,
  );
});

test('interests rank by kinds of action, not by their number', () => {
  const logs = [
    log('bed', 'viewed'),
    log('bed', 'viewed'),
    log('bed', 'viewed'),
    log('rug', 'viewed'),
    log('sofa', 'viewed'),
    log('sofa', 'shared'),
  ];
  expect(productInterests(logs).map(({ product_id }) => product_id)).toEqual(['sofa', 'bed', 'rug']);
});

test.each([
  ['sent', '2026-03-01', 'Expired'],
  ['sent', '2026-03-02', 'Sent'],
  ['viewed', null, 'Viewed'],
  ['accepted', '2026-03-01', 'Accepted'],
  ['converted', '2026-03-01', 'Converted'],
  ['cancelled', '2026-03-01', 'Cancelled'],
])('on 2 March a %s quote valid until %s reads %s', (status, valid_until, label) => {
  expect(quotePill({ status, valid_until }, '2026-03-02').label).toBe(label);
});

test('only unknown statuses read "Draft"', () => {
  const pills = [orderPill('on_hold'), orderPill('odd'), deliveryPill('assigned'), deliveryPill('odd')];
  expect(pills.map(({ label }) => label)).toEqual(['On Hold', 'Draft', 'Assigned', 'Draft']);
});

test.each([
  ['10:59:30', '1h'],
  ['12:05:00', '2h 5m'],
  ['10:20:00', '20m'],
])('a session from ten until %s lasted %s', (end, text) => {
  expect(durationOf('2026-03-02T10:00:00Z', `2026-03-02T${end}Z`)).toBe(text);
});
