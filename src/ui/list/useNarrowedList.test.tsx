/*
 * Looks for a single row among 500 with `useNarrowedList`, and records at every render whether the
 * list would wrongly have looked empty.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { useNarrowedList } from './useNarrowedList';
import { usePagedList } from './usePagedList';

const ROWS = Array.from({ length: 500 }, (_, place) => ({ id: String(place), place }));

function narrowedTo(wanted: number, { pauseAfter = Infinity, failFrom = Infinity } = {}) {
  const saidNone: boolean[] = [];
  const { result } = renderHook(() => {
    const loaded = usePagedList({
      question: [],
      load: async ({ offset, limit }) => {
        // Decided by the page's offset: with 30, the first page of 30 rows succeeds and the next
        // one fails.
        if (offset >= failFrom) throw new Error('Network request failed');
        return ROWS.slice(offset, offset + limit);
      },
    });
    const list = useNarrowedList(loaded, {
      question: [],
      keep: ({ place }) => place === wanted,
      pauseAfter,
    });
    // Gathered during render, as a passing "none" would be gone before `waitFor` looks. A paused
    // list doesn't count, since it offers to go on.
    saidNone.push(list.status === 'ready' && !list.rows.length && !list.resume);
    return { ...list, loaded: loaded.rows.length };
  });
  return { result, saidNone };
}

test('it reads on for a row far down, pauses where it is told to, and never says "none" on the way', async () => {
  const { result, saidNone } = narrowedTo(450, { pauseAfter: 300 });
  await waitFor(() => expect(result.current.resume).toBeDefined());
  // Each step is capped by what is left before the pause: with 240 loaded, it asks for 60 rather
  // than 240.
  expect(result.current).toMatchObject({ rows: [], loaded: 300 });
  act(() => result.current.resume?.());
  await waitFor(() => expect(result.current).toMatchObject({ rows: [{ place: 450 }], atEnd: true }));
  expect(saidNone).not.toContain(true);
});

test('a later page that fails is a failure, not an empty list', async () => {
  const { result, saidNone } = narrowedTo(450, { failFrom: 30 });
  // The loaded list itself stays 'ready' with its 30 rows; the narrowed one turns to 'failed'
  // because none of them match.
  await waitFor(() => expect(result.current.status).toBe('failed'));
  expect(saidNone).not.toContain(true);
});
