/** @jest-environment ./backend/testing/environment.ts */

import { sql } from '@backend/testing/rows';
import { AppState, type AppStateStatus } from 'react-native';
import { raiseAccountNumber } from '@/app/backend/accountNumber';
import { setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { listenerSet } from '@/app/backend/listeners';
import { nowIso } from '@/app/backend/nowIso';
import { showAlert } from '@/ui/asking/alerts';
import { aCompany } from '../testRows';
import { broadcastProgress, runBroadcast } from './runBroadcast';
import { sendBroadcast } from './sendBroadcast';
import { readUnfinished } from './unfinished';
import {
  type BroadcastTemplate,
  fetchAudience,
  fetchConnections,
  fetchTemplates,
  sendMessage,
} from './whatsapp';

// The alert does nothing here. The tests read its calls and press its buttons themselves.
jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn() }));
/**
 * jest.mock is hoisted above the imports, and its factory may use only those outer variables whose
 * names begin with "mock". The arrow function puts off reading this one until somebody subscribes.
 */
const mockStore = listenerSet();
jest.mock('@/app/store', () => ({ store: { subscribe: (hear: () => void) => mockStore.subscribe(hear) } }));
/**
 * The listeners attached at the moment, so its size tells whether a run has removed its own.
 */
const mockMoves = new Set<(state: AppStateStatus) => void>();
// With 'android' as the platform, send waits while the app is away; on the web it would not.
jest.mock('react-native', () => ({
  Platform: { OS: 'android' },
  AppState: {
    currentState: 'active',
    addEventListener(_: 'change', hear: (state: AppStateStatus) => void) {
      mockMoves.add(hear);
      return { remove: () => mockMoves.delete(hear) };
    },
  },
}));

/**
 * Sets currentState before telling the listeners, because send reads it from AppState while a
 * listener gets it as an argument.
 */
function move(state: AppStateStatus) {
  AppState.currentState = state;
  for (const hear of mockMoves) hear(state);
}

/**
 * Kept so that meddle can pass requests on and each test can end with the unaltered function.
 */
const { fetch } = globalThis;
afterEach(() => {
  globalThis.fetch = fetch;
  jest.mocked(showAlert).mockClear();
});

/**
 * In ascending order, as delivered sorts its answer, so the two can be compared directly.
 */
const PHONES = ['9715000001', '9715000002', '9715000003', '9715000004'];

/**
 * Prepares a company with one connection and a broadcast that has not been sent. delivered asks
 * the database, so it also counts messages whose answer was lost on the way back.
 */
async function aBroadcast() {
  const company = await aCompany();
  const connectionId = await company.add('marketing_connections', {
    connection_name: 'Shop',
    platform: 'whatsapp',
  });
  const [template] = (await fetchTemplates(connectionId)) as [BroadcastTemplate];
  const delivered = async () =>
    (
      await sql('select recipient from whatsapp.messages where connection_id = $1 order by 1', [connectionId])
    ).map(({ recipient }) => recipient);
  return {
    ...company,
    delivered,
    broadcast: {
      id: newId(),
      by: company.userId,
      at: nowIso(),
      connectionId,
      template,
      audience: 'leads' as const,
      recipients: PHONES,
    },
  };
}

/** The first sends fare as listed. Answers the numbers that were tried. */
function meddle(...fates: ((send: () => Promise<Response>) => Promise<Response>)[]) {
  const tried: string[] = [];
  globalThis.fetch = (input, init) => {
    // Other requests pass through without using up a fate. A number is noted before its fate is
    // applied, so tried includes attempts that never reach the server. When the fates run out,
    // messages are sent normally.
    if (!String(input).includes('whatsapp-send')) return fetch(input, init);
    tried.push(JSON.parse(String(init?.body)).recipient_id);
    return (fates.shift() ?? ((send) => send()))(() => fetch(input, init));
  };
  return tried;
}
/**
 * Used alone it keeps the message from the server; used after send() it stands for a delivered
 * message whose answer was lost.
 */
const noNetwork = () => Promise.reject(new TypeError('Network request failed'));

test('active connections, approved templates, and each usable number once', async () => {
  const { companyId, add, broadcast } = await aBroadcast();
  const closed = await add('marketing_connections', {
    connection_name: 'Old',
    platform: 'whatsapp',
    status: 'disconnected',
  });
  // A and B come to the same number: '+971 50-000 01' without its signs is 9715000001, and B's
  // WhatsApp number goes before its phone. C has no usable number and D is deleted, so one
  // recipient is left.
  await add(
    'crm_leads',
    { name: 'A', phone: '+971 50-000 01' },
    { name: 'B', phone: '1', whatsapp_number: PHONES[0] },
    { name: 'C', phone: '123456789' },
    { name: 'D', phone: PHONES[1], is_deleted: true },
  );
  expect(await fetchConnections(companyId)).toEqual([{ id: broadcast.connectionId, name: 'Shop' }]);
  expect((await fetchTemplates(broadcast.connectionId)).map(({ id }) => id)).toEqual([
    'new_collection:en',
    'new_collection:ar',
    'weekend_offer:en',
  ]);
  expect((await fetchAudience(companyId, 'leads')).map(({ phone }) => phone)).toEqual([PHONES[0]]);
  expect(await sendMessage({ ...broadcast, connectionId: closed }, '9715000001')).toBe('refused');
});

test('the second try goes to those who failed, not to one who timed out, and nobody gets two', async () => {
  const { broadcast, delivered } = await aBroadcast();
  // The first number gets nothing and the second gets the message but its answer is lost: both
  // count as failed. The third is delivered but answers 504, so it timed out. The fourth goes
  // through. That makes 1 sent and 3 failed, with 2 to try again.
  const tried = meddle(
    noNetwork,
    (send) => send().then(noNetwork),
    (send) => send().then(() => new Response('', { status: 504 })),
  );
  await sendBroadcast(broadcast, () => {});
  const [title, message, buttons] = jest.mocked(showAlert).mock.calls[0] ?? [];
  expect([title, message]).toEqual([
    'Broadcast finished with failures',
    expect.stringMatching(/^1 sent, 3 failed\./),
  ]);

  // The alert is caught before the button is pressed, since the second run reports through it. Its
  // totals include the first run: 1 + 2 sent, and still 1 timed out.
  const summary = await new Promise((resolve) => {
    jest.mocked(showAlert).mockImplementationOnce((...alert) => resolve(alert));
    buttons?.find(({ text }) => text === 'Try again for 2')?.onPress?.();
  });
  expect(summary).toMatchObject([
    title,
    expect.stringMatching(/^3 sent, 1 failed\.\n\n1 timed out/),
    [{ text: 'Done' }],
  ]);
  // The first run made four tries, so the rest belong to the second. The second number was tried
  // twice but is delivered once, because its message id stayed the same.
  expect(tried.slice(4)).toEqual(PHONES.slice(0, 2));
  expect(await delivered()).toEqual(PHONES);
});

test('one broadcast runs at a time, and the rest of one that a sign-out stops goes to those whom it has not reached', async () => {
  const { broadcast, delivered } = await aBroadcast();
  // The account number rises after the second message is delivered. The store is not told of it,
  // so the loop itself finds out, after it has stored that message as done.
  const tried = meddle(
    (send) => send(),
    (send) => send().finally(raiseAccountNumber),
  );
  // The first call sets the progress before its first await, so the second one, made in the same
  // tick, already finds it.
  expect(await Promise.all([runBroadcast(broadcast), runBroadcast({ ...broadcast, id: newId() })])).toEqual([
    'stopped',
    'busy',
  ]);
  expect([await delivered(), broadcastProgress()]).toEqual([PHONES.slice(0, 2), null]);

  // Another user is not offered the rest; the one who began it is.
  setUserContext(newId());
  expect(await readUnfinished()).toBeNull();
  setUserContext(broadcast.by);
  const rest = await readUnfinished();
  expect(rest && (await runBroadcast(rest))).toMatchObject({ sent: { length: 2 } });
  expect([tried, await delivered()]).toEqual([PHONES, PHONES]);
  expect(await readUnfinished()).toBeNull();
});

test('whom a lost network has kept from the message gets it later; a dead number is told of once', async () => {
  const { broadcast } = await aBroadcast();
  // Of these, 400 counts as refused, so the first number is dropped. A lost network and 503 count
  // as failed, so the second and third are kept. The fourth is sent.
  const refusal = (status: number) => async () => Response.json({ error: 'No' }, { status });
  meddle(refusal(400), noNetwork, refusal(503));
  await runBroadcast(broadcast);
  expect((await readUnfinished())?.recipients).toEqual(PHONES.slice(1, 3));
});

/**
 * Leaves the run enough time to send something wrongly before a test checks that it has not.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 100));
/**
 * Has to be called before the move it waits for, as earlier ones are not remembered. The listener
 * removes itself, so it doesn't add to mockMoves.size afterwards.
 */
const nextMove = () =>
  new Promise<void>((resolve) => {
    const hear = () => {
      mockMoves.delete(hear);
      resolve();
    };
    mockMoves.add(hear);
  });

test('while the display is dark no message is begun; one that fails by it is sent again, and one that fails in front is not', async () => {
  const { broadcast, delivered } = await aBroadcast();
  // The first message is delivered as the display goes dark. The second number is tried three
  // times: its answer is lost in the dark, then it fails after a short absence, then it succeeds.
  // The third fails with the app in front and is left at that.
  const tried = meddle(
    (send) => send().finally(() => move('background')),
    (send) => {
      move('background');
      return send().then(noNetwork);
    },
    async () => {
      move('background');
      move('active');
      return noNetwork();
    },
    (send) => send(),
    noNetwork,
  );
  let dark = nextMove();
  const running = runBroadcast(broadcast);
  // Each round checks that nothing new is begun in the dark, then returns to the front. The next
  // wait is set up after that move, or the return itself would end it.
  for (const begun of [1, 2]) {
    await dark;
    await pause();
    expect(tried).toEqual(PHONES.slice(0, begun));
    move('active');
    dark = nextMove();
  }
  const [first, second, third, fourth] = PHONES;
  expect(await running).toMatchObject({ failed: [third], sent: { length: 3 } });
  expect(tried).toEqual([first, second, second, second, third, fourth]);
  expect(await delivered()).toEqual([first, second, fourth]);
});

test('after a sign-out in the dark nothing is sent again', async () => {
  const { broadcast } = await aBroadcast();
  const tried = meddle(async () => {
    move('background');
    return noNetwork();
  });
  const dark = nextMove();
  const running = runBroadcast(broadcast);
  await dark;
  await pause();
  raiseAccountNumber();
  // Telling the store runs isStopped, which clears the progress and ends the wait for the app's
  // return. Otherwise the run would stay pending until the display came on.
  mockStore.tell();
  expect(broadcastProgress()).toBeNull();
  expect(await running).toBe('stopped');
  expect(mockMoves.size).toBe(0);
  move('active');
  await pause();
  expect(tried).toEqual(PHONES.slice(0, 1));
  expect((await readUnfinished())?.recipients).toEqual(PHONES);
});
