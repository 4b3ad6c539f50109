import { once } from 'node:events';

export default async function stopTestServer() {
  const child = globalThis.testServer?.process;
  if (!child || child.exitCode !== null) return;
  const ended = once(child, 'exit');
  child.ref();
  child.stdin?.end();
  await ended;
}
