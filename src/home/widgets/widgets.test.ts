/*
 * Checks the helpers behind the home widgets with tables of cases: the layout of tiles, the texts
 * of figures and changes, the percentage of a target, and the periods. The stored period goes
 * through AsyncStorage, under the same key that the module uses.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { formatWindow, loadBusinessPeriod, monthChoices, periodLabel } from './businessPeriod';
import { planSpans } from './spans';
import { type BusinessWidget, deltaTone, fmtDelta, fmtWidgetValue, targetPercent } from './widgetFigures';

const widget = (more: Partial<BusinessWidget>): BusinessWidget => ({
  binding_id: 'a',
  label: 'A',
  state: 'ok',
  ...more,
});
/**
 * The layout cases below name these kinds. A misspelt name is dropped by the flatMap there without
 * an error, and the layout simply has one tile fewer.
 */
const KINDS: Record<string, BusinessWidget> = {
  count: widget({}),
  money: widget({ unit: 'currency' }),
  trend: widget({ primitive: 'trend' }),
  blocked: widget({ primitive: 'trend', state: 'blocked' }),
  progress: widget({ primitive: 'progress', target: { configured: true } }),
};

// Commas part the tiles of a row and spaces the rows. In "count count count" the first tile is
// stepped up from 4 to 6 and the second takes 4. The 2 columns left are too few for the third, so
// the first row grows to 8,4 and the third tile fills a row of its own.
test.each([
  ['money', '12'],
  ['count money', '8,4'],
  ['money trend', '8,4'],
  ['count count count', '8,4 12'],
  ['count count count count count', '8,4 4,4,4'],
  ['trend count blocked', '12 8,4'],
  ['count progress money', '6,6 12'],
  ['progress progress', '12 12'],
  ['money money money money', '8,4 6,6'],
])('%s are laid out as %s', (kinds, rows) =>
  expect(planSpans(kinds.split(' ').flatMap((kind) => KINDS[kind] ?? [])).join(' ')).toBe(rows),
);

// A blank text must read as a dash, although Number(' ') is 0. Currency is rounded to whole units,
// while a count keeps three decimals.
test.each([
  ['currency', 1234567.8, 'INR', 'INR\u00A012,34,568'],
  ['currency', '1234567.8', undefined, '1,234,568'],
  ['count', 1234.5678, 'USD', '1,234.568'],
  ['percent', 12.5, 'USD', '13%'],
  ['currency', null, 'USD', '—'],
  ['count', ' ', 'USD', '—'],
])('a %s of %p in %s reads %s', (unit, value, currency, text) =>
  expect(fmtWidgetValue(unit, value, currency)).toBe(text),
);

// Math.round takes halves upwards, so 12.5 becomes 13 but -2.5 becomes -2. The minus in the text
// is the typographic sign, not a hyphen.
test.each([
  [-0.4, 'up', '0%', 'flat'],
  [12.5, 'down', '+13%', 'bad'],
  [-2.5, 'down', '−2%', 'good'],
])('a change of %d where %s is good reads %s and is %s', (value, good, text, tone) =>
  expect([fmtDelta(value), deltaTone({ value, good })]).toEqual([text, tone]),
);

// A count is held against the orders: 25 of 50 is 50, although a revenue target is given too.
// 20,000 against 10 would be 200,000 percent and stops at 999.
test.each([
  ['count', 25, { revenue_target: 100_000, orders_target: 50 }, 50],
  ['currency', '25', { revenue_target: '10', orders_target: 50 }, 250],
  ['currency', 20_000, { orders_target: 10 }, 999],
  ['currency', 25, { revenue_target: 0 }, null],
  ['currency', null, { revenue_target: 10 }, null],
])('a %s of %p against %j has reached %p', (unit, value, target, percent) =>
  expect(
    targetPercent(widget({ primitive: 'progress', unit, value, target: { configured: true, ...target } })),
  ).toBe(percent),
);

// The last case has a day of one digit, which the pattern does not accept, so both texts are shown
// as they came.
test.each([
  ['2026-12-01', '2026-12-31', 'Dec 2026'],
  ['2028-02-01', '2028-02-28', '1–28 Feb'],
  ['2026-12-17', '2026-12-17', '17 Dec'],
  ['2026-11-24', '2026-12-07', '24 Nov – 7 Dec'],
  ['2025-12-29', '2026-01-04', '29 Dec 2025 – 4 Jan 2026'],
  ['2026-12-1', '2026-12-17', '2026-12-1 – 2026-12-17'],
])('%s to %s reads %s', (from, to, text) => expect(formatWindow(from, to)).toBe(text));

test('the months before a 31st skip none', () => {
  const months = monthChoices(new Date(2026, 2, 31));
  expect(months[1]).toEqual({ from: '2026-02-01', to: '2026-02-28', label: 'Feb 2026' });
  // Twelve months that begin with March 2026 and go back end with April 2025.
  expect(months.at(-1)?.label).toBe('Apr 2025');
});

// The last two cases fail inside the loader in different ways, one at the destructuring and one at
// the parsing, and neither error may reach the caller.
test.each([
  ['{"preset":"last_week"}', 'Last Week'],
  ['{"preset":"custom","from":"2026-01-01","to":"2026-01-31"}', 'Custom'],
  ['{"preset":"custom","from":"2026-01-01"}', 'This Month'],
  ['null', 'This Month'],
  ['{', 'This Month'],
])('the stored period %s is %s', async (stored, label) => {
  await AsyncStorage.setItem('home.business.period.v1', stored);
  expect(periodLabel(await loadBusinessPeriod())).toBe(label);
});
