import { finishPunch, idForPress } from './unfinishedPunch';

const MINUTE = 60_000;
const press = { userId: 'sara', type: 'OUT', day: '2025-03-10' } as const;

beforeEach(finishPunch);
afterEach(() => jest.restoreAllMocks());

test.each([
  ['at once, though the list shows it', {}, 1, true, true],
  ['an hour later, while it is unseen', {}, 60, false, true],
  ['at once, across the end of the day', { day: '2025-03-11' }, 1, false, true],
  ['in the evening, after the list showed it', {}, 360, true, false],
  ['the next day', { day: '2025-03-11' }, 1440, false, false],
  ['as another kind', { type: 'IN' as const }, 1, false, false],
  ['by a colleague', { userId: 'omar' }, 1, false, false],
])('an unfinished punch pressed again %s', async (_, change, minutes, isListed, isSame) => {
  const id = await idForPress(press, []);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * MINUTE);
  const listed = isListed ? [{ id, type: press.type, time: '' }] : [];
  expect((await idForPress({ ...press, ...change }, listed)) === id).toBe(isSame);
});
