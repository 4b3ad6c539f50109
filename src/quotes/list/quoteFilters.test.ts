import { daysOf } from './quoteFilters';

test.each([
  ['today', '2026-03-01T00:30', '2026-03-01', '2026-03-01'],
  ['yesterday', '2026-03-01T00:30', '2026-02-28', '2026-02-28'],
  ['week', '2026-03-02T12:00', '2026-03-02', '2026-03-02'],
  ['week', '2026-03-01T12:00', '2026-02-23', '2026-03-01'],
  ['month', '2026-03-31T23:59', '2026-03-01', '2026-03-31'],
] as const)('%s at %s', (key, now, from, to) => {
  expect(daysOf(key, new Date(now))).toEqual({ from, to });
});
