/*
 * Runs `useFilteredList` over a real `usePagedList` of 5000 rows, with a second, filtered read
 * that can be made to fail.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { Page } from './pagedReader';
import { useFilteredList } from './useFilteredList';
import { usePagedList } from './usePagedList';

const ROWS = Array.from({ length: 5000 }, (_, place) => ({ id: String(place) }));
const pageOf = (rows: typeof ROWS, { offset, limit }: Page) => rows.slice(offset, offset + limit);

/**
 * `backend` is shared and read at each call, so a test can bring it back up after the hooks have
 * rendered.
 */
function open(wanted: string[], backend = { down: false }) {
  const keep = ({ id }: { id: string }) => wanted.includes(id);
  const load = async (page: Page) => {
    if (backend.down) throw new Error('Network request failed');
    return pageOf(ROWS.filter(keep), page);
  };
  return renderHook(() => {
    const whole = usePagedList({ question: [], load: async (page) => pageOf(ROWS, page) });
    return useFilteredList(whole, { question: [], active: true, keep, load });
  }).result;
}

test('a rare row is found without reading those before it, and counts once among the seen', async () => {
  const result = open(['3', '4999']);
  await waitFor(() => expect(result.current.list.rows).toEqual([{ id: '3' }, { id: '4999' }]));
  // The whole list has loaded its first 30 rows, 0 to 29. The filtered read adds 4999, while row 3
  // is in both: 30 + 1 = 31.
  expect(result.current.seen).toHaveLength(31);
});

test('without an answer the loaded rows that pass stay, and having none is not "none"', async () => {
  const backend = { down: true };
  const [some, none] = [open(['3', '4999'], backend), open(['4999'], backend)];
  await waitFor(() => expect(none.current.list.status).toBe('failed'));
  // Row 3 is among the loaded rows, so it stays visible beside the error. Row 4999 isn't, so the
  // other list has nothing to show and reports the failure.
  expect(some.current.list).toMatchObject({ status: 'ready', rows: [{ id: '3' }], error: expect.any(Error) });
  backend.down = false;
  await act(async () => some.current.list.retry());
  expect(some.current.list).toMatchObject({ rows: [{ id: '3' }, { id: '4999' }], error: null });
});
