import Module from 'node:module';
import { countRounds } from '@backend/testing/network';
import WebSocket from 'ws';
import { startCompanies } from './companies';

const MARK = 4;

/** Prints the rounds of requests from a press to its message, for what employees do most or what writes most. */
export async function measureWrites() {
  const companies = await startCompanies();
  try {
    const vorkaSettings = await companies.open('writing');
    Object.assign(globalThis, { vorkaSettings, WebSocket });
    console.log('\nRounds of requests from the press to the message; those that go side by side are one.\n');
    // What a service tells the console is for its developer.
    const { log } = console;
    for (const level of ['log', 'warn', 'error'] as const) console[level] = () => {};
    leaveOutNativeParts();
    // They read their settings when they are loaded.
    const { PRESSES } = await import('./presses');
    for (const [name, prepare] of Object.entries(PRESSES)) {
      const rounds = await countRounds(await prepare());
      log(`${name.padEnd(40)}${String(rounds).padStart(4)}${rounds > MARK ? `  ✗ over ${MARK}` : ''}`);
    }
    console.log = log;
  } finally {
    await companies.stop();
  }
}

/** Some services name the phone's own parts, such as its files. Nothing that is measured here uses them. */
function leaveOutNativeParts() {
  const modules = Module as unknown as { _load: (name: string, ...rest: unknown[]) => unknown };
  const load = modules._load;
  modules._load = (name, ...rest) =>
    /^(react-native|expo|@react-native)\b/.test(name) ? {} : load(name, ...rest);
}
