// Tests the helpers of the other journeys. If one quietly did nothing, those journeys would pass without testing anything.
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp, restartApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';

afterAll(closeApps);

test('a route opens with its params, and only for a role that may see it', async () => {
  const [nadia, bilal] = await Promise.all([openApp('nadia'), openApp('bilal')]);
  const [invoice] = await sql<{ id: string; invoice_number: string }>(
    `select invoices.id, invoice_number from invoices join users using (company_id)
     where email = 'nadia@oasis.example' limit 1`,
  );
  // The invoice's own number is awaited below, and the screen can show it only if the id arrived
  // with the route.
  await openRoute(nadia, 'InvoiceDetail', { invoiceId: invoice?.id ?? '' });
  await nadia
    .getByText(invoice?.invoice_number ?? 'no invoice')
    .first()
    .waitFor();
  // A refused route must throw. If `openRoute` returned quietly, a journey could go on testing the
  // screen it was already on.
  await expect(openRoute(bilal, 'Transactions')).rejects.toThrow('may not open');
});

/** Whether the page hears back when it changes every quote's notes. */
const writeNotes = (page: Page, notes: string) =>
  page.evaluate(
    (body) =>
      fetch(`${vorkaSettings?.supabaseUrl}/rest/v1/quotes?id=not.is.null`, {
        method: 'PATCH',
        headers: { apikey: vorkaSettings?.supabaseAnonKey ?? '', 'content-type': 'application/json' },
        body,
      }).then(
        ({ ok }) => ok,
        () => false,
      ),
    JSON.stringify({ notes }),
  );

/**
 * Asks the database directly, past the page and its cut. Together with `writeNotes` it tells a
 * lost request (false, false) from a lost answer (false, true).
 */
const isWritten = async (notes: string) =>
  (await sql('select id from quotes where notes = $1', [notes])).length > 0;

test('a cut loses the request, or only its answer, until it is mended', async () => {
  const page = await openApp();
  const gap = await cutNetwork(page);
  // The cut has to outlast a restart, since other journeys restart the app while it is offline.
  await restartApp(page);
  expect([await writeNotes(page, 'unsent'), await isWritten('unsent')]).toEqual([false, false]);
  gap.restore();

  // The first cut is mended by now, so this one alone decides what is lost, and only for requests
  // that the function picks.
  const deaf = await cutNetwork(page, 'before its answer arrives', (request) => request === 'PATCH quotes');
  expect([await writeNotes(page, 'unheard'), await isWritten('unheard')]).toEqual([false, true]);
  await deaf.hit;
  // A request is listed by its method and table, without the filter in its address.
  expect(deaf.lost).toEqual(['PATCH quotes']);
  deaf.restore();
  expect(await writeNotes(page, 'heard')).toBe(true);
});

test('a cut drops a live connection', async () => {
  const page = await openApp();
  // A socket can't be copied out of the page, so a handle to it is kept. It is handed over only
  // once it is open.
  const socket = await page.evaluateHandle(async () => {
    const { realtimeHost, supabaseAnonKey } = vorkaSettings ?? {};
    const opened = new WebSocket(`ws://${realtimeHost}/realtime/v1/websocket?apikey=${supabaseAnonKey}`);
    await new Promise((resolve) => opened.addEventListener('open', resolve));
    return opened;
  });
  expect(await socket.evaluate(({ readyState }) => readyState)).toBe(WebSocket.OPEN);
  // The cut comes after the connection stands. Refusing new connections wouldn't be enough: the
  // open one must close too, or live updates would still reach a phone that is meant to be
  // offline.
  await cutNetwork(page);
  await page.waitForFunction(({ readyState }) => readyState === WebSocket.CLOSED, socket);
});
