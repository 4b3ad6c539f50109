/*
 * Compares the start of the app's web build with that of an empty build, and prints the sizes of
 * the first scripts. Each start runs in a browser context of its own, with a counter planted
 * before the page's scripts, and ends when the e-mail field is found. Medians are taken at full
 * speed and with the processor slowed four times. The builds must already lie in `.local`, for
 * nothing here makes them.
 */
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { clientSettings } from '@backend/server/app/clientSettings';
import type { Browser } from 'playwright-core';
import { startBrowser } from '../journeys/support/browser';
import { serveWebBuild } from '../journeys/support/webBuild';

/**
 * What the start costs until the sign-in screen's fields stand, beside an empty screen on the same libraries. Both are
 * measured in turns in one run, so the ratio says something on any machine. (The splash lies above for its fixed time.)
 */
const ROUNDS = 9;
/**
 * Upper limits: modules run, times the empty screen, and megabytes. A figure equal to its limit
 * passes, and one above it only adds a ✗ to the printed line.
 */
const MARKS = { modules: 600, ratio: 1.9, bytecode: 9 };

interface Start {
  ms: number;
  modules: number;
}

/**
 * A new context shares no cache or storage with the start before. The slowdown and the init
 * scripts have to be set before `goto`, or the page would start without them.
 */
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
    // The bundle assigns its define function to `__d`. The setter catches that and keeps a wrapper
    // instead, so a module counts when its factory runs, not when it is merely defined.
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
  // Gives null, and so goes on waiting, until the field exists. The time is read inside the page,
  // where `performance.now()` counts from the start of the navigation, so the way back to this
  // process is not in it.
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

/**
 * Sorts a copy. Of nine values it takes the fifth, of an even number the upper middle one, and of
 * none 0.
 */
const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

const built = (name: string) => join(__dirname, '..', '.local', name);

/** Of the script that the app starts with. */
function megabytes(build: string, platform: string): number {
  const scripts = join(built(build), '_expo/static/js', platform);
  const first = readdirSync(scripts).find((file) => /^index-.*\.(js|hbc)$/.test(file));
  if (!first) throw new Error(`There is no bundle in ${scripts}.`);
  return statSync(join(scripts, first)).size / 1e6;
}

const over = (figure: number, mark: number) => (figure > mark ? `  ✗ over ${mark}` : '');

export async function measureStart() {
  const sites = { app: await serveWebBuild(built('web')), empty: await serveWebBuild(built('bench-empty')) };
  const browser = await startBrowser();

  const bytecode = megabytes('bench-android', 'android');
  console.log(`\nAndroid bytecode of a release: ${bytecode.toFixed(2)} MB${over(bytecode, MARKS.bytecode)}`);
  console.log(
    `first script of the web build: ${megabytes('web', 'web').toFixed(2)} MB, empty screen ${megabytes('bench-empty', 'web').toFixed(2)} MB`,
  );
  // The app and the empty screen alternate within each round, so a slow spell of the machine falls
  // on both. That makes 36 starts: two speeds, nine rounds, two sites.
  for (const slowdown of [1, 4]) {
    const runs = { app: [] as Start[], empty: [] as Start[] };
    for (let round = 0; round < ROUNDS; round++)
      for (const name of ['app', 'empty'] as const)
        runs[name].push(await start(browser, sites[name].url, slowdown));
    const [app = 0, empty = 0] = [runs.app, runs.empty].map((starts) => median(starts.map(({ ms }) => ms)));
    const modules = median(runs.app.map((run) => run.modules));
    if (slowdown === 1)
      console.log(`modules run before the sign-in screen: ${modules}${over(modules, MARKS.modules)}`);
    // The unrounded ratio is compared: 1.904 is printed as 1.90 and still marked as over 1.9.
    console.log(
      `sign-in screen ${slowdown === 1 ? 'at full speed' : `with the processor slowed ${slowdown} times`}: ` +
        `${app.toFixed(0)} ms, empty screen ${empty.toFixed(0)} ms, ratio ${(app / empty).toFixed(2)}${over(app / empty, MARKS.ratio)}`,
    );
  }
  await browser.close();
  for (const { server } of Object.values(sites)) server.close();
}
