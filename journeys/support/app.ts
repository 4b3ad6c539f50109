/**
 * Opens the app as an employee would see it on a phone. In a journey:
 *
 *   const sara = await openApp('sara');
 *   await sara.getByRole('tab', { name: 'Sales' }).click();
 *
 * Every call is another phone with a storage of its own. VORKA_APP_URL uses a running app in place of the web build.
 */
import type { Server } from 'node:http';
import type { Browser, Page } from 'playwright-core';
import type { Settings } from '@/app/settings';
import { startBrowser } from './browser';
import { serveWebBuild } from './webBuild';

export const PASSWORD = 'Showroom1!';

// Promises, since several phones can be opened at once.
let browser: Promise<Browser> | undefined;
let site: Promise<{ url: string; server?: Server }> | undefined;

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
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Dubai',
  });
  context.setDefaultTimeout(20_000);
  await context.addInitScript((settings) => {
    globalThis.vorkaSettings = settings;
  }, options.settings ?? globalThis.vorkaSettings);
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
  await page
    .getByLabel('Email', { exact: true })
    .fill(employee.includes('@') ? employee : `${employee}@oasis.example`);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign In' }).click();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
}

/** From one of the tabs. */
export async function signOut(page: Page) {
  await page.getByRole('button', { name: 'Profile' }).first().click();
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
