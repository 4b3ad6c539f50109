import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import packaged from '@sparticuz/chromium';
import { type Browser, chromium } from 'playwright-core';

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'msedge'];
const PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

function installed(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  const commands = COMMANDS.flatMap((name) => folders.map((folder) => join(folder, name)));
  return [process.env.VORKA_BROWSER ?? '', ...commands, ...PLACES].find((path) => path && existsSync(path));
}

/** Starts the machine's Chrome or Chromium; on Linux a packaged one serves where none is installed. */
export async function startBrowser(): Promise<Browser> {
  const own = installed();
  if (own) return chromium.launch({ executablePath: own });
  if (process.platform === 'linux' && process.arch === 'x64') {
    return chromium.launch({ executablePath: await packaged.executablePath() });
  }
  throw new Error(
    'The journeys need a Chrome or Chromium. Install one, or name its program in VORKA_BROWSER.',
  );
}
