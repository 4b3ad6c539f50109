/*
 * Runs the supplier form hook with fake timers and geocoding answered by hand, so that a test
 * decides when typing rests and when an answer comes. Steps go through one helper that performs an
 * action and then moves the clock. The tests cover which look-up may fill the form, what a new
 * street empties, and what saving, cancelling and reloading do to the typed values.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { updateSupplier } from '@/inventory/suppliers/suppliers';
import { geocode, reverseGeocode } from '@/platform/location/geocoding';
import { showAlert } from '@/ui/asking/alerts';
import { type SupplierFormOptions, useSupplierForm } from './useSupplierForm';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/app/useTenant', () => ({ useTenant: () => ({ country: 'UAE', currency: 'AED' }) }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: () => () => {} }));
jest.mock('@/inventory/suppliers/suppliers', () => ({ updateSupplier: jest.fn() }));
jest.mock('@/platform/location/geocoding', () => ({ geocode: jest.fn(), reverseGeocode: jest.fn() }));
jest.mock('@/ui/asking/alerts');

const terms = { supplier_type: 'external_vendor', payment_terms_days: 0, lead_time_days: 7 };
const stored = { id: 's', name: 'Acme', country: 'UAE', ...terms } as SupplierRecord;
/** Answers the look-ups in the order in which they were asked. */
let answers: ((latitude: number) => void)[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  // Emptied for each test, so that answers[0] is the first look-up of the test that is running.
  answers = [];
  jest
    .mocked(geocode)
    .mockImplementation(
      () => new Promise((resolve) => answers.push((latitude) => resolve([{ latitude, longitude: 55 }]))),
    );
  // The country differs from the stored UAE, so a look-up that replaced a country already filled
  // in would show up. The null parts drop out of the formatted address.
  const place = {
    streetNumber: null,
    street: null,
    district: 'Al Quoz',
    postalCode: null,
    country: 'Emirates',
  };
  jest.mocked(reverseGeocode).mockResolvedValue([{ ...place, city: 'Dubai', region: 'Dubai' }]);
});

const open = () =>
  renderHook((options: SupplierFormOptions) => useSupplierForm(options), {
    initialProps: { stored, startsEditing: true },
  });
/**
 * The step has its own act, so that React has applied its state before the clock moves. Even with
 * 0 ms the second act lets waiting promises settle, which an answer needs to get through both
 * geocoding calls.
 */
async function after(step: () => unknown, ms = 0) {
  await act(async () => void step());
  await act(() => jest.advanceTimersByTimeAsync(ms));
}

test('the latest street is looked up once typing rests, and fills only what is empty', async () => {
  const { result } = open();
  // Three characters are fewer than the five a look-up needs, so even a full pause asks nothing.
  await after(() => result.current.edit('address', 'Old'), 800);
  // One millisecond short of the pause: the next edit clears this timer, and 'Old Ro' is not asked
  // for.
  await after(() => result.current.edit('address', 'Old Ro'), 799);
  await after(() => result.current.edit('address', 'Old Road'), 800);
  await after(() => result.current.edit('address', 'New Road'), 800);
  expect(jest.mocked(geocode).mock.calls).toEqual([['Old Road, UAE'], ['New Road, UAE']]);
  expect(result.current.geocoding).toBe(true);
  await after(() => result.current.edit('city', 'Hatta'));
  await after(() => answers[1]?.(2));
  // The older answer comes last and must not turn the latitude of 2 into 1.
  await after(() => answers[0]?.(1));
  expect(result.current).toMatchObject({
    geocoding: false,
    values: {
      latitude: 2,
      city: 'Hatta',
      state: 'Dubai',
      country: 'UAE',
      formatted_address: 'Al Quoz, Dubai, Dubai, Emirates',
    },
  });
});

test('a new street empties what the look-up had filled in for the old one, but not what was typed', async () => {
  const { result } = open();
  await after(() => result.current.edit('address', 'Old Road'), 800);
  await after(() => result.current.edit('postal_code', '12345'));
  await after(() => answers[0]?.(1));
  expect(result.current.values).toMatchObject({ city: 'Dubai', state: 'Dubai' });
  // Typing over a filled-in state makes it the user's own. The next street therefore keeps Ajman
  // but empties the city, which nobody had typed.
  await after(() => result.current.edit('state', 'Ajman'));
  await after(() => result.current.edit('address', 'New Road'), 800);
  expect(result.current.values).toMatchObject({ city: '', state: 'Ajman', postal_code: '12345' });
  expect(jest.mocked(geocode).mock.lastCall).toEqual(['New Road, Ajman, UAE']);
});

test.each(['handleCancel', 'handleSave'] as const)(
  'a look-up from before %s leaves the next edit alone',
  async (end) => {
    jest.mocked(updateSupplier).mockResolvedValue(stored);
    const { result } = open();
    await after(() => result.current.edit('address', 'Old Road'), 800);
    await after(() => result.current[end]());
    expect(result.current.mode).toBe('view');
    await after(() => result.current.handleEdit());
    // The old answer arrives while a new draft is open, which is when it could do harm.
    await after(() => answers[0]?.(1));
    expect(result.current).toMatchObject({ geocoding: false, values: { latitude: null, city: '' } });
  },
);

test('an edit writes what was edited, a street with its position, and the currency that the form shows for none', async () => {
  // The whole list of calls is compared below, so those recorded by earlier tests have to go
  // first.
  jest.mocked(updateSupplier).mockReset().mockResolvedValue(stored);
  const { result } = open();
  await after(() => result.current.edit('notes', 'Call first'));
  await after(() => result.current.handleSave());
  await after(() => result.current.handleEdit());
  await after(() => result.current.edit('address', 'Pier'));
  await after(() => result.current.handleSave());
  // The second save doesn't repeat the notes, because handleEdit began a new draft from the stored
  // supplier. 'Pier' is too short for a look-up, yet the position is written as null, since an
  // older one would not belong to the new street.
  expect(jest.mocked(updateSupplier).mock.calls).toEqual([
    ['s', { notes: 'Call first', currency: 'AED' }, stored],
    [
      's',
      { address: 'Pier', latitude: null, longitude: null, formatted_address: '', currency: 'AED' },
      stored,
    ],
  ]);
});

test('neither a reload nor a failed save touches what is typed', async () => {
  jest.mocked(updateSupplier).mockRejectedValue(new Error('Network request failed'));
  const { result, rerender } = open();
  await after(() => result.current.edit('notes', 'Call first'));
  // The draft keeps the supplier it began with, so the reloaded notes appear only after
  // cancelling.
  rerender({ stored: { ...stored, notes: 'Reloaded' }, startsEditing: true });
  await after(() => result.current.handleSave());
  expect(result.current).toMatchObject({ mode: 'edit', locked: false, values: { notes: 'Call first' } });
  expect(jest.mocked(showAlert).mock.lastCall?.[0]).toBe('No Answer');
  await after(() => result.current.handleCancel());
  expect(result.current.values.notes).toBe('Reloaded');
});
