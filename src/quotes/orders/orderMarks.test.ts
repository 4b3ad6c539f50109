/*
 * Checks `orderMarks` against a table of orders, all judged on the fixed day 2026-03-10. The cases
 * sit on the limits: due today against yesterday, and seven days of waiting against eight.
 */
import { orderMarks } from './orderMarks';

test.each([
  [
    'due today',
    'processing',
    '2026-03-01',
    '2026-03-10',
    { days_pending: 9, is_overdue: false, is_stalled: false },
  ],
  ['due yesterday', 'ready', '2026-03-01', '2026-03-09', { is_overdue: true, is_stalled: false }],
  ['late and waiting', 'confirmed', '2026-03-01', '2026-03-09', { is_overdue: true, is_stalled: true }],
  ['delivered late', 'delivered', '2026-03-01', '2026-03-09', { is_overdue: false }],
  [
    'without a promised day',
    'draft',
    '2026-03-02',
    null,
    { days_pending: 8, is_overdue: false, is_stalled: true },
  ],
  ['waiting for a week', 'draft', '2026-03-03', null, { is_stalled: false }],
])('%s', (_, status, order_date, expected_delivery_date, marks) => {
  // Only the marks that a case names are compared, so a case may leave the others out.
  expect(orderMarks({ status, order_date, expected_delivery_date }, '2026-03-10')).toMatchObject(marks);
});
