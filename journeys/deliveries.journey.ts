import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { noteById } from '@/deliveries/testRows';
import { closeApps, openApp, restartApp } from './support/app';
import { deliver, expectArrivedOnce } from './support/deliveries';
import { cutNetwork } from './support/network';
import { setPosition } from './support/position';
import { openRoute } from './support/routes';
import { button } from './support/taps';

afterAll(closeApps);

test('two stops completed without a network outlive a restart and arrive once', async () => {
  const stops = [demoId('delivery:1'), demoId('delivery:2')];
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

  const gap = await cutNetwork(bilal);
  await deliver(bilal);
  await bilal.getByText('1 delivery pending sync').waitFor();
  await deliver(bilal);
  await bilal.getByText('2 deliveries pending sync').waitFor();
  await button(bilal, /Today's Route|Back/).click();
  await openRoute(bilal, 'DriverRoute');
  await bilal.getByText('No connection. This may be out of date.').filter({ visible: true }).waitFor();
  await bilal.getByText('2 of 4 · AED 3,000.00 collected').waitFor();

  await restartApp(bilal);
  await bilal.getByText('Sync Problem').waitFor();
  gap.restore();
  // Without his touching the phone.
  await bilal.waitForFunction(
    () => localStorage.getItem('delivery.podQueue.v1') === '{"queue":[],"refused":[]}',
  );
  for (const stop of stops) await expectArrivedOnce(stop, 1500);
});
