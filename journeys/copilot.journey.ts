/*
 * Drives the assistant through a browser page: asking by text and by voice, dragging its button,
 * running a guide without a network, and following a link out of a guide. Each test opens the app
 * as one employee and works with what is on the screen; where records are involved, it also
 * compares the result with the rows shown, the browser's storage or the database. The first test
 * puts a small proxy before the gateway, so that it can look at an answer that is only half
 * written.
 */
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { setting } from '@/app/settings';
import { closeApps, openApp, restartApp } from './support/app';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, buttons, sees } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

const assistant = (page: Page) => button(page, /^VORKA Copilot/);
const field = (page: Page) => page.getByPlaceholder('Ask VORKA anything…');
/**
 * Takes the number that stands before "AED" and drops its commas, so "1,995.00 AED" becomes 1995.
 * A text without an amount gives NaN, which spreads through the sum and fails the comparison
 * instead of counting as zero.
 */
const amountIn = (text: string) => Number(/([\d,.]+) AED/.exec(text)?.[1]?.replaceAll(',', ''));

async function ask(page: Page, question: string) {
  await typeInto(field(page), question);
  await button(page, 'Send').click();
}

/** A proxy before the assistant's gateway. It holds an answer back when these words come, until `goOn` is called. */
async function haltingGateway(words: string) {
  // Replaced at once, because a promise runs its function while it is being created. The `goOn`
  // that is returned below is therefore the one that resolves `halt`.
  let goOn = () => {};
  const halt = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  const server = createServer((asked, reply) => {
    const { method, headers } = asked;
    // Method and headers are passed on, but not the path that was asked for: each request goes to
    // the configured gateway URL.
    const passedOn = request(setting('copilotGatewayUrl'), { method, headers }, async (answer) => {
      reply.writeHead(answer.statusCode ?? 500, answer.headers);
      for await (const piece of answer) {
        // The words have to lie within one piece. Waiting here also stops the loop from reading
        // on, so later pieces can't overtake this one. Once `halt` is resolved it stays so, and
        // further answers pass without a stop.
        if (String(piece).includes(words)) await halt;
        reply.write(piece);
      }
      reply.end();
    });
    // Sends the body on and ends the request with it. Without this the gateway would go on waiting
    // for the question.
    asked.pipe(passedOn);
  });
  // Port 0 lets the system pick a free port, which `address()` can tell once the server listens.
  await new Promise<void>((listens) => server.listen(0, '127.0.0.1', listens));
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return { url, goOn, close: () => server.close() };
}

test('a typed question is answered as a stream, and its figure leads to the records that add up to it', async () => {
  const gateway = await haltingGateway('before.');
  const sara = await openApp('sara', { settings: { ...vorkaSettings, copilotGatewayUrl: gateway.url } });
  await assistant(sara).click();
  await sara.getByText('Your top priority actions:').waitFor();
  await ask(sara, 'How are my sales?');
  // The pattern ends at "days", so it matches while "before." is held back. This proves that the
  // answer is shown as it arrives.
  await sees(sara, /You sold .* days$/);
  gateway.goOn();
  await sees(sara, /You sold .* days before\.$/);
  gateway.close();

  await button(sara, 'Verify this number').click();
  const rows = buttons(sara, /Open this record\.$/);
  await rows.first().waitFor();
  const figure = amountIn(
    await sara
      .getByText(/^[\d.]+ AED$/)
      .first()
      .innerText(),
  );
  const amounts = (await rows.allInnerTexts()).map(amountIn);
  // Without this, a figure of 0 above rows of 0 would pass as an agreement.
  expect(figure).toBeGreaterThan(0);
  // Cents added as floating-point numbers can be off by a hair. Two digits allow a difference
  // below 0.005.
  expect(amounts.reduce((sum, amount) => sum + amount, 0)).toBeCloseTo(figure, 2);

  // Read before the click, while the row is still there. The text up to the first " · " is looked
  // for again on the record's page.
  const [number = ''] = (await rows.first().innerText()).split(' · ');
  await rows.first().click();
  await sara.waitForURL('**/OrderDetail');
  await field(sara).waitFor({ state: 'detached' });
  // A trial click checks that the number could be clicked, and so isn't covered by a sheet,
  // without clicking it.
  await sara.getByText(number).first().click({ trial: true });
  await sara.goBack();
  await sara.getByRole('tab', { name: 'Home' }).click();
});

test('a question is spoken or dictated, and the button stays in the corner that it was dragged to', async () => {
  await fetch(`${setting('speechUrl')}/sentence`, { method: 'PUT', body: 'Who owes us money?' });
  const nadia = await openApp('nadia');
  await assistant(nadia).hover();
  // Simulates a busy phone, to which the touch and the long press are reported at the same moment.
  await nadia.evaluate(() => {
    const keepBusy = () => {
      const end = performance.now() + 400;
      while (performance.now() < end);
    };
    // The timer lets the handlers of the press finish first; then the loop blocks the page for 400
    // ms. `once` leaves later presses undisturbed.
    addEventListener('pointerdown', () => setTimeout(keepBusy), { once: true });
  });
  await nadia.mouse.down();
  await nadia.getByText('Listening… release to ask').waitFor();
  // Time to speak.
  await nadia.waitForTimeout(600);
  await nadia.mouse.up();
  await nadia.getByText('“Who owes us money?”').waitFor();
  await nadia.getByText(/is overdue\./).waitFor();

  await button(nadia, 'Open Copilot').click();
  await button(nadia, 'Ask by voice').click();
  // The delay lies between press and release, and the click comes with the release. That leaves
  // 600 ms to speak.
  await button(nadia, 'Stop').click({ delay: 600 });
  await nadia.locator('input[value="Who owes us money?"]').waitFor();
  await button(nadia, 'Close').click();
  await assistant(nadia).click();
  // The dictated question was not sent, and must be gone when the sheet is opened again.
  expect(await field(nadia).inputValue()).toBe('');
  // While the sheet slides in, a press can miss the button.
  await nadia.waitForTimeout(600);
  await button(nadia, 'Close').click();

  await nadia.locator('[aria-modal]').waitFor({ state: 'detached' });
  await assistant(nadia).hover();
  // Without a pause, which would count as a long press.
  await Promise.all([nadia.mouse.down(), nadia.mouse.move(330, 680)]);
  await nadia.mouse.move(100, 300, { steps: 5 });
  await nadia.mouse.up();
  // Runs inside the page, so it can use nothing from the test around it. While the button isn't
  // there, x and y are undefined and the wait goes on. The drag ends at (100, 300), so the button
  // has to move on to (16, 64) by itself.
  const isTopLeft = () => {
    const { x, y } = document.querySelector('[aria-label^="VORKA Copilot"]')?.getBoundingClientRect() ?? {};
    return x === 16 && y === 64;
  };
  await nadia.waitForFunction(isTopLeft);
  // The release that ends a drag must not count as a tap, which would open the sheet.
  expect(await field(nadia).count()).toBe(0);
  await restartApp(nadia);
  await nadia.waitForFunction(isTopLeft);

  // A page too short to scroll begins below the button.
  await openRoute(nadia, 'MySchedule');
  // The button's top is at 64, and the page's own button has to start at 120 or lower. If it has
  // no box, the value is undefined, which fails too.
  expect((await button(nadia, 'Previous week').boundingBox())?.y).toBeGreaterThanOrEqual(64 + 56);
});

test('a procedure is run without a network, and its steps arrive in order once the guide is opened again, also after a restart', async () => {
  const tariq = await openApp('tariq', { viewport: { width: 320, height: 568 } });
  // Waits until the top edge of the text is not above the window. On a screen this small, a
  // message can be on the page and still be scrolled out of sight.
  const inSight = async (text: string) =>
    tariq.waitForFunction(
      (element) => element && element.getBoundingClientRect().top >= 0,
      await tariq.getByText(text).elementHandle(),
    );
  const openGuide = async () => {
    await openRoute(tariq, 'MyWork', { filter: 'sop_execution' });
    await tariq.getByText('The weekly round of the cellar store').last().click();
    await button(tariq, 'Open Guide').click();
  };
  await openGuide();
  await button(tariq, 'Start guided execution').click();
  await tariq.getByText('Step 2 of 5').waitFor();

  const gap = await cutNetwork(tariq);
  await typeInto(tariq.getByPlaceholder('Enter the value…'), '55');
  await button(tariq, 'Mark done').click();
  await tariq.getByText('1 step(s) saved on device').waitFor();
  // Pressed without a photo, so the step must be refused and the count stay at 1. The photo, the
  // skipped step and the last step then take it to 2, 3 and 4.
  await button(tariq, 'Mark done').click();
  await inSight('A photo is required for this step.');
  await chooseFile(button(tariq, /Take photo/));
  await button(tariq, /Retake photo/).waitFor();
  await button(tariq, 'Mark done').click();
  await button(tariq, 'Skip').click();
  await tariq.getByText('3 step(s) saved on device').waitFor();
  await button(tariq, 'Mark done').click();
  await inSight('4 step(s) saved on device');

  // The app ends while there is still no network.
  await tariq.goto(new URL('/favicon.ico', tariq.url()).href).catch(() => {});
  // The listener is in place before the network returns, so that no request goes by unrecorded.
  const sent: string[] = [];
  tariq.on(
    'request',
    (request) => request.url().endsWith('/sop/advance') && sent.push(request.postDataJSON().stepKey),
  );
  gap.restore();
  await restartApp(tariq);
  await openGuide();
  // Compares the whole text, so a step that went from `queue` to `rejected` doesn't pass for one
  // that arrived.
  await tariq.waitForFunction(
    () => localStorage.getItem('copilot.offline.v1') === '{"queue":[],"rejected":[]}',
  );
  expect(sent).toEqual(['humidity', 'wall', 'findings', 'lock']);
  const [run] = await sql<{ status: string; humidity: string; photo: string }>(
    `select status, step_states #>> '{humidity,value}' as humidity, step_states #>> '{wall,evidence_url}' as photo
     from assistant.sop_executions where assignee_id = $1`,
    [demoId('user:tariq')],
  );
  expect(run).toMatchObject({ status: 'completed', humidity: '55' });
  // The photo was taken offline, so the stored address must lead to a file that was uploaded
  // afterwards.
  expect((await fetch(run?.photo ?? '')).headers.get('content-type')).toBe('image/png');
});

test('a link that is followed above a guide closes the guide, and the way back leads home', async () => {
  // Which requests are the three most pressing depends on the hour.
  await sql(`update approval_steps set due_at = now() - interval '1 year'
    where instance_id in (select id from approval_instances where source_type = 'purchase_order')`);
  const layla = await openApp('layla');
  await assistant(layla).click();
  // The purchase orders are a year overdue by now, which puts them first. The next line relies on
  // the first "Open" leading to a guide.
  await buttons(layla, 'Open').first().click();
  await layla.waitForURL('**/CopilotSOPRunner');
  await assistant(layla).click();
  await ask(layla, 'Sales');
  await button(layla, 'Open orders').click();
  await layla.waitForURL('**/Orders');
  await layla.goBack();
  await layla.getByRole('tab', { name: 'Home' }).click();
});
