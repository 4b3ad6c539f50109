/*
 * Checks the figures under a card, the count by month and the choice of actions, using small
 * hand-made records and comparing only the visible values.
 */
import type { ClaimAudit } from '@/app/assistant/assistantRecords';
import { cardActions } from './cardActions';
import { figureCells, monthCounts } from './claimFigures';

/**
 * The claim value is 45 throughout, so the first cell differs only by unit. The cast allows the
 * other audit fields to be left out.
 */
const audit = (unit: string, amounts: number[], evidenceStatus = 'COMPLETE') =>
  ({
    claim: { label: 'Figure', value: 45, unit, evidenceStatus },
    evidence: amounts.map((amount, id) => ({ id: `${id}`, label: 'Row', amount })),
  }) as ClaimAudit;
const TEN = Array<number>(10).fill(10);

// Five of ten equal amounts make 50 of 100, hence 50%. With 0, -1 and 5 only one amount is
// positive, so the share is dropped while all three records are still counted.
test.each([
  ['money', audit('AED', TEN), ['money 45', '10', '50%']],
  ['a sample of money', audit('AED', TEN, 'PARTIAL'), ['money 45', '10', 'Sample']],
  ['money with one positive amount', audit('INR', [0, -1, 5]), ['money 45', '3']],
  ['days', audit('days', TEN), ['45 days', '10', 'All']],
  ['a count without records', audit('count', []), ['45']],
  ['a withdrawn figure', { ...audit('AED', TEN), retraction: { reason: 'Wrong' } }, []],
])('the cells of %s', (_, claim, values) =>
  expect(figureCells(null, claim, (amount) => `money ${amount}`).map(({ value }) => value)).toEqual(values),
);

test('the latest seven months with records are counted, the oldest first', () => {
  // September comes twice and July not at all. That makes eight different months, so January falls
  // off the front; the row with a null date isn't counted.
  const days = [9, 1, 2, 3, 4, 5, 6, 8, 9].map((month) => `2026-0${month}-15`);
  const rows = [...days, null].map((effectiveDate) => ({ id: '', label: '', effectiveDate }));
  expect(
    monthCounts(rows)
      .map(({ label, count }) => `${label} ${count}`)
      .join(),
  ).toBe('Feb 1,Mar 1,Apr 1,May 1,Jun 1,Aug 1,Sep 2');
});

test('only actions that lead somewhere are offered', () => {
  const to = (route: string, primary = false) => ({ action_type: 'navigate', label: route, route, primary });
  const { primary, extras } = cardActions(
    [
      to('/nowhere', true),
      to('/finance/invoices', true),
      { action_type: 'run_query', query: '' },
      to('CRMLeads'),
      to('/purchasing/receipts', true),
      null,
    ],
    ['Leads', 'Receiving', 'ReceiveGoods'],
  );
  // The first two primary actions have no target among these routes, so the receipts action,
  // though last, becomes the primary one.
  expect([primary, ...extras].map((action) => action?.target?.route)).toEqual(['Receiving', 'Leads']);
});
