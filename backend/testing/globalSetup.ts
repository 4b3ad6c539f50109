import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

declare global {
  var testServer: { process: ChildProcess; folder: string } | undefined;
}

/** Starts the process that serves databases to the test files. PostgreSQL starts with the first file that asks for one. */
export default function startTestServer() {
  const folder = mkdtempSync(join(tmpdir(), 'vorka-test-'));
  process.env.VORKA_TEST_CHANNEL = join(folder, 'channel');
  const server = join(__dirname, 'server.ts');
  const child = spawn(process.execPath, ['--import', 'tsx', server, folder], {
    // It ends when this pipe closes, so also when the test run is killed.
    stdio: ['pipe', 'inherit', 'inherit'],
  });
  child.unref();
  globalThis.testServer = { process: child, folder };
}
