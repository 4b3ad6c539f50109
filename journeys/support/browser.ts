import { execFile } from 'node:child_process';
import { existsSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { promisify } from 'node:util';
import { type Browser, chromium } from 'playwright-core';
import { devDependencies } from '../../package.json';
import { withFakeCamera } from './fakeCamera';

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'msedge'];
const PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

function installed(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  const commands = COMMANDS.flatMap((name) => folders.map((folder) => join(folder, name)));
  return [...commands, ...PLACES].find((path) => existsSync(path));
}

/**
 * Answers the folder that holds the packaged browser, with the libraries and fonts that a bare Linux lacks.
 * The package unpacks into the temporary folder and takes whatever it finds there for finished. So it gets a folder of its own,
 * which is given its name when it is whole: neither another worker nor a run that was broken off leaves half a browser.
 */
async function unpacked(): Promise<string> {
  const home = join(
    tmpdir(),
    `vorka-browser-${devDependencies['@sparticuz/chromium']}-${process.getuid?.()}`,
  );
  const program = join(home, 'chromium');
  if (existsSync(program)) return home;
  const folder = mkdtempSync(`${home}-`);
  try {
    await promisify(execFile)(process.execPath, ['-e', "require('@sparticuz/chromium').executablePath()"], {
      cwd: __dirname,
      // The package unpacks its libraries only on this service, so it is told that it runs there.
      env: { ...process.env, TMPDIR: folder, AWS_EXECUTION_ENV: 'AWS_Lambda_nodejs22.x' },
    });
    renameSync(folder, home);
  } catch (error) {
    // Unless another worker was quicker.
    if (!existsSync(program)) throw error;
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
  return home;
}

/** Without a graphics card, drawing by hand costs far less than imitating one. */
const PLAIN_DRAWING = ['--disable-gpu', '--disable-software-rasterizer'];

const launch = (executablePath: string, env = process.env) =>
  withFakeCamera((args) =>
    chromium.launch({ executablePath, args: [...args, ...PLAIN_DRAWING], env, timeout: 180_000 }),
  );

/**
 * Starts the browser that VORKA_BROWSER names. Else it is the packaged one on Linux, since any new Chrome on a machine could make journeys
 * fail that passed the day before, and the machine's own Chrome or Chromium elsewhere.
 */
export async function startBrowser(): Promise<Browser> {
  const named = process.env.VORKA_BROWSER;
  if (!named && process.platform === 'linux' && process.arch === 'x64') {
    const home = await unpacked();
    const libraries = join(home, 'al2023', 'lib');
    return launch(join(home, 'chromium'), {
      ...process.env,
      LD_LIBRARY_PATH: libraries,
      XDG_DATA_HOME: home,
    });
  }
  const own = named || installed();
  if (own) return launch(own);
  throw new Error(
    'The journeys need a Chrome or Chromium. Install one, or name its program in VORKA_BROWSER.',
  );
}
