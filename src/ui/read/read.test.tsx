/*
 * Runs the reading hooks against the app's real query cache, with requests that the tests settle
 * by hand. Each request lands in `asked` in the order it was made, so its index names it and the
 * length tells how many were sent. Answering them late or out of order shows which answer wins.
 * The clock is fake, and the helpers move it on inside act, because the cache tells the screens by
 * timers. The cache and the store are shared by the tests, so both are put back around each one.
 */
import { NavigationContext } from '@react-navigation/native';
import { configureStore } from '@reduxjs/toolkit';
import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { AppState, Text } from 'react-native';
import { Provider } from 'react-redux';
import { queryClient, reloadQueryCache } from '@/app/backend/queryCache';
import { usePagedList, useRefreshOnReturn } from '../list/usePagedList';
import { ReadView } from './ReadView';
import { readAgain } from './readAgain';
import { type ReadOptions, useRead } from './useRead';
import { useSearch } from './useSearch';

// Lets the hooks read whichever store the Provider holds. Jest lifts this call above the imports,
// so the factory has to require what it needs.
jest.mock('@/app/store', () => ({ useAppSelector: require('react-redux').useSelector }));
jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

/**
 * The state before is ignored: an action without an id signs in sara, and one with an id switches
 * the account.
 */
const store = configureStore({
  reducer: (_, { id = 'sara' }: { type: string; id?: string }) => ({ auth: { user: { id } } }),
});
/**
 * Keyed by the function, so that unsubscribing needs no event name. One function can therefore
 * stand for only one event at a time.
 */
const listeners = new Map<() => void, string>();
/**
 * Just enough of a navigation object to subscribe to; leaveAndReturn plays the events.
 */
const navigation = {
  isFocused: () => true,
  addListener: (event: string, listener: () => void) => {
    listeners.set(listener, event);
    return () => listeners.delete(listener);
  },
};
/**
 * Has the store but no navigation, like a component outside any screen.
 */
const Outside = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
const OnScreen = ({ children }: { children: ReactNode }) => (
  <Outside>
    <NavigationContext value={navigation as never}>{children}</NavigationContext>
  </Outside>
);

/** Every request waits until the test answers it. */
let asked: { resolve: (value: never) => void; reject: (error: Error) => void }[] = [];
/**
 * The comma after Data keeps the parser from taking the type parameter for a JSX tag.
 */
const ask = <Data,>() => new Promise<Data>((resolve, reject) => asked.push({ resolve, reject }));
/**
 * The step's own promise is not awaited, since it may hang on a request that the test answers
 * later. One millisecond is enough to fire timers set for zero and let promises settle.
 */
const after = (step: () => unknown, ms = 1) =>
  act(async () => {
    step();
    await jest.advanceTimersByTimeAsync(ms);
  });
const pass = (ms: number) => after(() => {}, ms);
/**
 * An index not asked for yet is passed over in silence, so a missing request only shows at the
 * next expectation.
 */
const answer = (index: number, value: unknown) => after(() => asked[index]?.resolve(value as never));
/**
 * These words make isNoNetwork see a lost network, which is why the first test expects "No
 * connection".
 */
const fail = (index: number) => after(() => asked[index]?.reject(new Error('Network request failed')));
const leaveAndReturn = () =>
  after(() => {
    // All blur listeners run before the first focus listener, as when one screen is left and then
    // shown again.
    for (const event of ['blur', 'focus']) for (const [call, on] of listeners) if (on === event) call();
  });

/**
 * The hook's prop is the order's id, so `rerender(2)` asks another question. The options come last
 * and can replace the question and the read.
 */
const open = (options: Partial<ReadOptions<string>> = {}, wrapper = OnScreen) =>
  renderHook((id: number) => useRead({ question: ['order', id], read: ask<string>, ...options }), {
    wrapper,
    initialProps: 1,
  });

function Order() {
  const read = useRead({ question: ['order'], read: ask<string> });
  return (
    <ReadView read={read} loading="Loading order">
      {(number) => <Text>{number}</Text>}
    </ReadView>
  );
}

// Signs sara in again, because one of the tests leaves omar signed in.
beforeEach(() => {
  jest.useFakeTimers();
  asked = [];
  store.dispatch({ type: 'sign in' });
});
afterEach(() => queryClient.clear());

test('a failure is told at once, can be retried, and never takes away what is shown', async () => {
  render(<Order />, { wrapper: OnScreen });
  expect(screen.getByText('Loading order')).toBeTruthy();
  await fail(0);
  await after(() => fireEvent.press(screen.getByText('Retry')));
  await answer(1, 'SO-1');
  // With no stale time the return reads at once, as request 2. Its failure must leave SO-1 on the
  // screen.
  await leaveAndReturn();
  await fail(2);
  expect(screen.getByText('SO-1')).toBeTruthy();
  expect(screen.getByText('No connection. This may be out of date.')).toBeTruthy();
  await after(() => fireEvent.press(screen.getByText('Retry')));
  await answer(3, 'SO-1');
  expect(screen.queryByText(/out of date/)).toBeNull();
});

test('a failed first load stays marked while the next try runs', async () => {
  const { result } = open();
  expect(result.current.failed).toBe(false);
  await fail(0);
  await after(result.current.retry);
  // The new try sets the query back to pending, so its own error flag is gone. `failed` still
  // holds, because a read has ended since the mount and left no data.
  expect(result.current).toMatchObject({ status: 'loading', failed: true });
  await answer(1, 'one');
  expect(result.current).toMatchObject({ status: 'ready', failed: false });
});

test('once the network is back, what has failed is read again, and nothing under the hands of who fills in a form', async () => {
  // Only a mounted client listens for the network's return.
  queryClient.mount();
  const order = open();
  const list = renderHook(() => usePagedList({ question: [], load: ask<{ id: string }[]> }));
  const form = open({ fresh: true });
  open({ question: ['customer'] });
  for (const each of [0, 1]) await fail(each);
  for (const each of [2, 3]) await answer(each, 'read');
  // Gives the form an answer and a failed reload at once, the case in which it could wrongly be
  // read again.
  await after(form.result.current.retry);
  await fail(4);
  // The manager reports changes only, so it has to go offline before coming back counts.
  for (const isOnline of [false, true]) await after(() => onlineManager.setOnline(isOnline));
  // Four first reads, the form's retry, then the order and the list again. The answered customer
  // and the form add none.
  expect(asked).toHaveLength(7);
  // Both get the same value, so it doesn't matter which of the two was asked first.
  await after(() => {
    for (const { resolve } of asked.slice(5)) resolve([{ id: 'a' }] as never);
  });
  expect([order.result.current.data, list.result.current.rows]).toEqual([[{ id: 'a' }], [{ id: 'a' }]]);
  queryClient.unmount();
});

test("neither another question's nor another account's answer is shown", async () => {
  const { result, rerender } = open({ staleTime: Infinity });
  await answer(0, 'one');
  rerender(2);
  expect(result.current.data).toBeUndefined();
  rerender(1);
  // Request 1 belongs to order 2 and ends while order 1 is shown again from the cache.
  await answer(1, 'two');
  expect(result.current.data).toBe('one');
  // The account is part of the key, so omar starts with an empty entry although sara's answer is
  // still cached.
  await after(() => store.dispatch({ type: 'sign in', id: 'omar' }));
  expect(result.current).toMatchObject({ status: 'loading', data: undefined });
});

test('a return reads again only what is older than its stale time', async () => {
  open({ staleTime: 60_000 });
  await answer(0, 'one');
  await leaveAndReturn();
  expect(asked).toHaveLength(1);
  // The first return came a few milliseconds after the answer; this one comes after the full
  // minute.
  await pass(60_000);
  await leaveAndReturn();
  expect(asked).toHaveLength(2);
});

test('a return to the app reads again only where that is asked for, or when the day has changed', async () => {
  // The reset drops listeners recorded by earlier tests, which returnToApp would otherwise call
  // too. The hooks need the returned object to unsubscribe.
  const listen = jest
    .spyOn(AppState, 'addEventListener')
    .mockReset()
    .mockReturnValue({ remove() {} });
  const returnToApp = () =>
    after(() => {
      for (const [, listener] of listen.mock.calls) listener('active');
    });
  open({ question: ['figures'], onAppReturn: true }, Outside);
  open();
  for (const onAppReturn of [true, undefined]) {
    renderHook(
      () => useRefreshOnReturn(usePagedList({ question: [], load: ask<{ id: string }[]> }), { onAppReturn }),
      { wrapper: OnScreen },
    );
  }
  for (const each of [0, 1, 2, 3]) await answer(each, []);
  await returnToApp();
  // Four first reads, then the figures and the one list that ask for onAppReturn.
  expect(asked).toHaveLength(6);
  for (const each of [4, 5]) await answer(each, []);
  await pass(24 * 60 * 60_000);
  await returnToApp();
  // A day later all four are read again, whatever their option: 6 + 4.
  expect(asked).toHaveLength(10);
});

test('a reload never settles for an answer that was on its way, and an overtaken one waits for the newest', async () => {
  const { result } = open();
  await after(() => void result.current.refresh());
  await after(() => void readAgain(['order']));
  await answer(0, 'before the writes');
  await answer(1, 'between the writes');
  // The refresh dropped request 0 and readAgain dropped request 1, so neither answer counts. The
  // pull's spinner waits for request 2, though it was not the pull that sent it.
  expect(result.current).toMatchObject({ status: 'loading', refreshing: true });
  await answer(2, 'after the writes');
  expect(result.current).toMatchObject({ data: 'after the writes', refreshing: false });
});

test('what was changed in place outlasts an answer that was on its way', async () => {
  const { result } = open();
  await answer(0, 'before the write');
  await leaveAndReturn();
  // Request 1 is under way here, so the change also drops it and sends request 2.
  await after(() => result.current.change(() => 'as written'));
  await answer(1, 'before the write');
  expect(result.current.data).toBe('as written');
  await answer(2, 'as stored');
  expect(result.current.data).toBe('as stored');
});

test('a write also outdates what a closed screen was still reading', async () => {
  // Leaves request 0 running with no screen to receive it.
  open({ staleTime: Infinity }).unmount();
  await after(() => void readAgain(['order']));
  await answer(0, 'before the write');
  const { result } = open({ staleTime: Infinity });
  // If request 0 had reached the cache, the endless stale time would have served it here and
  // request 1 would not exist.
  await answer(1, 'after the write');
  expect(result.current.data).toBe('after the write');
});

test('who waits for a reading finds its answers on the screen', async () => {
  const { result } = open();
  await answer(0, 'before the write');
  // Inside act React holds renders back until the step ends. Switched off, it renders on its own,
  // and `shown` catches what the screen has at the moment readAgain settles.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  const shown = readAgain(['order']).then(() => result.current.data);
  await jest.advanceTimersByTimeAsync(1);
  asked[1]?.resolve('after the write' as never);
  await jest.advanceTimersByTimeAsync(1);
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  expect(await shown).toBe('after the write');
});

test('a form starts from no cached answer and keeps the one it got', async () => {
  const earlier = open({ fresh: true });
  await answer(0, 'old');
  earlier.unmount();
  const { result } = open({ fresh: true });
  expect(result.current.status).toBe('loading');
  await answer(1, 'new');
  await leaveAndReturn();
  await after(() => void readAgain(['order']));
  // The form's key begins with an id of its own, so the prefix ['order'] doesn't match it, and its
  // endless stale time makes the return pass it by.
  expect([result.current.data, asked.length]).toEqual(['new', 2]);
});

test('clearing the cache reads anew what an open screen shows, and leaves a form alone', async () => {
  const [order, form] = [open(), open({ fresh: true })];
  await answer(0, 'SO-1');
  await answer(1, 'SO-1');
  await after(reloadQueryCache);
  // Only the order asks again, as request 2; the form keeps its SO-1.
  expect(asked).toHaveLength(3);
  await answer(2, 'SO-2');
  expect([order.result.current.data, form.result.current.data]).toEqual(['SO-2', 'SO-1']);
});

test('a list follows the words it names, and a pull reads its figures too', async () => {
  const beside = { refresh: jest.fn(async () => {}) };
  const { result } = renderHook(() =>
    usePagedList({ question: [], follows: ['orders'], beside, load: ask<{ id: string }[]> }),
  );
  await answer(0, [{ id: 'a' }]);
  await after(() => void readAgain(['quotes']));
  expect(asked).toHaveLength(1);
  await after(() => void readAgain(['orders']));
  await answer(1, [{ id: 'b' }]);
  expect(result.current.rows).toEqual([{ id: 'b' }]);
  await after(() => void result.current.refresh());
  // Counted from the start, so the reload through readAgain must not have called it as well.
  expect(beside.refresh).toHaveBeenCalledTimes(1);
});

describe('search as you type', () => {
  const openSearch = (minLength: number) =>
    renderHook(
      (text: string) => useSearch({ question: ['products'], text, minLength, search: ask<string[]> }),
      {
        wrapper: Outside,
        initialProps: '',
      },
    );

  test('first options come without the pause, and only the latest text counts', async () => {
    const { result, rerender } = openSearch(0);
    await answer(0, ['bed', 'sofa']);
    // "s" is replaced one millisecond before the 300 are over and is never asked for; "so" and
    // "sof" last long enough and become requests 1 and 2.
    for (const [text, ms] of [
      ['s', 299],
      ['so', 300],
      ['sof', 300],
    ] as const) {
      rerender(text);
      await pass(ms);
    }
    expect(asked).toHaveLength(3);
    // The options for the empty text stay visible while the search for "sof" runs.
    expect(result.current).toMatchObject({ found: ['bed', 'sofa'], searching: true });
    // The newest is answered first, and the overtaken answer for "so" must then change nothing.
    await answer(2, ['sofa']);
    await answer(1, ['socket', 'sofa']);
    expect(result.current).toMatchObject({ found: ['sofa'], searching: false });
  });

  test('a failure can be retried, and a short text asks and finds nothing', async () => {
    const { result, rerender } = openSearch(2);
    rerender('so');
    await pass(300);
    await fail(0);
    expect(result.current).toMatchObject({ searching: false, error: expect.any(Error) });
    await after(result.current.retry);
    await answer(1, ['sofa']);
    expect(result.current).toMatchObject({ found: ['sofa'], error: null });
    rerender('s');
    await pass(300);
    // One letter is below the minimum of two, so the earlier finds are cleared and no third
    // request goes out.
    expect([result.current.found, result.current.searching, asked.length]).toEqual([[], false, 2]);
  });
});
