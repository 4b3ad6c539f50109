import type { Page } from 'playwright-core';
import { button, enter, openTool, press, sees, told } from '../support/taps';

/** 1 × and 2 × 5,200.20 with 5 % VAT. The second is above the limit from which a bill must be approved. */
const [SMALL, LARGE] = ['AED 5,460.21', 'AED 10,920.42'];

const bill = (amount: string) => new RegExp(`Aaltra Beds.*${amount}`);

/** The purchaser bills both receipts, and may not approve what she has billed. */
export async function billReceipts(farah: Page) {
  await openTool(farah, 'Vendor Bills');
  for (const first of [true, false]) {
    await press(farah, 'Create vendor bill', /From Goods Receipt/, /^GRN.*Aaltra Beds/);
    if (first) {
      await enter(farah, 'Supplier Invoice Date', '3/4/2026');
      await press(farah, 'Create Bill');
      await sees(farah, 'Enter a real date');
    }
    await enter(farah, 'Supplier Invoice Date', '2026-04-03');
    await press(farah, 'Create Bill');
    expect(await told(farah, 'Bill Created', 'Done')).toContain('created successfully');
  }
  const approvers = farah.waitForResponse(/user_roles/);
  await press(farah, bill(LARGE));
  await (await approvers).finished();
  await sees(farah, '3-Way Matching');
  expect(await button(farah, 'Approve').count()).toBe(0);
}

export async function approveBill(nadia: Page) {
  await openTool(nadia, 'Vendor Bills');
  await press(nadia, bill(LARGE), 'Approve');
  await told(nadia, 'Approve Bill', 'Approve');
  await told(nadia, 'Success');
}

/** The small bill at once, the large one in two parts. */
export async function payBills(nadia: Page) {
  await openTool(nadia, 'Vendor Bills');
  for (const [total, part, typed] of [
    [SMALL, SMALL],
    [LARGE, 'AED 4,000.00', '4,000'],
    [LARGE, 'AED 6,920.42'],
  ] as const) {
    await press(nadia, bill(total), 'Record Payment');
    if (typed) await enter(nadia, 'Amount', typed);
    await press(nadia, `Record Payment • ${part}`);
    await told(nadia, 'Success', 'Done');
  }
  for (const total of [SMALL, LARGE]) await button(nadia, bill(total)).getByText('AED 0.00').waitFor();
}
