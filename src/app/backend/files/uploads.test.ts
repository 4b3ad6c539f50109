/** @jest-environment ./backend/testing/environment.ts */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { clearCompanyContext, setCompanyContext } from '../client';
import { isNoNetwork } from '../failures';
import { requestJson } from '../jsonRequest';
import { getDocumentDownloadUrl, uploadDocumentToS3, uploadImageToS3 } from './uploads';

// A file's content is its own address, so reading the stored text back proves which file arrived.
// An address with "empty" in it gives zero bytes, which `send` refuses.
jest.mock('@/platform/files/readFile', () => ({
  readFile: async (address: string) => new TextEncoder().encode(address.includes('empty') ? '' : address),
}));

const realFetch = globalThis.fetch;
/**
 * With no handler for requests, this server accepts a connection and never answers it.
 */
const silent = createServer();
afterAll(() => {
  // `close` only stops new connections; those still open would keep the server alive.
  silent.close().closeAllConnections();
});
afterEach(() => {
  jest.useRealTimers();
  globalThis.fetch = realFetch;
});

test('a photo is filed under the company and open to read', async () => {
  // No company is set yet. `requireCompanyId` throws inside the `try`, so the caller gets a result
  // rather than a rejection.
  expect(await uploadImageToS3('file:///p.jpg')).toEqual({ success: false, error: 'No company ID found' });
  setCompanyContext('c1');
  const photo = await uploadImageToS3('file:///photos/One.HEIC?v=2', 'deliveries', 'd1-proof-0');
  if (!photo.success) throw new Error(photo.error);
  // The extension comes out as `heic`: the query is cut off and the capitals are lowered.
  expect(photo.key).toMatch(/^deliveries\/c1\/d1-proof-0-.+\.heic$/);
  const read = await fetch(photo.url);
  expect(read.headers.get('content-type')).toBe('image/heic');
  expect(await read.text()).toBe('file:///photos/One.HEIC?v=2');
  expect(await uploadImageToS3('file:///empty.png')).toMatchObject({ success: false });
  clearCompanyContext();
});

// In turn: no extension anywhere falls back to `jpg`; the address gives `pdf`; `xyz` is in neither
// table; a blob address has no extension, so `terms.docx` supplies it.
test.each([
  ['file:///scan', undefined, 'image/jpeg'],
  ['file:///scan.pdf', 'Rechnung für Omar.pdf', 'application/pdf'],
  ['file:///scan.xyz', 'list.xyz', 'application/octet-stream'],
  ['blob:http://localhost:8081/5f', 'terms.docx', expect.stringContaining('wordprocessing')],
])('a document %s keeps its real type and opens with a signed address only', async (address, name, type) => {
  setCompanyContext('c1');
  const stored = await uploadDocumentToS3(address, 'doc-1', name);
  if (!stored.success) throw new Error(stored.error);
  expect(stored.key).toMatch(/^documents\/c1\/doc-1\//);
  expect((await fetch(stored.url)).status).toBe(403);
  const signed = await getDocumentDownloadUrl(stored.key);
  const read = await fetch(signed);
  expect(read.headers.get('content-type')).toEqual(type);
  // The signature holds for reading alone: the same address must not accept a write.
  expect((await fetch(signed, { method: 'PUT', body: 'x' })).status).toBe(403);
});

test('another company and other folders are out of reach', async () => {
  setCompanyContext('c1');
  // The key asked for here is `documents/c1/../../c2/x.pdf`, which must end in a failed result.
  expect(await uploadDocumentToS3('file:///a.pdf', '../../c2', 'x.pdf')).toMatchObject({ success: false });
});

test('a lost network is told as such, at either step', async () => {
  setCompanyContext('c1');
  // First the signing call is lost, then the PUT. The Supabase client wraps the first error, so
  // equal words show that `callFunction` has unwrapped it.
  for (const lost of ['/functions/', '/objects/']) {
    globalThis.fetch = (input, init) =>
      String(input).includes(lost)
        ? Promise.reject(new TypeError('Network request failed'))
        : realFetch(input, init);
    const result = await uploadImageToS3('file:///photo.jpg');
    expect(result).toEqual({ success: false, error: 'Network request failed' });
    expect(isNoNetwork(!result.success && result.error)).toBe(true);
  }
});

test.each([
  ['function', () => getDocumentDownloadUrl('documents/c1/a.pdf')],
  ['service', () => requestJson('http://service', {}, 30_000, 'route')],
])('a %s that never answers is given up, and its connection is closed', async (_, ask) => {
  if (!silent.listening) silent.listen(0);
  const { port } = silent.address() as AddressInfo;
  globalThis.fetch = (__, init) => realFetch(`http://127.0.0.1:${port}`, init);
  // Sockets need these three to keep running; `setTimeout` is faked, so the limit passes without a
  // real wait.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
  // Caught at once, so that the rejection is a value to look at later and never counts as
  // unhandled.
  const failure = ask().catch((error) => error);
  // The clock may move only once the request has arrived; before that there is no connection whose
  // closing could be seen.
  const [{ socket }] = await once(silent, 'request');
  // Listening starts before the abort, or the event could be missed. These ten seconds are real,
  // as the fake clock doesn't drive `AbortSignal.timeout`.
  const closed = once(socket, 'close', { signal: AbortSignal.timeout(10_000) });
  jest.advanceTimersByTime(30_000);
  expect(await failure).toMatchObject({ message: expect.stringContaining('timed out after 30000ms') });
  expect(isNoNetwork(await failure)).toBe(true);
  await closed;
});
