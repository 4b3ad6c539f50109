/*
 * Tests the hook that adds a missing entry, with the backend calls, the tenant and the alerts
 * mocked. Each test opens the sheet through `openEditor`, sends the entry with `add`, then looks
 * at the calls to the backend, the form and the alerts. Fake timers drive the pause before a sheet
 * opens.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { ProductMaterialRecord, ProductStyleRecord } from '@/inventory/lookups/lookupRecords';
import { createProductMaterial, createProductStyle } from '@/inventory/lookups/lookups';
import { showAlert } from '@/ui/asking/alerts';
import type { ProductForm } from '../form/useProductForm';
import type { Lists } from '../useLists';
import type { NewEntry } from './newEntry';
import { useAddNew } from './useAddNew';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'omar' }));
jest.mock('@/app/useTenant', () => ({ useTenant: () => ({}) }));
// Only the two creators that these tests reach are mocked.
jest.mock('@/inventory/lookups/lookups', () => ({
  createProductMaterial: jest.fn(),
  createProductStyle: jest.fn(),
}));
jest.mock('@/inventory/suppliers/suppliers', () => ({}));
jest.mock('@/ui/asking/alerts');

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
  jest.spyOn(console, 'error').mockImplementation();
});

const alerts = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);

/**
 * The form and the lists have just the members that the tested paths call, hence the casts.
 */
function openEditor() {
  const form = { updateField: jest.fn() } as unknown as ProductForm;
  const lists = { lookups: { change: jest.fn(), retry: jest.fn() } } as unknown as Lists;
  const { result } = renderHook(() => useAddNew(form, lists));
  // Reads `result.current` at each call, so it sees the sheet of the latest render.
  const shown = () => result.current.sheet?.subject as NewEntry;
  async function after(step: () => unknown) {
    // `void` drops the promise of the step. Awaiting it would hang the test while a save has no
    // answer yet.
    await act(async () => void step());
    // 150 ms is the pause that the hook leaves before it opens a sheet.
    await act(() => jest.advanceTimersByTimeAsync(150));
  }
  const add = () => after(() => result.current.handleAddNewItem(shown()));
  return { form, result, shown, after, add };
}

test('a failed try leaves its sheet open, and a late answer closes no other sheet', async () => {
  let answer = (_: ProductStyleRecord) => {};
  jest
    .mocked(createProductStyle)
    .mockRejectedValueOnce(new Error('Network request failed'))
    .mockReturnValue(
      new Promise((resolve) => {
        // Runs as soon as the promise is made, so `answer` is ready before the second try is sent.
        answer = resolve;
      }),
    );
  const { form, result, shown, after, add } = openEditor();
  await after(() => result.current.openAddNewModal('style', 'Nordic '));
  await add();
  await add();
  await add();
  // Three presses make two calls: the first fails, the second waits, and the third sends nothing
  // while the second is under way.
  const [[sent] = [], ...again] = jest.mocked(createProductStyle).mock.calls;
  expect(sent).toMatchObject({ name: 'Nordic', description: '' });
  // The retry sends exactly the same record, id included.
  expect(again).toEqual([[sent]]);

  await after(() => result.current.sheet?.close());
  await after(() => result.current.openAddNewModal('size', 'Large'));
  // The late answer still selects the style in the form, while the sheet for the size stays open.
  await after(() => answer({ id: sent?.id } as ProductStyleRecord));
  expect(shown()).toMatchObject({ kind: 'size', name: 'Large' });
  expect(form.updateField).toHaveBeenCalledWith('style_id', sent?.id);
  expect(alerts()).toEqual(['No Answer', 'Success']);
});

test('an entry that the office has switched off is not chosen', async () => {
  // The stored name differs from the typed "teak": the answer is a row that was there already.
  const stored = { id: 'teak', name: 'Teak', is_active: false } as ProductMaterialRecord;
  jest.mocked(createProductMaterial).mockResolvedValue(stored);
  const { form, result, shown, after, add } = openEditor();
  await after(() => result.current.openAddNewModal('material', 'teak'));
  await add();
  expect(alerts()).toEqual(['Switched Off']);
  expect(form.updateField).not.toHaveBeenCalled();
  expect(shown()).toMatchObject({ name: 'teak' });
});
