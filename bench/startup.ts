import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { clientSettings } from '@backend/server/clientSettings';
import type { Browser } from 'playwright-core';
import { startBrowser } from '../journeys/support/browser';
import { serveWebBuild } from '../journeys/support/webBuild';

/**
 * What the start costs until the sign-in screen's fields stand, beside an empty screen on the same libraries. Both are
 * measured in turns in one run, so the ratio says something on any machine. (The splash lies above for its fixed time.)
 */
const ROUNDS = 9;

interface Start {
  ms: number;
  modules: number;
}

async function start(browser: Browser, url: string, slowdown: number): Promise<Start> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  // The loader of this script names its functions, in the page too.
  await page.addInitScript('globalThis.__name = (named) => named');
  // No backend is needed to see the sign-in screen.
  await page.addInitScript((settings) => {
    const counter = globalThis as unknown as { vorkaSettings: object; modulesRun: number; __d: unknown };
    counter.vorkaSettings = settings;
    counter.modulesRun = 0;
    let define: unknown;
    Object.defineProperty(globalThis, '__d', {
      get: () => define,
      set: (real: (factory: (...args: unknown[]) => unknown, ...rest: unknown[]) => void) => {
        define = (factory: (...args: unknown[]) => unknown, ...rest: unknown[]) =>
          real(
            (...args) => {
              counter.modulesRun += 1;
              return factory(...args);
            },
            ...rest,
          );
      },
    });
  }, clientSettings('http://127.0.0.1:9'));
  await page.goto(url, { waitUntil: 'commit' });
  const seen = await page.waitForFunction(
    () =>
      document.querySelector('input[aria-label="Email"]') && {
        ms: performance.now(),
        modules: (globalThis as unknown as { modulesRun: number }).modulesRun,
      },
  );
  const answer = (await seen.jsonValue()) as Start;
  await context.close();
  return answer;
}

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

function bundleSize(folder: string): number {
  const scripts = join(folder, '_expo/static/js/web');
  return readdirSync(scripts).reduce((sum, file) => sum + statSync(join(scripts, file)).size, 0);
}

async function main() {
  const folders = { app: process.argv[2] ?? '', empty: process.argv[3] ?? '' };
  const sites = { app: await serveWebBuild(folders.app), empty: await serveWebBuild(folders.empty) };
  const browser = await startBrowser();

  console.log(
    `bundle: ${(bundleSize(folders.app) / 1e6).toFixed(2)} MB, empty screen ${(bundleSize(folders.empty) / 1e6).toFixed(2)} MB`,
  );
  for (const slowdown of [1, 4]) {
    const runs = { app: [] as Start[], empty: [] as Start[] };
    for (let round = 0; round < ROUNDS; round++)
      for (const name of ['app', 'empty'] as const)
        runs[name].push(await start(browser, sites[name].url, slowdown));
    const [app, empty] = [runs.app, runs.empty].map((starts) => median(starts.map(({ ms }) => ms)));
    if (slowdown === 1) console.log(`modules run before the sign-in screen: ${runs.app[0]?.modules}`);
    console.log(
      `sign-in screen ${slowdown === 1 ? 'at full speed' : `with the processor slowed ${slowdown} times`}: ` +
        `${app?.toFixed(0)} ms, empty screen ${empty?.toFixed(0)} ms, ratio ${((app ?? 0) / (empty ?? 1)).toFixed(2)}`,
    );
  }
  await browser.close();
  for (const { server } of Object.values(sites)) server.close();
}

void main();
