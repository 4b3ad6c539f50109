import { act, renderHook, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/app/backend/queryCache';
import { fetchPlaceDetails, fetchPlaceSuggestions } from './placeLookup';
import { useAddressSearch } from './useAddressSearch';

jest.mock('@/app/store', () => ({ useAppSelector: () => 'sara' }));
jest.mock('./placeLookup', () => ({ fetchPlaceDetails: jest.fn(), fetchPlaceSuggestions: jest.fn() }));
afterEach(() => queryClient.clear());

const marina = { placeId: 'm', mainText: 'Marina', secondaryText: 'Dubai', fullText: 'Marina, Dubai' };
const address = { placeId: 'm' } as never;

test('only typed text is searched, a failed pick can be made again, and typing on gives a pick up', async () => {
  jest.mocked(fetchPlaceSuggestions).mockResolvedValue([marina]);
  jest.mocked(fetchPlaceDetails).mockResolvedValueOnce(null).mockResolvedValue(address);
  const onSelect = jest.fn();
  const onType = jest.fn();
  const { result } = renderHook(() =>
    useAddressSearch({ initialValue: 'Old street', scope: { regions: [] }, onSelect, onType }),
  );
  await act(async () => result.current.type('Mar'));
  await waitFor(() => expect(result.current.open).toBe(true));

  await act(() => result.current.pick(marina));
  expect(result.current).toMatchObject({ pickFailed: true, open: true, suggestions: [marina] });
  // The field shows the suggestion, although its details are missing.
  expect(onType.mock.calls).toEqual([['Mar'], ['Marina, Dubai']]);
  await act(() => result.current.pick(marina));
  expect(result.current).toMatchObject({ text: 'Marina, Dubai', open: false, loading: false });

  await act(async () => {
    const picking = result.current.pick(marina);
    result.current.type('');
    await picking;
  });
  expect(onSelect.mock.calls).toEqual([[address]]);
  expect(jest.mocked(fetchPlaceSuggestions).mock.calls.map(([text]) => text)).toEqual(['Mar']);
});
