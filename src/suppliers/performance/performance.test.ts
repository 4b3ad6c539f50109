/** @jest-environment ./backend/testing/environment.ts */
import { openPurchasing } from '../testRows';
import { fetchSupplierPerformance, recordPerformanceMetric } from './performance';

test('figures are read latest first, all or of one kind', async () => {
  const { teak, user } = await openPurchasing();
  const record = (metric_type: string, period_end: string, metric_value: number) =>
    recordPerformanceMetric({ supplier_id: teak, metric_type, period_end, metric_value });
  // Recorded out of period order, so that rows returned in the order of entry, 80, 92, 99, would
  // fail the test.
  await record('on_time', '2026-03-31', 80);
  await record('on_time', '2026-06-30', 92);
  await record('quality', '2026-05-31', 99);
  expect((await fetchSupplierPerformance(teak)).map((row) => row.metric_value)).toEqual([92, 99, 80]);
  // Also shows that the signed-in user is stored as recorded_by, which the caller doesn't pass.
  expect(await fetchSupplierPerformance(teak, 'quality')).toMatchObject([
    { metric_value: 99, recorded_by: user },
  ]);
});
