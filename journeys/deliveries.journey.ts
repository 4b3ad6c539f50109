import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import type { DeliveryNoteRecord } from '@/deliveries/records';
import { noteById } from '@/deliveries/testRows';
import { formatCurrency } from '@/ui/amounts/money';
import { closeApps, openApp, restartApp } from './support/app';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { setPosition } from './support/position';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

afterAll(closeApps);

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

async function openRouteAs(driver: string) {
  const phone = await openApp(driver);
  await setPosition(phone, { latitude: 25.14, longitude: 55.23 });
  await openRoute(phone, 'DriverRoute');
  return phone;
}

/** Delivers the current stop with its cash, a signature and a photo. */
async function deliver(phone: Page) {
  await button(phone, 'Deliver').click();
  await phone.getByRole('switch', { name: 'Payment collected' }).click();
  await typeInto(phone.getByLabel('Received By'), 'Noor Haddad');
  const pad = phone.frameLocator('iframe[title="Signature"]').locator('canvas');
  await pad.hover({ position: { x: 40, y: 60 } });
  await phone.mouse.down();
  await pad.hover({ position: { x: 220, y: 120 } });
  await phone.mouse.up();
  await phone.getByLabel('Signed', { exact: true }).waitFor();
  await chooseFile(button(phone, 'Add'));
  await button(phone, 'Remove photo 1').waitFor();
  await button(phone, 'Complete delivery').click();
  await phone.getByLabel('Received By').waitFor({ state: 'detached' });
}

async function expectArrivedOnce(noteId: string, amount: number) {
  const { status, signature_url, photo_urls } = await noteById(noteId);
  expect(status).toBe('delivered');
  const pictures = await Promise.all(
    [signature_url, ...(photo_urls ?? [])].map(async (url) => (await fetch(url ?? '')).text()),
  );
  expect(pictures.map((picture) => picture.slice(1, 4))).toEqual(['PNG', 'PNG']);
  expect(await sql('select amount from payments where delivery_note_id = $1', [noteId])).toEqual([
    { amount },
  ]);
}

test('an order is dispatched, driven, signed for, handed over and settled, and its invoice shows the money', async () => {
  await sql(
    `update delivery_notes set driver_id = null, status = 'ready' where driver_id = $1 and status = 'assigned'`,
    [demoId('user:imran')],
  );
  const [order] = await sql<{ id: string }>(
    `update sales_orders set status = 'ready' where id = (select id from sales_orders where company_id = $1 and status = 'processing'
       and payment_status = 'unpaid' order by shipping_address is null, order_number limit 1) returning id`,
    [demoId('company:oasis')],
  );
  const [note] = (await sql('select * from delivery_notes where sales_order_id = $1', [
    order?.id,
  ])) as unknown as [DeliveryNoteRecord];
  const money = formatCurrency(note.cod_amount);

  const [samir, yusuf] = await Promise.all([openApp('samir'), openApp('yusuf')]);
  await openRoute(samir, 'DeliveryAssignment');
  await samir.getByRole('checkbox', { name: note.dn_number ?? '' }).click();
  await button(samir, 'Assign Driver').click();
  await samir.getByRole('radio', { name: 'Imran Malik' }).click();
  await button(samir, 'Assign 1 Delivery Note').click();
  await samir.getByText('1 delivery note assigned to Imran Malik').waitFor();

  const imran = await openRouteAs('imran');
  await button(imran, 'Start').click();
  await deliver(imran);
  await button(imran, 'Hand over cash').click();
  await imran.getByText(/^Cashier notified/).waitFor();
  await expectArrivedOnce(note.id, note.cod_amount);

  await openRoute(yusuf, 'CashierSettlement');
  await button(yusuf, /^Imran Malik/).click();
  await yusuf.getByRole('checkbox', { name: 'Deselect All' }).click();
  await yusuf.getByRole('checkbox', { name: note.dn_number ?? '' }).click();
  await typeInto(yusuf.getByLabel('Settlement Reference *'), 'CASH-TODAY');
  await button(yusuf, `Settle ${money}`).click();
  await button(yusuf, 'Confirm').click();
  await yusuf.getByRole('alertdialog', { name: 'Settlement Complete' }).getByRole('button').click();
  await button(yusuf, 'History').click();
  await yusuf.getByText('Ref: CASH-TODAY').waitFor();

  await openRoute(yusuf, 'InvoiceDetail', { invoiceId: note.invoice_id ?? '' });
  await yusuf.getByText(`COD-${note.id.slice(0, 8)}`).waitFor();
  expect(
    await sql(
      'select invoices.status, balance_due, payment_status from invoices join sales_orders on sales_orders.id = sales_order_id where invoices.id = $1',
      [note.invoice_id],
    ),
  ).toEqual([{ status: 'paid', balance_due: 0, payment_status: 'paid' }]);
});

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
