/*
 * Drives `useNewRecord` the way a form does: entries go through `record`, and the tests look at
 * which ids reached `write` and which alerts came up. The unanswered presses go through the real
 * module, so one form meets what another has left behind. The commit module, the user and the
 * alerts are mocked: `settleEarlier` says whether an earlier press landed and `confirm` gives the
 * user's answer, so both must be set before the save that asks.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';
import { getCurrentUserId } from '@/app/backend/client';
import { settleEarlier } from '@/app/backend/commit/commit';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import type { Landed } from '@/app/backend/commit/send';
import { notePress, unansweredPresses } from '@/app/backend/commit/unansweredPresses';
import { newId } from '@/app/backend/ids';
import { confirm, showAlert } from '../asking/alerts';
import { useNewRecord } from './useNewRecord';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: jest.fn(() => 'sara') }));
jest.mock('@/app/backend/commit/commit');
jest.mock('../asking/alerts');

/**
 * Titles since the last `aForm()`, which clears the mock.
 */
const told = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);
/** Sends the record, as `commit` does, and hears nothing. */
async function lost(id: string) {
  // `recordOnce` looks presses up under `new ${id}`, so the key must have exactly this form.
  await notePress({ user: getCurrentUserId(), on: `new ${id}`, typed: {}, key: newId() });
  throw new TypeError('Network request failed');
}

// A press left by one test would otherwise be looked through by the next, which enters “Noor”
// again.
beforeEach(() => AsyncStorage.clear());

/**
 * Each call is a form with an id of its own. `ids` gets one id for each write that is tried, so a
 * save that stops at the question adds none.
 */
function aForm() {
  jest.spyOn(console, 'error').mockImplementation();
  jest.mocked(showAlert).mockClear();
  const ids: string[] = [];
  const { result } = renderHook(useNewRecord);
  // `saved` runs outside the `try` of `recordOnce`, so what it throws rejects `record` and ends up
  // here as an alert's title.
  const save = (what: string, write: (id: string) => Promise<unknown>, saved = () => showAlert('Saved')) =>
    act(() =>
      result.current
        .record({
          what,
          write(id) {
            ids.push(id);
            return write(id);
          },
          saved,
        })
        .catch((error) => showAlert(error.message)),
    );
  return { save, ids };
}

test('an id outlives failures, and ends with the confirmed save, whatever the form does after it', async () => {
  const { save, ids } = aForm();
  await save('the lead “Noor”', lost);
  await save('the lead “Noor”', () =>
    Promise.reject(Object.assign(new Error('Too long'), { code: '22001' })),
  );
  const broken = () => {
    throw new Error('The list is gone');
  };
  // The id is renewed before `saved` is called, so this throw can't bring the used one back.
  await save('the lead “Noor”', async () => {}, broken);
  await save('the lead “Lina”', async () => {});
  expect(told()).toEqual(['No Answer', 'Error', 'The list is gone', 'Saved']);
  // Four writes under two ids: the lost, the refused and the confirmed “Noor” share the first,
  // “Lina” has the second.
  expect(new Set(ids).size).toBe(2);
  expect(ids[2]).toBe(ids[0]);
});

test('what was broken off keeps its id, and nobody from entering the next one', async () => {
  const { save, ids } = aForm();
  const breakOff = async (id: string) => {
    // `isPartial` is what makes the next press compare names: the same name keeps the id, another
    // one gets a new id.
    await notePress({ user: 'sara', on: `new ${id}`, typed: {}, key: 'key', isPartial: true });
    throw new Error('A part of this may be recorded.');
  };
  for (const name of ['Noor', 'Noor', 'Lina']) await save(`the lead “${name}”`, breakOff);
  expect([ids[1] === ids[0], ids[2] === ids[0]]).toEqual([true, false]);
});

test.each([true, false])('over an earlier record that stands its user decides (%s)', async (isFurther) => {
  const { save, ids } = aForm();
  jest.mocked(confirm).mockResolvedValue(isFurther);
  await save('the lead “Noor”', lost);
  // The id is pushed before this runs, so a length of 2 means the first try at “Lina”. After a
  // yes, the repeated write is the third and succeeds.
  await save('the lead “Lina”', () =>
    ids.length === 2 ? Promise.reject(new AlreadyRecorded()) : Promise.resolve(),
  );
  expect(jest.mocked(confirm).mock.lastCall?.[1]).toMatch(
    /^The lead “Noor” was recorded on \w+ \d+, \d+:\d\d [AP]M, though no answer came. Do you want to record the lead “Lina” as well\?$/,
  );
  expect(told()).toEqual(isFurther ? ['No Answer', 'Saved'] : ['No Answer']);
  // Whoever says no, and presses again, is asked again.
  await save('the lead “Lina”', lost);
  // A no leaves the id as it was; a yes has renewed it.
  expect(ids.at(-1) === ids[0]).toBe(!isFurther);
});

test.each([
  ['was recorded, and is a further one', { id: 'row' }, 'sara', true, true],
  ['was recorded, and is the same', { id: 'row' }, 'sara', false, false],
  ['never arrived', null, 'sara', false, true],
  ["was another user's", { id: 'row' }, 'omar', false, true],
])('what is entered again after leaving the form %s', async (_, landed, user, isFurther, isSaved) => {
  const [first, second] = [aForm(), aForm()];
  // Losing it twice in one form asks nothing, since a form's own press is passed over.
  for (const _ of [1, 2]) await first.save('the payment of AED 20.00', lost);
  jest.mocked(settleEarlier).mockResolvedValue(landed as Landed | null);
  jest.mocked(getCurrentUserId).mockReturnValue(user);
  jest.mocked(confirm).mockResolvedValue(isFurther);
  // Whoever says no, and presses again, is asked again.
  for (const _ of [1, 2])
    if (!isSaved || !second.ids.length) await second.save('the payment of AED 20.00', async () => {});
  // The mocked user outlives the case, and the third form is to be Sara's again.
  jest.mocked(getCurrentUserId).mockReturnValue('sara');
  expect(second.ids).toHaveLength(isSaved ? 1 : 0);
  expect(second.ids).not.toContain(first.ids[0]);
  // The next one like it is asked about in no other form.
  if (user !== 'sara') return;
  const third = aForm();
  await third.save('the payment of AED 20.00', async () => {});
  // After a no, `confirm` still answers no, so a write here proves that the question wasn't put.
  expect(third.ids).toHaveLength(1);
});

test('what was entered is asked about for a week, and other presses are forgotten after a day', async () => {
  await aForm().save('the bank fee of AED 20.00', lost);
  await notePress({ user: 'sara', on: 'invoices 1', typed: 'approve', key: newId() });
  const then = Date.now();
  // 25 hours on, the approval is past its day, while the named entry stays.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(then + 25 * 3_600_000);
  expect(await unansweredPresses()).toHaveLength(1);
  // 165.6 hours, just short of the 168 in a week.
  clock.mockReturnValue(then + 6.9 * 24 * 3_600_000);
  jest.mocked(settleEarlier).mockResolvedValue({ id: 'row' } as never);
  jest.mocked(confirm).mockResolvedValue(false);
  const { save, ids } = aForm();
  await save('the bank fee of AED 20.00', async () => {});
  expect(ids).toEqual([]);
  // A no keeps the press, so that this form can ask again.
  expect(await unansweredPresses()).toMatchObject([{ what: 'the bank fee of AED 20.00' }]);
  clock.mockRestore();
});
