/*
 * Puts different pieces of work through the same fault: the answer to a write is lost, the user is
 * told so and presses again. Each entry of the table says who works, how the screen is opened,
 * what is pressed and which rows prove the result. The rows are prepared once, before the first
 * case, and the cases then run one after another on that same database.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { press, told } from './support/taps';

afterAll(closeApps);

const ORDER = demoId('order to move');
/**
 * Two stops, so that a second press taken for new work would fail the next one and yield two rows.
 */
const STOPS = [demoId('delivery:1'), demoId('delivery:2')];
const HANDED_OVER = demoId('delivery:3');
/**
 * Still empty when the table below is built. Its entries read it inside functions, which run after
 * beforeAll has filled it.
 */
let request = '';

beforeAll(async () => {
  const company_id = demoId('company:oasis');
  await insert('sales_orders', [
    { id: ORDER, company_id, order_number: 'SO-J-AGAIN', status: 'confirmed', grand_total: 500 },
  ]);
  await sql("update delivery_notes set status = 'in_transit' where id = any ($1)", [[...STOPS, HANDED_OVER]]);
  // Khalid decides on both levels.
  await sql(`update approval_rules set levels = replace(levels::text, '"admin"', '"sales_manager"')::jsonb`);
  // Khalid may decide on both levels, so a repeated press could approve the second one too.
  // Requests he submitted himself are left out.
  const [waiting] = await sql<{ id: string }>(
    `select instance.id from approval_instances instance join approval_steps step on step.instance_id = instance.id
     where step.status = 'pending' and current_level = 1 and total_levels = 2 and $1 = any (assigned_to) and submitted_by <> $1`,
    [demoId('user:khalid')],
  );
  request = String(waiting?.id);
});

/**
 * Takes whatever matches first at that moment. If a list has moved up after the first press, this
 * is the next entry.
 */
const pressFirst = (page: Page, name: RegExp) => page.getByRole('button', { name }).first().click();

interface Work {
  what: string;
  by: string;
  open: (page: Page) => Promise<void>;
  /** Presses what stands at the same place each time. */
  act: (page: Page) => Promise<void>;
  /** The rows that were changed, of which there must be one. */
  changed: () => Promise<unknown[]>;
}

const WORK: Work[] = [
  {
    what: 'an order moves on by one step',
    by: 'khalid',
    open: (page) => openRoute(page, 'OrderDetail', { orderId: ORDER }),
    async act(page) {
      await press(page, 'Change the order status');
      // Once the order is in processing, the same place can offer Ready. A second step would take
      // the order out of the status that is counted, leaving no row.
      await pressFirst(page, /^(Processing|Ready)/);
    },
    changed: () => sql("select id from sales_orders where id = $1 and status = 'processing'", [ORDER]),
  },
  {
    what: 'one level of a request is approved',
    by: 'khalid',
    open: (page) => openRoute(page, 'ApprovalDetail', { instanceId: request }),
    act: (page) => press(page, /^Approve/, 'Confirm Approval'),
    changed: () =>
      sql("select id from approval_steps where instance_id = $1 and status = 'approved'", [request]),
  },
  {
    what: 'one leave is approved',
    by: 'hana',
    async open(page) {
      await openRoute(page, 'LeaveList');
      await page.getByRole('tab', { name: 'Approvals' }).click();
    },
    async act(page) {
      await pressFirst(page, /^Approve$/);
      await told(page, 'Approve Leave', 'Approve');
    },
    changed: () =>
      sql("select id from wos_leave_applications where approved_at > now() - interval '1 minute'"),
  },
  {
    what: 'one stop of a route is reported as failed',
    by: 'bilal',
    open: (page) => openRoute(page, 'DriverRoute'),
    act: (page) => press(page, 'Stop options', 'Damaged', 'Skip'),
    changed: () => sql("select id from delivery_notes where status = 'failed' and id = any ($1)", [STOPS]),
  },
  {
    what: 'a line that was handed over stays so',
    by: 'bilal',
    open: (page) => openRoute(page, 'DeliveryDetails', { delivery: { id: HANDED_OVER } }),
    // The second press may meet Undo where Full stood. Undoing would leave no delivered quantity
    // to count.
    act: (page) => pressFirst(page, /^(Full|Undo)$/),
    changed: () =>
      sql('select id from delivery_note_items where delivery_note_id = $1 and delivered_quantity > 0', [
        HANDED_OVER,
      ]),
  },
];

test.each(WORK)('pressed again after a lost answer, $what', async ({ by, open, act, changed }) => {
  const page = await openApp(by);
  await open(page);
  const isWriting = (name: string) => name === 'POST rpc/commit_writes';
  const gap = await cutNetwork(page, 'before its answer arrives', isWriting);
  await act(page);
  await told(page, 'No Answer');
  gap.restore();
  // Time enough for a screen to read its rows again, and then for the second press to be settled and written.
  await page.waitForTimeout(1_500);
  await act(page);
  // A fixed wait, because a second write that must not happen gives no sign to wait for.
  await page.waitForTimeout(1_500);
  // No row would mean that the work was lost or undone, two that it was done twice.
  expect(await changed()).toHaveLength(1);
});
