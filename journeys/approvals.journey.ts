/*
 * Plays discount approvals between a salesperson and her approvers, each on a page of their own
 * over the same database. Every test adds a quote with its own number and submits the request
 * through the app's service rather than its screens. The approvers then decide on their pages, and
 * most tests finally read the quote's state straight from the table. Some cut or hold the network
 * midway, to see what the screen keeps and which decision counts.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page, Route } from 'playwright-core';
import { submitDiscountApproval } from '@/approvals/discounts/discountApproval';
import { closeApps, openApp } from './support/app';
import { openRequest } from './support/approvals';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

const companyId = demoId('company:oasis');
const sara = demoId('user:sara');

afterAll(closeApps);

/** Sara's quote asks for a discount above her limit. Answers the title under which approvers find it. */
async function askForDiscount(quoteNumber: string) {
  // The id is derived from the number, so each test needs a number that no other has used.
  const quoteId = demoId(`quote of ${quoteNumber}`);
  await insert('quotes', [
    {
      id: quoteId,
      company_id: companyId,
      quote_number: quoteNumber,
      created_by: sara,
      discount_approval_status: 'pending_approval',
    },
  ]);
  // The figures belong together: 9,000 less 20% is 7,200, a discount of 1,800. The tests later
  // look for "20% off" and 7,200.00 on the screen.
  const sofa = { id: 'sofa', productName: 'Corner sofa', sku: 'SF-9', quantity: 1 };
  await submitDiscountApproval({
    companyId,
    userId: sara,
    quoteId,
    quoteNumber,
    bucketItemIds: [],
    items: [{ ...sofa, sellingPrice: 9_000, discountPercent: 20, finalPrice: 7_200 }],
    totalAmount: 7_200,
    totalDiscount: 1_800,
  });
  return `Discount Approval - Quote ${quoteNumber}`;
}

/**
 * Undefined if there is no quote with that number.
 */
const stateOf = async (quoteNumber: string) =>
  (
    await sql('select discount_approval_status as state from quotes where quote_number = $1', [quoteNumber])
  )[0]?.state;

async function openApprovals(employee: string): Promise<Page> {
  const page = await openApp(employee);
  await openRoute(page, 'Inbox');
  await page.getByRole('button', { name: 'Approvals', exact: true }).click();
  return page;
}

/** On the screen of one approval. */
async function decide(page: Page, decision: 'Approve' | 'Reject', comment?: string) {
  // An approval's row in the inbox has an "Approve" button too, so the last one in the page is
  // pressed.
  await page.getByRole('button', { name: decision, exact: true }).last().click();
  // Without a comment the field is left alone, not emptied. The test with the lost network relies
  // on this.
  if (comment) await typeInto(page.getByLabel('Add a comment (optional)'), comment);
  await page.getByRole('button', { name: /^Confirm/ }).click();
}

test('a discount passes the sales manager and the owner, who each see it in their inbox', async () => {
  const title = await askForDiscount('QT-J-1');
  const khalid = await openApprovals('khalid');
  await openRequest(khalid, title);
  await khalid.getByText('Corner sofa (20% off)').waitFor();
  await decide(khalid, 'Approve', 'Old customer');
  await khalid.getByText('The request goes on to level 2.').waitFor();
  await khalid.getByRole('button', { name: 'OK' }).click();
  await khalid.getByText('Old customer').waitFor();
  expect(await khalid.getByRole('button', { name: 'Approve', exact: true }).last().isVisible()).toBe(false);
  // The first of two levels has agreed, so the quote itself must still be waiting.
  expect(await stateOf('QT-J-1')).toBe('pending_approval');

  const layla = await openApprovals('layla');
  // The approval itself stands above the notice of it.
  const row = layla.getByRole('button', { name: title, exact: true }).first();
  await row.waitFor();
  // The button stands beside the row's own button, not inside it, so the search starts from their
  // parent.
  await row.locator('..').getByRole('button', { name: 'Approve' }).click();
  // Only the request that writes the decision is hit, and only on its way back: the server carries
  // it out, but the page gets no answer. It has to be set up before the question is confirmed.
  const gap = await cutNetwork(layla, 'before its answer arrives', (request) =>
    request.endsWith('commit_writes'),
  );
  const question = layla.getByRole('alertdialog');
  // A no-break space stands between the currency and the amount; an ordinary one would not match.
  expect(await question.innerText()).toContain('QT-J-1 · Sara Haddad · AED\u00A07,200.00');
  await question.getByRole('button', { name: 'Approve' }).click();
  await row.waitFor({ state: 'detached' });
  expect(await stateOf('QT-J-1')).toBe('approved');
  // Her decision has arrived, so nothing tells her to press again.
  gap.restore();
  expect(await layla.getByRole('alertdialog').count()).toBe(0);
});

test('the owner rejects from the notice, and the salesperson hears why', async () => {
  const title = await askForDiscount('QT-J-2');
  const khalid = await openApprovals('khalid');
  await openRequest(khalid, title);
  await decide(khalid, 'Approve');
  await khalid.getByRole('button', { name: 'OK' }).click();

  const layla = await openApprovals('layla');
  // This notice names level 2, so Khalid's approval above has to come first.
  await layla.getByText('Sara Haddad is waiting for your approval, level 2 of 2').first().click();
  await layla.getByRole('button', { name: 'Reject' }).last().click();
  await decide(layla, 'Reject', 'Too much for a new model');
  await layla.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  expect(await stateOf('QT-J-2')).toBe('rejected');

  const phone = await openApp('sara');
  await openRoute(phone, 'Inbox');
  const notice = phone.getByText('Layla Al Hashimi rejected your request: Too much for a new model');
  await notice.click();
  await phone.getByRole('button', { name: 'Archive' }).click();
  await phone.getByText('Notification has been archived', { exact: true }).waitFor();
  await phone.getByRole('button', { name: 'OK' }).click();
  await phone.getByText('Pending Approvals').waitFor();
  await notice.waitFor({ state: 'detached' });
});

test('of two approvers who press at the same moment one decides', async () => {
  // Gives the first level a second approver besides Khalid, so that two people can press on the
  // same step.
  await insert('user_roles', [
    { company_id: companyId, user_id: demoId('user:omar'), role_name: 'sales_manager' },
  ]);
  const title = await askForDiscount('QT-J-3');
  const phones = await Promise.all(['khalid', 'omar'].map(openApprovals));
  // Both phones are brought as far as the open question before either confirms. If one confirmed
  // inside this loop, the other might find the step already decided and nothing would be put to
  // the test.
  for (const phone of phones) {
    await phone.getByRole('button', { name: title, exact: true }).click();
    await phone.getByText('Requested by').waitFor();
    await phone.getByRole('button', { name: 'Reject', exact: true }).last().click();
  }
  const answers = await Promise.all(
    phones.map(async (phone) => {
      await phone.getByRole('alertdialog').getByRole('button', { name: 'Reject' }).click();
      // Either message will do on either phone, since it is open who comes first. The two counts
      // below then demand exactly one of each.
      return phone
        .getByText(/^(This approval step is no longer pending|The request is rejected)/)
        .textContent();
    }),
  );
  expect(
    answers.filter((answer) => answer?.includes('This approval step is no longer pending')),
  ).toHaveLength(1);
  expect(answers.filter((answer) => answer?.includes('The request is rejected.'))).toHaveLength(1);
});

test('a decision that finds no network leaves the request and the comment for the next try, and the last one counts', async () => {
  const title = await askForDiscount('QT-J-4');
  const khalid = await openApprovals('khalid');
  const row = khalid.getByRole('button', { name: title, exact: true }).first();
  // No filter is given here, unlike in the first test, so the cut is not limited to the request
  // that writes.
  const away = await cutNetwork(khalid);
  await row.locator('..').getByRole('button', { name: 'Approve' }).click();
  await khalid.getByRole('alertdialog').getByRole('button', { name: 'Approve' }).click();
  await row.locator('..').getByText('No answer came.').waitFor();
  away.restore();

  await openRequest(khalid, title);
  await khalid.getByText('Corner sofa (20% off)').waitFor();
  const gap = await cutNetwork(khalid);
  // The comment is typed only this once. The second `decide` passes none, yet the comment must
  // appear with the rejection, so it has to have stayed in the field.
  await decide(khalid, 'Reject', 'Not on this model');
  await khalid.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  expect(await khalid.getByText('Corner sofa (20% off)').isVisible()).toBe(true);
  gap.restore();
  await decide(khalid, 'Reject');
  await khalid.getByText('The request is rejected.').waitFor();
  await khalid.getByText('Not on this model').waitFor();
  await khalid.getByRole('button', { name: 'OK' }).click();
  await row.waitFor({ state: 'detached' });
  expect(await khalid.getByRole('alertdialog').count()).toBe(0);
  // The approval pressed during the first cut must not count: the rejection made afterwards is
  // what stands.
  expect(await stateOf('QT-J-4')).toBe('rejected');
});

test('an inbox that could not be loaded keeps its warning and its approvals while it is read again', async () => {
  const title = await askForDiscount('QT-J-5');
  const khalid = await openApp('khalid');
  // Just the reading of `approval_steps` fails, so the approval can still appear beside the
  // warning. The cut must be in place before the inbox opens.
  const gap = await cutNetwork(khalid, 'before it is sent', (request) => request === 'GET approval_steps');
  await openRoute(khalid, 'Inbox');
  await khalid.getByRole('button', { name: 'Approvals', exact: true }).click();
  const warning = khalid.getByText("Couldn't refresh the feed");
  const approval = khalid.getByRole('button', { name: title, exact: true }).first();
  await Promise.all([warning.waitFor(), approval.waitFor()]);
  gap.restore();

  // Catches the next reading of the steps and leaves it unanswered, so the screen can be looked at
  // while it loads. It has to be set before "Retry" is pressed, and takes one request only.
  const held = new Promise<Route>((hold) => void khalid.route('**/approval_steps?*', hold, { times: 1 }));
  await khalid.getByRole('button', { name: 'Retry' }).click();
  const reload = await held;
  expect([await warning.isVisible(), await approval.isVisible()]).toEqual([true, true]);
  // Lets the held request go on its way; only its answer may remove the warning.
  await reload.fallback();
  await warning.waitFor({ state: 'detached' });
});
