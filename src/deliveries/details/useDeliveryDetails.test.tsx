/*
 * Checks that a start and marks made through the details hook also reach the cached list of My
 * Route, even while that list is being read. The backend calls, questions, position and proofs are
 * mocked. The query client and `changeStop` are real, so the test can look for the result in the
 * cache itself.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/app/backend/queryCache';
import type { DeliveryDetailItem } from '../notes/noteLines';
import { ROUTE } from '../route/routeStops';
import { type DeliveryDetail, fetchDeliveryDetail } from './deliveryDetail';
import { useDeliveryDetails } from './useDeliveryDetails';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/app/store', () => ({ useAppSelector: () => 'bilal' }));
jest.mock('@/app/signin/useAuth', () => ({ useAuth: () => ({ user: { id: 'bilal' }, companyId: 'oasis' }) }));
// Says "Yes" at once, so that `handleStartDelivery` goes on to the start.
jest.mock('@/ui/asking/alerts', () => ({ confirm: async () => true, showAlert: jest.fn() }));
jest.mock('../notes/noteChanges', () => ({ startDelivery: async () => true }));
jest.mock('../notes/noteLines', () => ({ writeDeliveredQuantity: async () => {} }));
jest.mock('../notes/positionIfAny', () => ({ positionIfAny: async () => null }));
jest.mock('../proof/useProofs', () => ({ useProofs: () => ({ waiting: [], refused: [] }) }));
jest.mock('./deliveryDetail', () => ({ fetchDeliveryDetail: jest.fn() }));

// The client is shared by the whole module, so its entries would outlast the test.
afterEach(() => queryClient.clear());

test('My Route knows what was started and marked here, also when it is opened without a network', async () => {
  const items = [{ id: 'bed' }, { id: 'lamp' }].map((item) => ({ ...item, quantity: 1, delivered_qty: 0 }));
  const note = { id: 'note', status: 'assigned', items } as unknown as DeliveryDetail;
  jest.mocked(fetchDeliveryDetail).mockResolvedValue(note);
  const route = [...ROUTE, 'oasis'];
  // The list has its own copy of the note, here with another status, so `in_transit` at the end
  // can't have been there from the beginning.
  queryClient.setQueryData(route, [{ id: 'note', status: 'pending', items }]);
  const { result } = renderHook(() => useDeliveryDetails('note'));
  await waitFor(() => expect(result.current.read.status).toBe('ready'));
  // The items passed in keep their first quantities, which does no harm, because the handler reads
  // only their id.
  const mark = (index: number, quantity: number) =>
    act(async () =>
      result.current.handleMarkItemDelivered(note.items[index] as DeliveryDetailItem, quantity),
    );
  // A wrong tap.
  await mark(1, 1);
  await mark(1, 0);
  // Has to come after the wrong tap is undone: `is_marked` false is expected for the lamp because
  // that happened before the start.
  await act(result.current.handleStartDelivery);
  // My Route is still being read, slowly.
  const readRoute = jest.fn(() => new Promise(() => {}));
  // This read never ends by itself. The `catch` keeps its rejection, if it is cancelled, from
  // counting as unhandled.
  queryClient.fetchQuery({ queryKey: route, queryFn: readRoute }).catch(() => {});
  await mark(0, 1);
  // One call is from `fetchQuery` above, the other follows the mark: an answer asked for before
  // the write could lack it, so the list is read anew.
  expect(readRoute).toHaveBeenCalledTimes(2);
  const marked = [
    { delivered_qty: 1, is_marked: true },
    { delivered_qty: 0, is_marked: false },
  ];
  expect(queryClient.getQueryData(route)).toMatchObject([{ status: 'in_transit', items: marked }]);
});
