/*
 * Runs `sendAndLook` with a write that never settles, against three looks: one that finds a row,
 * one that finds nothing and one that hangs too.
 */
import { sendAndLook } from './tables';

jest.mock('@/app/backend/client', () => ({}));
beforeAll(() => jest.useFakeTimers());

const never = () => new Promise<string>(() => {});

test('a write without an answer ends at the limit: as what the look finds, or as a failure', async () => {
  const outcomes = Promise.allSettled(
    [async () => 'the row', async () => null, never].map((look) => sendAndLook('punch', never(), look)),
  );
  // Awaiting the outcomes before this would hang, because fake time stands still.
  await jest.advanceTimersByTimeAsync(20_000);
  const timedOut = { reason: { message: 'punch timed out after 15000ms — check network connection' } };
  expect(await outcomes).toMatchObject([{ value: 'the row' }, timedOut, timedOut]);
});
