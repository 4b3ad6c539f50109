/**
 * Opens the app as an employee would see it on a phone. In a journey:
 *
 *   const sara = await openApp('sara');
 *   await sara.getByRole('tab', { name: 'Sales' }).click();
 *
 * Beside this file: `typeInto` (typing.ts), `openRoute` (routes.ts), `cutNetwork` (network.ts).
 *
 * Every call is another phone with a storage of its own. VORKA_APP_URL uses a running app in place of the web build.
 */
import type { Server } from 'node:http';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import type { Settings } from '@/app/settings';
import { startBrowser } from './browser';
import { connectPhone } from './network';
import { openRoute } from './routes';
import { typeInto } from './typing';
import { serveWebBuild } from './webBuild';

export const PASSWORD = 'Showroom1!';

// Promises, since several phones can be opened at once.
let browser: Promise<Browser> | undefined;
let site: Promise<{ url: string; server?: Server }> | undefined;

const FAILURES = join(__dirname, '..', '..', '.local', 'failures');

declare global {
  /** Called by the test environment when a journey fails. Answers the pictures' files. */
  var picturePhones: ((journey: string) => Promise<string[]>) | undefined;
}

globalThis.picturePhones = async (journey) => {
  const phones = (await browser)?.contexts().flatMap((phone) => phone.pages()) ?? [];
  const name = journey.replace(/\W+/g, '-').slice(0, 80);
  const pictures = phones.map(async (page, index) => {
    const path = join(FAILURES, `${name}-${index + 1}.png`);
    const taken = await page.screenshot({ path, timeout: 5_000 }).catch(() => undefined);
    return taken ? [path] : [];
  });
  return (await Promise.all(pictures)).flat();
};

interface Options {
  /** Where the app's services are; in a journey, the test's own backend. */
  settings?: Partial<Settings>;
  viewport?: { width: number; height: number };
}

/** A phone with the app on it, signed in when an employee is named ("sara" or a whole e-mail address). */
export async function openApp(employee?: string, options: Options = {}): Promise<Page> {
  browser ??= startBrowser();
  site ??= process.env.VORKA_APP_URL ? Promise.resolve({ url: process.env.VORKA_APP_URL }) : serveWebBuild();
  const context = await (await browser).newContext({
    viewport: options.viewport ?? { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Dubai',
  });
  // A busy machine is no fault of the code.
  context.setDefaultTimeout(180_000);
  const settings = options.settings ?? globalThis.vorkaSettings;
  await context.addInitScript((given) => {
    globalThis.vorkaSettings = given;
    // A new sheet stands unseen in its place before it slides in. A press would be lost then, so it takes none until it is the dialog.
    const rule = new CSSStyleSheet();
    rule.replaceSync('[aria-modal]:not([role]) * { pointer-events: none !important }');
    document.adoptedStyleSheets.push(rule);
  }, settings);
  await connectPhone(context, settings?.supabaseUrl ?? '');
  // A running app is being worked on: it must not reload under our hands.
  if (process.env.VORKA_APP_URL) await context.routeWebSocket(/:8081\//, () => {});
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(`The page failed: ${error.stack ?? error.message}`));
  await page.goto((await site).url);
  if (employee) await signIn(page, employee);
  return page;
}

/** Types e-mail and password at the sign-in screen and waits for the tabs. */
export async function signIn(page: Page, employee: string, password = PASSWORD) {
  const email = employee.includes('@') ? employee : `${employee}@oasis.example`;
  await typeInto(page.getByLabel('Email', { exact: true }), email);
  await typeInto(page.getByLabel('Password', { exact: true }), password);
  await page.getByRole('button', { name: 'Sign In' }).click();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
}

/** Ends the app and starts it again on the same phone: what it has stored stays, and so does a cut in its network. */
export async function restartApp(page: Page) {
  await page.goto(new URL(page.url()).origin);
}

export async function signOut(page: Page) {
  await openRoute(page, 'Profile');
  await page.getByRole('button', { name: 'Sign Out' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sign Out' }).click();
  await page.getByLabel('Email', { exact: true }).waitFor();
}

/** Puts the phones away; call it when a journey file ends. */
export async function closeApps() {
  await (await browser)?.close();
  (await site)?.server?.close();
  browser = undefined;
  site = undefined;
}
