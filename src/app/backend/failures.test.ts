/*
 * Checks how failures are sorted and worded, on made-up errors and without sending a request. The
 * same failure arrives as a thrown error, a plain object, a bare text or wrapped by `failedTo`,
 * and has to be understood alike in each shape.
 */
import { failedTo, isNoNetwork, isPassing, messageOf, RequestFailed, whyFailed } from './failures';

// The fourth case depends on the lookahead in `NETWORK_WORDS`: "Failed to fetch" followed by a
// space and a word is our own wording, so "Failed to fetch invoices: …" doesn't count as offline
// by itself.
test.each([
  ['a browser without a network', new TypeError('Failed to fetch'), true],
  ['the client that passes it on', { message: 'TypeError: Failed to fetch (db.example)', code: '' }, true],
  ['our words around a lost network', failedTo('fetch invoices', new TypeError('Failed to fetch')), true],
  [
    'our words around a refusal',
    failedTo('fetch invoices', { message: 'permission denied', code: '42501' }),
    false,
  ],
  ['a request that ran out of time', new Error('fetchInvoicePage 1 timed out after 15000ms'), true],
])('%s', (_who, error, expected) => {
  expect(isNoNetwork(error)).toBe(expected);
});

// A known code wins over the message. Otherwise a leading "TypeError: " or "AbortError: " is cut
// off before the words are compared.
test.each([
  [{ message: 'TypeError: Network request failed' }, 'Network request failed'],
  [{ message: 'TypeError: Failed to fetch (db.example)' }, 'Network request failed'],
  [{ message: 'AbortError: Aborted' }, 'Network request timed out'],
  [{ message: 'permission denied: invoices' }, 'permission denied: invoices'],
  [{ message: '' }, 'Something went wrong'],
  [
    { message: '<html><head><title>502 Bad Gateway</title></head></html>' },
    "The server can't be reached right now. Please try again.",
  ],
  [
    { code: '40P01', message: 'deadlock detected' },
    'Others are changing this at the same time. Please try again.',
  ],
  [
    { code: 'PGRST116', message: 'JSON object requested, multiple (or no) rows returned' },
    'The record was not found',
  ],
])('%j reads "%s"', (error, words) => {
  expect(messageOf(error)).toBe(words);
});

test('a missing right is no connection problem, whoever passes it on', () => {
  const offline = 'This is a connection problem.';
  const refusal = { code: '42501', message: 'permission denied for table quotes' };
  const right = "The backend doesn't give the app the right to do this. Please tell your administrator.";
  // `whyFailed` compares only the end of the text, so the prefix from `failedTo` does no harm.
  const failures = [
    refusal,
    failedTo('fetch quotes', refusal),
    messageOf(refusal),
    new TypeError('Failed to fetch'),
    null,
  ];
  expect(failures.map((error) => whyFailed(error, offline))).toEqual([right, right, right, offline, offline]);
});

test('of what a service has refused, only what will pass is worth sending again', () => {
  // 400, 403 and 413 would fail again unchanged.
  const statuses = [400, 403, 405, 408, 409, 413, 429, 500, 503];
  expect(statuses.filter((status) => isPassing(new RequestFailed('No', status)))).toEqual([
    405, 408, 409, 429, 500, 503,
  ]);
});
