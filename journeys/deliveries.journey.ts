/*
 * Follows drivers on their route, with cash to collect, proofs made without a network, and an
 * office that changes deliveries meanwhile. A proof made offline waits in the phone's storage,
 * goes out when the network is back, and is then compared with the delivery note. Direct updates
 * of the database play the part of the office, the till or another driver. The order of these
 * steps matters: each stop is left in the state from which the next scene starts.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { noteById } from '@/deliveries/testRows';
import { closeApps, openApp, restartApp, signIn, signOut } from './support/app';
import { deliver, expectArrivedOnce } from './support/deliveries';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { setPosition } from './support/position';
import { openRoute } from './support/routes';
import { button, enter, press, sees, told } from './support/taps';

afterAll(closeApps);

test('two stops completed without a network outlive a restart and arrive once', async () => {
  const stops = [demoId('delivery:1'), demoId('delivery:2')];
  // Both stops owe 1,500, so the collected sum can tell a paid stop from an unpaid one.
  await sql('update delivery_notes set cod_required = true, cod_amount = 1500 where id = any ($1)', [stops]);
  // He is on his way to the first. A start needs the network, so he starts the second before he goes underground.
  const bilal = await openApp('bilal');
  await setPosition(bilal, { latitude: 25.14, longitude: 55.23 });
  await openRoute(bilal, 'Deliveries');
  await bilal.getByText((await noteById(demoId('delivery:2'))).dn_number ?? '', { exact: true }).click();
  await button(bilal, 'Start Delivery').click();
  await button(bilal, 'Start').click();
  await bilal.getByRole('alertdialog', { name: 'Success' }).getByRole('button').click();
  await openRoute(bilal, 'DriverRoute');
  await button(bilal, 'Deliver').waitFor();
  // Shop and van are not numbered like stops.
  for (const mark of ['⌂', 'You'])
    await bilal.frameLocator('iframe').getByText(mark, { exact: true }).waitFor();

  // A slip of one zero: 15,000 instead of 1,500. The app must ask before it accepts that, and
  // after "No" the sheet is discarded, so this attempt leaves nothing behind.
  await press(bilal, 'Deliver');
  await enter(bilal, 'Amount', '15000');
  await bilal.getByRole('switch', { name: 'Payment collected' }).click();
  await enter(bilal, 'Received By', 'Noor');
  await press(bilal, 'Complete delivery');
  await told(bilal, 'AED 1,500.00 is due. Did you collect AED 15,000.00?', 'No');
  await press(bilal, 'Close');
  await told(bilal, 'Discard delivery info?', 'Discard');

  const gap = await cutNetwork(bilal);
  await deliver(bilal);
  await bilal.getByText('1 delivery pending sync').waitFor();
  // This customer has paid at the till, which the phone can't know.
  await deliver(bilal, '0');
  await bilal.getByText('2 deliveries pending sync').waitFor();
  await button(bilal, /Today's Route|Back/).click();
  await openRoute(bilal, 'DriverRoute');
  // Screens further down can stay in the page while hidden, so the text is looked for among the
  // visible ones.
  await bilal.getByText('No connection. This may be out of date.').filter({ visible: true }).waitFor();
  // Counted from what waits on the phone: 1,500 from the first stop and 0 from the second,
  // although the server knows of neither yet.
  await bilal.getByText('2 of 4 · AED 1,500.00 collected').waitFor();

  // Restarted while the network is still cut, so the proofs can survive only in the phone's
  // storage.
  await restartApp(bilal);
  await bilal.getByText('Sync Problem').waitFor();
  gap.restore();
  await openRoute(bilal, 'DriverRoute');
  // Both lists must be empty. A proof that was refused would also have left the queue, but it has
  // not arrived.
  await bilal.waitForFunction(
    () => localStorage.getItem('delivery.podQueue.v1') === '{"queue":[],"refused":[]}',
  );
  // Index 0 is the stop that paid 1,500, and index 1 the one that gave nothing.
  for (const [index, stop] of stops.entries()) await expectArrivedOnce(stop, index ? 0 : 1500);

  // The office reopens one for a moment.
  for (const [status, count] of [
    ['in_transit', 1],
    ['delivered', 2],
  ]) {
    // The route is left and opened again after each change, and has to follow the server both
    // ways: from 2 down to 1, and back to 2. A proof kept from before must not hold the stop at
    // delivered.
    await sql('update delivery_notes set status = $2 where id = $1', [stops[1], status]);
    await button(bilal, /Today's Route|Back/).click();
    await openRoute(bilal, 'DriverRoute');
    await sees(bilal, new RegExp(`^${count} of 4`));
  }

  await press(bilal, 'Start', 'Stop options', 'Damaged');
  // Cuts the upload and leaves other requests alone, so the app is online but can't send the
  // photo.
  const noUploads = await cutNetwork(bilal, 'before it is sent', (request) =>
    request.includes('/functions/'),
  );
  await chooseFile(button(bilal, 'Take Photo'));
  await told(bilal, 'The photo could not be sent', 'Cancel');
  noUploads.restore();
  const { status, cod_required } = await noteById(demoId('delivery:3'));
  // Without its photo the damage must not be recorded, so the stop is still under way. Nothing is
  // due on it yet, which the next update changes.
  expect([status, cod_required]).toEqual(['in_transit', false]);

  // The payment turns out to have failed, so cash is due again.
  await sql('update delivery_notes set cod_required = true, cod_amount = 700 where id = $1', [
    demoId('delivery:3'),
  ]);
  await press(bilal, 'Deliver');
  await bilal.getByRole('switch', { name: 'Payment collected' }).click();
  await enter(bilal, 'Received By', 'Noor');

  // The office calls it off while he is at the door, and opens it again when he rings up.
  const setStatus = (status: string) =>
    sql('update delivery_notes set status = $2 where id = $1', [demoId('delivery:3'), status]);
  await setStatus('cancelled');
  // The goods must not be handed over any more, but the cash is already in his hand, so it is
  // recorded all the same.
  await press(bilal, 'Complete delivery');
  await told(bilal, 'The cash is recorded');
  const calledOff = bilal.getByText('This delivery was cancelled. Keep the goods, and call the office.');
  await calledOff.waitFor();
  await setStatus('in_transit');
  // After the reopening, the first press takes the notice away, and the second completes the
  // delivery.
  await press(bilal, 'Complete delivery');
  await calledOff.waitFor({ state: 'detached' });
  await press(bilal, 'Complete delivery');
  await bilal.getByLabel('Received By').waitFor({ state: 'detached' });
  const { receiver_name, cod_collected_amount } = await noteById(demoId('delivery:3'));
  // 700 and not 1,400: the cash that was recorded during the cancellation is not added again.
  expect([receiver_name, cod_collected_amount]).toEqual(['Noor', 700]);
});

test('the sheet knows what was paid at the till and marked before, and a late proof stays with its driver', async () => {
  // Read before any change, because `stop.status` is used below to put the delivery back as it
  // was.
  const stop = await noteById(demoId('meridian:delivery:1'));
  const setStatus = (status: string) =>
    sql('update delivery_notes set status = $2 where id = $1', [stop.id, status]);
  const kiran = await openApp('kiran@meridian.example');
  // What a customer has kept of a cancelled delivery can still be marked.
  await setStatus('cancelled');
  await openRoute(kiran, 'DeliveryDetails', { delivery: { id: stop.id } });
  await press(kiran, 'Full', 'Undo');
  // The mark must be gone before the screen is left or the next step is taken.
  await button(kiran, 'Undo').waitFor({ state: 'detached' });
  await kiran.goBack();
  await setStatus(stop.status);
  await openRoute(kiran, 'DeliveryDetails', { delivery: { id: stop.id } });
  await press(kiran, 'Start Delivery', 'Start');
  await told(kiran, 'Delivery started');
  // He takes the last line back. The others are handed over too, and nobody marks them.
  await press(kiran, 'Full', 'Undo');
  await button(kiran, 'Undo').waitFor({ state: 'detached' });
  await press(kiran, 'Complete Delivery');
  // One line was taken back, so the sheet has to propose a partial delivery by itself.
  await kiran.getByRole('checkbox', { name: 'Partial Delivery', checked: true }).waitFor();
  await kiran.goBack();
  await openRoute(kiran, 'DriverRoute');
  await button(kiran, 'Deliver').waitFor();
  // The invoice is settled at the till after the route was loaded. The sheet has to learn of it
  // when it opens.
  await sql(`update invoices set paid_amount = total, status = 'paid' where parent_sales_order_id = $1`, [
    stop.sales_order_id,
  ]);
  await press(kiran, 'Deliver');
  await sees(kiran, 'Already paid. There is nothing to collect.');
  const lines = await sql<{ ordered_quantity: number }>(
    'select ordered_quantity from delivery_note_items where delivery_note_id = $1 order by id',
    [stop.id],
  );
  // With a single line, the loop below would run over nothing and prove nothing.
  expect(lines.length).toBeGreaterThan(1);
  for (const { ordered_quantity } of lines.slice(0, -1)) await sees(kiran, String(ordered_quantity));
  // With ordered quantities of 4, 2 and 1, the sheet shows 4, 2 and 0. The unmarked lines count as
  // handed over, and the last one, which was taken back, is the only zero.
  expect(await kiran.getByText('0', { exact: true }).filter({ visible: true }).count()).toBe(1);
  const gap = await cutNetwork(kiran);
  await enter(kiran, 'Received By', 'Noor');
  await press(kiran, 'Complete delivery');
  await kiran.getByLabel('Received By').waitFor({ state: 'detached' });
  // While Kiran is offline, the same delivery is completed in Arjun's name with another receiver,
  // so Kiran's proof comes too late.
  await sql(`select complete_delivery_note($1, $2, $3, p_receiver_name => 'Omar')`, [
    stop.company_id,
    stop.id,
    demoId('user:arjun'),
  ]);
  // My Route stays open.
  gap.restore();
  // The refusal has to reach him on the screen he is on, and the route must go on naming the
  // delivery, so that the proof isn't lost without a word.
  await told(kiran, 'Proof Not Accepted');
  await sees(kiran, `Proof not accepted: ${stop.dn_number}`);

  await signOut(kiran);
  await signIn(kiran, 'arjun@meridian.example');
  await openRoute(kiran, 'DriverRoute');
  await sees(kiran, /^1 of \d/);
  // Arjun uses the same phone. His route is awaited first, since `count` doesn't wait, and Kiran's
  // refused proof must not be his to discard.
  expect(await button(kiran, 'Discard').count()).toBe(0);
});
