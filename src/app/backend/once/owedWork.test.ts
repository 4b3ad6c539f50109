/** @jest-environment ./backend/testing/environment.ts */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { raiseAccountNumber } from '../accountNumber';
import { clearCompanyContext, setCompanyContext, setUserContext } from '../client';
import { finishOwedWork, owe, refusedWork } from './owedWork';

const work = { kind: 'bill', id: 'B-1', companyId: 'oasis' };
/**
 * Counts every key in the storage, not only those of owed work, so each test has to start from an
 * empty one.
 */
const left = async () => (await AsyncStorage.getAllKeys()).length;
const finishBy = (finisher: () => Promise<boolean>) => finishOwedWork({ bill: finisher });

beforeAll(() => {
  jest.spyOn(console, 'error').mockImplementation();
  jest.spyOn(console, 'log').mockImplementation();
});
beforeEach(async () => {
  await AsyncStorage.clear();
  setCompanyContext('oasis');
  setUserContext('nadia');
});

test('a second try at the same record leaves the first one’s work alone', async () => {
  const endFirst = await owe(work);
  // Leaves the first entry in the storage. The second `owe` makes a key of its own with `newId`,
  // so striking that one out takes the count from 2 to 1, not to 0.
  await endFirst(false);
  const endSecond = await owe(work);
  await endSecond(true);
  expect(await left()).toBe(1);
  expect(await finishBy(async () => true)).toBe(true);
  expect(await left()).toBe(0);
});

test('a finisher leaves alone what is still in hand', async () => {
  const finisher = jest.fn(async () => true);
  const end = await owe(work);
  // The key is in hand but not in `finishing`, so the loop passes over it before the finisher
  // could run.
  await finishBy(finisher);
  expect(finisher).not.toHaveBeenCalled();
  await end(true);
  expect(await left()).toBe(0);
});

// Both endings meet `isSignedIn` in `finish`. Without that check the throw could be stored as a
// final refusal, and the `true` would remove the entry.
test.each<[string, (leave: () => void) => Promise<boolean>]>([
  [
    'is refused for want of a company',
    async (leave) => {
      leave();
      throw new Error('No company');
    },
  ],
  [
    'takes the lack of one for the end',
    async (leave) => {
      leave();
      return true;
    },
  ],
])('work that %s behind a sign-out stays', async (_, finish) => {
  await (await owe(work))(false);
  const signOut = () => {
    raiseAccountNumber();
    clearCompanyContext();
  };
  expect(await finishBy(() => finish(signOut))).toBe(false);
  expect(await left()).toBe(1);
});

test('personal work waits for the one who began it', async () => {
  await (await owe({ ...work, isPersonal: true }))(false);
  setUserContext('yusuf');
  const finisher = jest.fn(async () => true);
  // Skipped work doesn't turn the answer to false: for yusuf nothing has to wait, though one entry
  // remains.
  expect([await finishBy(finisher), await left()]).toEqual([true, 1]);
  setUserContext('nadia');
  await finishBy(finisher);
  expect([finisher.mock.calls.length, await left()]).toEqual([1, 0]);
});

test.each(['25006', '55P03', '57014'])('a database that answers %s is asked again', async (code) => {
  await (await owe(work))(false);
  // A passing failure makes `finish` answer false before it writes a refusal, so the entry stays
  // open for the next round.
  expect(await finishBy(() => Promise.reject(Object.assign(new Error('cannot'), { code })))).toBe(false);
  expect([await left(), await refusedWork()]).toEqual([1, []]);
});

test('what is refused for good is told to the one who began it, until it was read', async () => {
  await (await owe(work))(false);
  const finisher = jest.fn(() => Promise.reject(new Error('B-1 is cancelled')));
  await finishBy(finisher);
  // The first round has stored the refusal in the entry, and an entry with one is skipped.
  await finishBy(finisher);
  expect(finisher).toHaveBeenCalledTimes(1);
  setUserContext('yusuf');
  expect(await refusedWork()).toEqual([]);
  setUserContext('nadia');
  const [refused] = await refusedWork();
  expect(refused).toMatchObject({ kind: 'bill', refusal: 'B-1 is cancelled' });
  await refused?.acknowledge();
  expect(await left()).toBe(0);
});
