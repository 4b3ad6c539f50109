/*
 * Takes an order from the warehouse to the settled cash: it is made ready, assigned to a driver,
 * delivered, and its cash handed over and settled. The functions share no variables; each picks up
 * what the one before it left in the app, so they must run in this order. The amount 18,606.29 is
 * fixed here and holds only if 12,000 of the 30,606.29 was paid beforehand.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { deliver } from '../support/deliveries';
import { setPosition } from '../support/position';
import { button, enter, openTool, press, sees, told } from '../support/taps';
import { CUSTOMER, GATE_CODE } from './sale';

export async function makeReady(tariq: Page, order: string) {
  await openTool(tariq, 'Orders');
  await press(tariq, new RegExp(`^${order}`));
  for (const status of ['Processing', 'Ready']) await press(tariq, 'Change the order status', status);
  // The menu is opened once more only to see that 'Delivered' is now offered; it is not chosen.
  await press(tariq, 'Change the order status');
  await button(tariq, 'Delivered').waitFor();
}

async function assign(samir: Page, notes: string[], driver: string) {
  await openTool(samir, 'Assign Drivers');
  await press(samir, 'All');
  // Each search replaces the last, but the ticks must add up: the button below has to name as many
  // notes as were given.
  for (const note of notes) {
    await enter(samir, 'Search delivery notes', note);
    await samir.getByRole('checkbox', { name: note }).click();
  }
  await press(samir, 'Assign Driver');
  await samir.getByRole('radio', { name: driver }).click();
  await press(samir, new RegExp(`^Assign ${notes.length} Delivery Note`));
  await sees(samir, new RegExp(`^${notes.length} delivery notes? assigned to ${driver}`));
  await samir.goBack();
  await samir.waitForURL('**/DeliveryAssignment');
}

/** The beds fill the van: Imran's other stops go to Bilal. */
export async function dispatch(samir: Page, note: string) {
  // Read before the new note is assigned, or that note would be in the list and go to Bilal as
  // well.
  const others = await sql<{ dn_number: string }>(
    `select dn_number from delivery_notes where driver_id = $1 and status = 'assigned'`,
    [demoId('user:imran')],
  );
  await assign(
    samir,
    others.map(({ dn_number }) => dn_number),
    'Bilal Khan',
  );
  await assign(samir, [note], 'Imran Malik');
}

/** The driver takes the rest of the price in cash. */
export async function drive(imran: Page) {
  await setPosition(imran, { latitude: 25.14, longitude: 55.23 });
  await openTool(imran, 'My Route');
  await sees(imran, CUSTOMER);
  await sees(imran, GATE_CODE);
  await press(imran, 'Start');
  await deliver(imran);
}

/** The cashier's phone tells it for a few seconds. */
export async function handOver(imran: Page, yusuf: Page) {
  // The wait starts together with the press, since the message may be gone by the time the press
  // has returned.
  await Promise.all([
    sees(yusuf, 'Imran Malik is handing over AED 18,606.29'),
    press(imran, 'Hand over cash'),
  ]);
  await sees(imran, /^Cashier notified/);
}

export async function settle(yusuf: Page, note: string) {
  await openTool(yusuf, 'Cashier Settlement');
  await press(yusuf, /^Imran Malik/);
  // The notes start out selected. Clearing them and ticking just this one makes the total on the
  // button exactly its 18,606.29.
  await yusuf.getByRole('checkbox', { name: 'Deselect All' }).click();
  await yusuf.getByRole('checkbox', { name: note }).click();
  await enter(yusuf, 'Settlement Reference *', 'CASH-TODAY');
  await press(yusuf, 'Settle AED 18,606.29', 'Confirm');
  await told(yusuf, 'Settlement Complete');
  await press(yusuf, 'History');
  await sees(yusuf, 'Ref: CASH-TODAY');
}
