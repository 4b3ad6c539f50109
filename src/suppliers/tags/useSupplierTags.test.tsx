/*
 * Checks the order in which `useSupplierTags` shows tags after a creation that succeeds and after
 * one that fails. The backend functions are mocked, so the test decides what each read returns.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import {
  createSupplierTag,
  fetchSupplierTagAssignments,
  fetchSupplierTags,
  type SupplierTagRecord,
} from './tags';
import { useSupplierTags } from './useSupplierTags';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'farah' }));
jest.mock('@/app/store', () => ({ useAppSelector: () => 'farah' }));
jest.mock('@/ui/asking/alerts');
jest.mock('./tags');

/**
 * The id equals the name and the other columns are left out; the cast hides that from the type
 * checker.
 */
const stored = (name: string) => ({ id: name, name }) as SupplierTagRecord;

test('a new tag stays at the end; one that got no answer stands where the backend lists it', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const list = jest.mocked(fetchSupplierTags).mockResolvedValueOnce([stored('Local')]);
  jest.mocked(fetchSupplierTagAssignments).mockResolvedValue([]);
  const { result } = renderHook(() => useSupplierTags('teak'));
  const shows = (...names: string[]) =>
    waitFor(() => expect(result.current.read.data?.map(({ name }) => name)).toEqual(names));
  const create = (name: string) =>
    act(() => result.current.handleCreateTag({ name, color: '', description: '' }, () => {}));
  await shows('Local');

  // From here on the backend would list "Artisan" first. After the success it still shows last, so
  // the list isn't reordered under the user; after the failure the backend's order appears,
  // without "Import".
  list.mockResolvedValue([stored('Artisan'), stored('Local')]);
  jest.mocked(createSupplierTag).mockResolvedValueOnce(stored('Artisan'));
  await create('Artisan');
  await shows('Local', 'Artisan');
  jest.mocked(createSupplierTag).mockRejectedValueOnce(new Error('Network request failed'));
  await create('Import');
  await shows('Artisan', 'Local');
});
