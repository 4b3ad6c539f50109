/*
 * Follows employees through their work queue: deciding approvals, finishing tasks and follow-ups,
 * expanding a row, and finding their tools. `openQueue` signs an employee in and opens the queue,
 * and `itemCount` reads its length from the heading, so tests can compare it before and after an
 * action. The results are also held against the inbox, the database or the list of roles, because
 * the screens have to agree with these. Some tests cut the network or change a row in between to
 * see what the app then claims.
 */
import { EMPLOYEES } from '@backend/demo/company/employees';
import { ROLES } from '@backend/demo/company/roles';
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { myToolsCandidates } from '@/operations/tools/screenCatalog';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, buttons, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

async function openQueue(employee: string) {
  const page = await openApp(employee);
  await page.getByRole('tab', { name: 'Operations' }).click();
  return page;
}

/**
 * `parseInt` stops at the first character that is no digit, so "12 items · Ranked" gives 12.
 * Reading the text also waits for the heading to appear.
 */
const itemCount = async (page: Page) =>
  Number.parseInt(await page.getByText(/^\d+ items? · Ranked/).innerText(), 10);

test('a manager decides two approvals in a row, and queue and inbox agree', async () => {
  const khalid = await openQueue('khalid');
  const before = await itemCount(khalid);
  await press(khalid, 'Sales Discount');
  await buttons(khalid, /Asked by/)
    .first()
    .click();
  const titles = [];
  for (const decision of ['Approve', 'Reject']) {
    // The first approval was opened from the list; the second has to be reached from the first
    // one's screen, without going back.
    if (titles.length) await press(khalid, /^Next: /);
    // The title is taken from the label of the back button: "Back — X" gives X. It is noted before
    // the decision and looked for in the inbox at the end.
    titles.push((await button(khalid, /^Back — /).getAttribute('aria-label'))?.replace('Back — ', '') ?? '');
    await sees(khalid, 'Requested by');
    await press(khalid, decision);
    await told(khalid, `${decision} this request?`, decision);
    await sees(khalid, 'Removed from your Mission');
  }
  await press(khalid, 'Back to My Work');
  expect(await itemCount(khalid)).toBe(before - 2);

  await openRoute(khalid, 'Inbox');
  await press(khalid, 'Approvals');
  const waiting = await sql(`select from approval_steps where status = 'pending' and $1 = any(assigned_to)`, [
    demoId('user:khalid'),
  ]);
  // Each pending step assigned to him must have its own "Approve" button, so the inbox shows
  // neither a decided step nor too few.
  expect(await buttons(khalid, 'Approve').count()).toBe(waiting.length);
  for (const title of titles) expect(await button(khalid, title).count()).toBe(0);
});

test('"Nothing was changed" is said only of a decision that did not arrive', async () => {
  const layla = await openQueue('layla');
  await press(layla, 'Search your work');
  await typeInto(layla.getByLabel('Search title or reason'), 'asked by');
  const decision = (request: string) => request === 'POST rpc/commit_writes';
  // The last value says how often both "Nothing was changed" and the "Reject" button may show.
  // When only the answer is lost, the decision has arrived and neither may be there (0); when the
  // request never left, both must be (1).
  for (const [when, text, left] of [
    ['before its answer arrives', /there is nothing to repeat/, 0],
    ['before it is sent', 'Nothing was changed', 1],
  ] as const) {
    await buttons(layla, /#\d+.*Asked by/)
      .first()
      .click();
    // The cut has to be in place before the decision is confirmed, and it hits only the request
    // that carries it.
    const gap = await cutNetwork(layla, when, decision);
    await press(layla, 'Reject');
    await told(layla, 'Reject this request?', 'Reject');
    await sees(layla, text);
    expect([
      await layla.getByText('Nothing was changed').count(),
      await button(layla, 'Reject').count(),
    ]).toEqual([left, left]);
    gap.restore();
    await layla.goBack();
  }
});

test('a worker finishes a task and a follow-up, and the queue knows at once', async () => {
  // Two of them, because the first is completed while its answer is lost and the second with the
  // network whole. Either may come first, so the presses below match both subjects.
  await insert(
    'crm_followups',
    ['Call the garage', 'Call the painter'].map((subject) => ({
      company_id: demoId('company:oasis'),
      created_by: demoId('user:bilal'),
      subject,
      scheduled_date: '2020-01-01',
    })),
  );
  const bilal = await openQueue('bilal');
  await press(bilal, /Call the .*START NOW/);
  const unheard = await cutNetwork(
    bilal,
    'before its answer arrives',
    (request) => request === 'POST rpc/commit_writes',
  );
  await press(bilal, 'Mark Completed');
  await told(bilal, 'Mark this follow-up completed?', 'Mark Completed');
  await sees(bilal, /there is nothing to repeat/);
  unheard.restore();
  await press(bilal, /^Back/);
  await press(bilal, /Call the .*START NOW/);
  await press(bilal, 'Mark Completed');
  await told(bilal, 'Mark this follow-up completed?', 'Mark Completed');
  await sees(bilal, 'Removed from your Mission');
  await press(bilal, 'Back to My Work');
  // Counted only after both follow-ups are done, so the difference of one at the end is the task
  // alone.
  const before = await itemCount(bilal);

  await press(bilal, 'My Tasks');
  await press(bilal, /left rear tyre/);
  await press(bilal, 'Open My Tasks');
  // Begun on another phone meanwhile: this move is refused, and the list catches up.
  await press(bilal, /To Do.*left rear tyre/);
  // Comes after the task was opened as "To Do" and before "Start Working" is chosen, so the app
  // acts on a status that no longer holds.
  await sql(`update tasks set status = 'in_progress' where title like '%left rear tyre%'`);
  await told(bilal, 'left rear tyre', /Start Working/);
  await told(bilal, 'Failed to update task status');
  await press(bilal, /In Progress.*left rear tyre/);
  await told(bilal, 'left rear tyre', /Mark Done/);
  await sees(bilal, '1 completed');
  await press(bilal, 'Back — My Tasks');
  await sees(bilal, 'Removed from your Mission');
  await press(bilal, /^Back — Have the van/);
  expect(await itemCount(bilal)).toBe(before - 1);
});

test('a long press expands a row, also right after the filter menu has closed', async () => {
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'MyWork', { filter: 'all' });
  // Measured before the menu opens, as the press below uses bare coordinates. The `\b` keeps "#1"
  // from fitting "#10".
  const { x = 0, y = 0 } = (await button(tariq, /#1\b/).boundingBox()) ?? {};
  await press(tariq, 'Filter your work');
  await press(tariq, /^All · /);
  await button(tariq, /^All · /).waitFor({ state: 'detached' });
  await tariq.mouse.move(x + 20, y + 20);
  // The button stays down until the expanded text shows. Releasing it must not count as a tap,
  // which would open the item and change the address.
  await tariq.mouse.down();
  await sees(tariq, /^Ranked by rule: /);
  await tariq.mouse.up();
  expect(tariq.url()).toMatch(/MyWork$/);
});

// One test for each role, and they run side by side.
test.concurrent.each(Object.entries(ROLES))(
  'My Tools shows the role %s exactly its screens',
  async (role, { screens }) => {
    const page = await openQueue(EMPLOYEES.find((person) => person.role === role)?.login ?? '');
    await press(page, 'Switch to My Tools');
    await sees(page, 'MY TOOLS');
    const rows = page.getByTestId('my-tools').getByRole('button');
    // Compares the order as well: the labels must come in the order of the catalog, reduced to the
    // screens of this role.
    expect(await rows.evaluateAll((all) => all.map((row) => row.getAttribute('aria-label')))).toEqual(
      myToolsCandidates()
        .filter(({ id }) => screens.includes(id))
        .map(({ label }) => label),
    );
    // Closes this role's browser context at once, so that contexts do not pile up until the end.
    await page.context().close();
  },
);

test('on a small phone a crowded header shows its title whole, and large enough to read', async () => {
  const farah = await openApp('farah', { viewport: { width: 320, height: 600 } });
  for (const [route, title] of [
    ['ManufacturingQueue', 'Custom Order Queue'],
    ['PurchaseOrders', 'Purchase Orders'],
  ] as const) {
    await openRoute(farah, route);
    const text = farah.getByText(title, { exact: true }).last();
    // A title that takes a second line is drawn anew, so it is looked up at every try.
    const isReadable = () =>
      text.evaluate(
        (line) =>
          line.scrollWidth <= line.clientWidth && Number.parseFloat(getComputedStyle(line).fontSize) >= 13,
      );
    // Waits up to 5 seconds, 50 tries of 100 ms. The comparison after it includes the title, so a
    // failure names the screen.
    for (let tries = 0; tries < 50 && !(await isReadable()); tries++) await farah.waitForTimeout(100);
    expect([title, await isReadable()]).toEqual([title, true]);
  }
});
