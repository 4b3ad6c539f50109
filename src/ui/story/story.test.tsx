/*
 * Checks the gesture limits as plain functions, then runs the deck hook on a fake clock. Focus and
 * stillness come from one shared object, which is reset before each test and must be changed
 * before the hook is rendered.
 */
import { act, renderHook } from '@testing-library/react-native';
import { swipeMove, tapMove } from './gestures';
import { useStoryDeck } from './useStoryDeck';

/**
 * Jest lifts the mocks above the imports and lets their factories use this variable because its
 * name begins with `mock`.
 */
const mockPhone = { still: false, focused: true };
jest.mock('@react-navigation/native', () => ({
  useIsFocused: () => mockPhone.focused,
  useNavigation: () => ({}),
}));
jest.mock('@/platform/useStillness', () => ({ useStillness: () => mockPhone.still }));

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(mockPhone, { still: false, focused: true });
});
afterEach(() => jest.useRealTimers());

type Options = Parameters<typeof useStoryDeck>[0];
const play = (initialProps: Options) => renderHook(useStoryDeck, { initialProps });
const pass = (ms: number) => act(() => void jest.advanceTimersByTime(ms));

// 80 down beats 60 across but stays under 90, so the sideways rule decides and gives 'next'.
test.each([
  [30, 100, 'close'],
  [-60, 80, 'next'],
  [60, 0, 'previous'],
  [20, -200, null],
  [-40, 0, null],
])('a swipe of %d right and %d down is %s', (dx, dy, move) => expect(swipeMove(dx, dy)).toBe(move));

test('only the outer thirds turn the card', () =>
  expect([99, 150, 201].map((x) => tapMove(x, 300))).toEqual(['previous', null, 'next']));

test('the start counts once, and the deck plays to its closing card and back', () => {
  const { result, rerender } = play({ count: 0, startIndex: -1 });
  rerender({ count: 3, startIndex: 1 });
  rerender({ count: 3, startIndex: 0 });
  expect(result.current.index).toBe(1);
  // Two passes, as the second card's timer is only set once the first pass has rendered.
  pass(6000);
  pass(6000);
  expect(result.current).toMatchObject({ index: 2, finished: true });
  act(result.current.goPrev);
  // Going back only left the closing card, so the index is still 2; a deck of two pulls it to 1.
  rerender({ count: 2 });
  expect(result.current).toMatchObject({ index: 1, finished: false });
});

test('a tap gives the full time again, and the last card hands over', () => {
  const onEnd = jest.fn();
  const { result } = play({ count: 1, onEnd });
  pass(5000);
  // Both calls land in one render, so `held` never changes: the count of lifts alone restarts the
  // timer.
  act(() => {
    result.current.card.hold();
    result.current.card.release();
  });
  pass(5999);
  expect(onEnd).not.toHaveBeenCalled();
  pass(1);
  expect([onEnd.mock.calls.length, result.current.finished]).toEqual([1, false]);
});

test.each(['paused', 'held', 'still', 'away'])('the deck waits while %s', (why) => {
  Object.assign(mockPhone, { still: why === 'still', focused: why !== 'away' });
  const { result } = play({ count: 3, paused: why === 'paused' });
  if (why === 'held') act(result.current.card.hold);
  pass(20_000);
  expect(result.current.index).toBe(0);
});
