import { claimPeriod, claimValue, evidenceAmount, leafEvidence, referenceOf } from './claimTexts';

test.each([
  ['INR', 1234567.456, '₹12,34,567.46', '₹12,34,567.46'],
  ['AED', 2500.5, '2500.5 AED', '2,500.5 AED'],
  ['count', 12, '12', null],
  ['kg', 3, '3 kg', null],
])('a claim in %s and its rows', (unit, value, figure, row) => {
  expect([claimValue({ value, unit }), evidenceAmount(value, unit)]).toEqual([figure, row]);
});

test.each([
  ['2023-12-28', '2024-01-03', '28 Dec 2023 – 3 Jan 2024'],
  ['2024-03-01T00:00:00Z', '2024-03-31', '1 Mar – 31 Mar 2024'],
  ['2024-03-05', '2024-03-05', 'On 5 Mar 2024'],
  ['Q1', 'Q2', 'Q1 – Q2'],
  ['2024-03-05', null, null],
])('the period from %s to %s', (periodStart, periodEnd, text) => {
  expect(claimPeriod({ periodStart, periodEnd })).toBe(text);
});

test('grouping rows are no records, and an id is no reference', () => {
  const [group, leaf] = [
    { id: 'a', label: 'A' },
    { id: 'b', label: 'B', parentId: 'a' },
  ];
  expect(leafEvidence({ evidence: [group, leaf] })).toEqual([leaf]);
  expect(leafEvidence({ evidence: [group] })).toEqual([group]);
  const references = ['SO-1', 'A', '0A1b2c3d-0000-4000-8000-00000000000f'];
  expect(references.map((sourceRef) => referenceOf({ label: 'A', sourceRef }))).toEqual(['SO-1', null, null]);
});
