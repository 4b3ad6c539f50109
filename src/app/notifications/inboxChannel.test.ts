/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { newId } from '../backend/ids';
import { followInbox } from './inboxChannel';

test('a new row is reported after the server has closed the channel', async () => {
  const [userId, companyId] = [newId(), newId()];
  await insert('companies', [{ id: companyId, company_name: 'Acme' }]);
  await insert('users', [{ id: userId, company_id: companyId, email: 'ann@x.example' }]);
  let report = (_what: unknown) => {};
  const reported = () => new Promise((resolve) => (report = resolve));
  const send = jest.spyOn(WebSocket.prototype, 'send');
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });

  const stop = followInbox(userId, {
    added: ({ title }) => report(title),
    changed() {},
    connected: (connected) => connected && report('connected'),
  });
  await reported();
  const [join, , topic] = JSON.parse(String(send.mock.calls[0]?.[0]));
  // What the server sends when it ends a channel.
  const closed = JSON.stringify([join, join, topic, 'phx_close', {}]);
  send.mock.contexts[0]?.onmessage?.({ data: closed } as MessageEvent);
  const connectedAgain = reported();
  await jest.advanceTimersByTimeAsync(5_000);
  await connectedAgain;
  expect(new Set(send.mock.contexts).size).toBe(2);
  const added = reported();
  await insert('inbox_items', [{ company_id: companyId, user_id: userId, type: 'task', title: 'New' }]);
  expect(await added).toBe('New');
  stop();
}, 10_000);
