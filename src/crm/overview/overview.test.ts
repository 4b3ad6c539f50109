/** @jest-environment ./backend/testing/environment.ts */

import { compactMoney } from '@/ui/amounts/money';
import { deltaPct, formatFollowupWhen } from './formats';
import { readOverview } from './overview';
import { resolvePeriod } from './periods';
import { buildSummaryStories } from './summaryStories';

// Without this, the clock pinned by the follow-up test would stay in force for the tests after it.
afterEach(() => jest.useRealTimers());

// The four dates are from, to, prevFrom and prevTo. 12 March 2025 is a Wednesday, so the week so
// far has 3 days, the 10th to the 12th, set against the 7th to the 9th. The 16th is a Sunday and
// closes a week of 7. An unknown key falls back to 30 days.
test.each([
  ['today', 12, '03-12 03-12 03-11 03-11'],
  ['week', 12, '03-10 03-12 03-07 03-09'],
  ['week', 16, '03-10 03-16 03-03 03-09'],
  ['month', 12, '03-01 03-12 02-17 02-28'],
  ['unknown', 12, '02-11 03-12 01-12 02-10'],
])('%s on %d March', (key, day, days) => {
  // A minute before midnight, local time: a date taken in UTC would land on the next day wherever
  // the zone lies behind UTC.
  const { from, to, prevFrom, prevTo } = resolvePeriod(key, new Date(2025, 2, day, 23, 59));
  expect([from, to, prevFrom, prevTo].join(' ').replaceAll('2025-', '')).toBe(days);
});

test.each([
  [1150, 'USD', '$1.2K'],
  [-1550, 'AED', 'AED\u00A0-1.6K'],
  [999.6, 'AED', 'AED\u00A01,000'],
  [1_000_000, 'JPY', 'JPY\u00A01.0M'],
  [10_050_000, 'INR', '₹1.01\u00A0Cr'],
  [100_000, 'INR', '₹1.0\u00A0L'],
  [-0.2, 'INR', '₹0'],
])('%d %s is %s', (amount, currency, text) => expect(compactMoney(amount, currency)).toBe(text));

test('a change from nothing is none', () =>
  expect([deltaPct(5, 0), deltaPct(0, 0), deltaPct(50, 100)]).toEqual([null, 0, -50]));

// Hour 0 reads as 12 AM and hour 12 as 12 PM. "soon" sorts after the digits of today's date, so it
// is not overdue, and "late" gives no number, so no time is added.
test.each([
  ['2025-03-11', '14:05', 'Overdue · 11 Mar, 02:05 PM', true],
  ['2025-03-12', '00:15:00', 'Today, 12:15 AM', false],
  ['2025-03-13', '12:00', 'Tomorrow, 12:00 PM', false],
  ['2025-03-20', '', '20 Mar', false],
  ['soon', 'late', 'soon', false],
])('a follow-up on %s at "%s"', (date, time, label, overdue) => {
  // At nine in the morning 00:15 has already passed, yet a follow-up of today is still not
  // overdue.
  jest.useFakeTimers({ now: new Date(2025, 2, 12, 9) });
  expect(formatFollowupWhen(date, time)).toEqual({ label, overdue });
});

/**
 * Sparse on purpose: empty objects, a null count, a channel that is not known, no `negative` and
 * no `pending_followup_count`.
 */
const ANSWER = {
  kpis: {
    customers: {},
    inquiries: { current: 4, previous: null },
    opportunities: {},
    revenue: { value: 9e6, current: 3000, previous: 2000 },
  },
  visit_to_purchase: {},
  quote_to_order: {},
  orders_payments: { total: 12, fully_paid: 7, partially_paid: 3, pending: 2 },
  inquiries_by_source: { total: 4, channels: { others: 1, pigeon: 3 } },
  sentiment: { total: 10, positive: 8, neutral: 2, prev_total: 5, prev_positive: 2 },
  recent_inquiries: [{ id: '1', name: null, channel: 'pigeon' }],
  upcoming_followups: null,
};

test('null counts are 0 and an unknown channel is "others", but a missing object is a failure', () => {
  // The 3 of "pigeon" are added to the 1 already under "others", which makes 4.
  expect(readOverview(ANSWER)).toMatchObject({
    kpis: { inquiries: { previous: 0 } },
    inquiries_by_source: { channels: { others: 4, whatsapp: 0 } },
    recent_inquiries: [{ name: '', channel: 'others' }],
    upcoming_followups: [],
  });
  for (const key of Object.keys(ANSWER))
    expect(() => readOverview({ ...ANSWER, [key]: undefined })).toThrow('incomplete');
});

test('the stories tell the figures of the period', () => {
  const words = { currency: 'AED', periodLabel: 'Last 30 Days', compareLabel: 'vs last 30 days' };
  const stories = buildSummaryStories(readOverview(ANSWER), words);
  // Revenue grew from 2000 to 3000, which is 50%. Payments are 3 part paid plus 2 pending. Happy
  // reviews went from 2 of 5 to 8 of 10, a gain of 40 points.
  expect(Object.fromEntries(stories.map((story) => [story.key, story]))).toMatchObject({
    inquiries: { value: '4', deltaPct: null },
    revenue: {
      value: 'AED\u00A03.0K',
      deltaPct: 50,
      compare: { aLabel: 'Last 30 Days', bLabel: 'Previous 30 days' },
    },
    payments: { value: '5' },
    online: { caption: 'reviews in last 30 days · 80% happy', deltaPct: 40 },
  });
});
