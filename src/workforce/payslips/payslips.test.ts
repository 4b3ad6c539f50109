/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openTestCompany, type TestCompany } from '../testRows';
import { getMyPayslipDetail, getMyPayslips, periodLabel } from './payslips';

let at: TestCompany;
beforeEach(async () => {
  // Each test gets a company of its own, so the counts are not affected by entries from another
  // test.
  at = await openTestCompany();
});

/** An entry for the month that lies so many after January 2023. */
async function addEntry(month: number, entry: object = {}) {
  const [id, period] = [newId(), newId()];
  // `Date.UTC` carries months past 11 into later years, so 0 gives 2023-01-01 and 25 gives
  // 2025-02-01.
  const start_date = new Date(Date.UTC(2023, month)).toISOString().slice(0, 10);
  await insert('wos_payroll_periods', [
    { id: period, company_id: at.company, start_date, end_date: start_date },
  ]);
  // `entry` is spread last, so a test can override the paid status or the period.
  await insert('wos_payroll_entries', [
    { id, ...at.hers, payroll_period_id: period, status: 'paid', ...entry },
  ]);
  return id;
}

test('a worker sees the 24 latest of their own approved payslips, and no other', async () => {
  // Months 0 to 25 make 26 payslips. The latest 24 are months 25 down to 2, hence February 2025
  // first and March 2023 last.
  const [own] = await Promise.all(Array.from({ length: 26 }, (_, month) => addEntry(month)));
  // Both lie later than the visible ones, so either would head the list if it were let through.
  const hidden = [
    await addEntry(26, { status: 'calculated' }),
    await addEntry(27, { payroll_period_id: null }),
  ];
  const labels = (await getMyPayslips(at.company, at.worker)).map(periodLabel);
  expect([labels.length, labels[0], labels.at(-1)]).toEqual([24, 'February 2025', 'March 2023']);
  for (const id of hidden) expect(await getMyPayslipDetail(at.company, at.worker, id)).toBeNull();
  expect(await getMyPayslipDetail(at.company, newId(), own as string)).toBeNull();
});

test('lines come from the component rows and the adjustments, each once', async () => {
  const id = await addEntry(0, {
    component_breakdown: [
      { componentId: 'basic', componentType: 'earning', name: 'Basic', amount: 5000 },
      { componentId: '__fine', componentType: 'deduction', amount: '120.6' },
    ],
  });
  const line = (component_type: string, amount: number, name?: string) => ({
    company_id: at.company,
    payroll_entry_id: id,
    component_type,
    amount,
    calculation_details: { name },
  });
  // "Basic" is also in the breakdown above but must come out once, and the employer share must not
  // appear at all.
  await insert('wos_payroll_entry_components', [
    line('earning', 5000, 'Basic'),
    line('reimbursement', 40.5),
    line('employer_share', 600),
  ]);
  // Arrays must match in length here, so an extra line fails the test. The deduction also shows
  // that the text '120.6' becomes a number and that a nameless adjustment gets a default label.
  expect(await getMyPayslipDetail(at.company, at.worker, id)).toMatchObject({
    earnings: [
      { label: 'Basic', amount: 5000 },
      { label: 'reimbursement', amount: 40.5 },
    ],
    deductions: [{ label: 'Adjustment', amount: 120.6 }],
  });
});
