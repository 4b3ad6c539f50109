/*
 * Runs the proof form as a driver would: open it on a note, change quantities or cash, submit, and
 * look at the proof handed to `submitPOD`. The backend, the queue of proofs and the alerts are
 * mocked, while the form's own logic and the query cache are real. The note passed in and the note
 * that the mocked read returns can differ, which is how changes made elsewhere during a delivery
 * are played.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import {
  getCurrentPositionAsync,
  getProviderStatusAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';
import { AppState } from 'react-native';
import { commit } from '@/app/backend/commit/commit';
import { PartlyRecorded } from '@/app/backend/commit/errors';
import { queryClient } from '@/app/backend/queryCache';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { type DeliveryDetail, fetchDeliveryDetail } from '../details/deliveryDetail';
import { type DeliveryDetailItem, itemsOf, type NoteLine, writeDeliveredQuantity } from '../notes/noteLines';
import { submitPOD } from '../proof/podQueue';
import { CompleteButton } from './ProofFields';
import { useProofForm } from './useProofForm';

jest.mock('@/app/backend/client', () => ({}));
// Tests that need a lost answer or a refusal make this reject once; otherwise a mark goes through.
jest.mock('@/app/backend/commit/commit', () => ({ commit: jest.fn() }));
jest.mock('@/app/store', () => ({ useAppSelector: () => 'bilal' }));
jest.mock('@/app/signin/useAuth', () => ({ useAuth: () => ({ user: { id: 'bilal' }, companyId: 'oasis' }) }));
// Unless a test sets an answer, `confirm` counts as a no, so a submission that has to ask stops
// there.
jest.mock('@/ui/asking/alerts');
jest.mock('../details/deliveryDetail', () => ({ fetchDeliveryDetail: jest.fn() }));
jest.mock('../proof/podQueue', () => ({ submitPOD: jest.fn(async () => ({ queued: true })) }));
jest.mock('../proof/sendWaitingProofs', () => ({ sendWaitingProofs: jest.fn() }));

// The tests share the note id "note", so a cached read would leak into the next one. Clearing the
// mocks resets their recorded calls but keeps their implementations.
afterEach(() => {
  queryClient.clear();
  jest.clearAllMocks();
});

/** The form for two chairs, of which so many were marked before. */
async function openForm(isSheet: boolean, marked?: number, more?: Partial<DeliveryDetail>, isOnline = true) {
  // Undefined and 0 differ: undefined is a line never marked, which counts in full if nothing else
  // is marked, while 0 is a mark that was taken back.
  const chairs = { id: 'chairs', quantity: 2, delivered_qty: marked ?? 0, is_marked: marked !== undefined };
  const note = { id: 'note', items: [chairs as DeliveryDetailItem], ...more } as DeliveryDetail;
  // Set anew for each form, because an implementation left by an earlier test survives
  // `clearAllMocks`.
  jest.mocked(fetchDeliveryDetail).mockImplementation(async () => {
    if (isOnline) return note;
    throw new Error('Network request failed');
  });
  const { result } = renderHook(() => useProofForm(note, { isSheet, onSent() {} }));
  // A failed read ends the wait too, so forms without a network get past this point.
  await waitFor(() => expect(result.current.read.status).not.toBe('loading'));
  const step = (by: number) => act(async () => result.current.step(chairs as DeliveryDetailItem, by));
  return { result, step };
}

/**
 * The proof of the latest submission, or undefined if none was sent in this test.
 */
const sent = () => jest.mocked(submitPOD).mock.lastCall?.[0];

// Full deliveries carry null for the items, so the list appears only with a partial one. The last
// row matters most: chairs taken back to 0 must be sent as 0, not as the full 2.
test.each([
  ['nothing marked', undefined, false, null],
  ['all marked', 2, false, null],
  ['one marked', 1, true, [{ itemId: 'chairs', qtyDelivered: 1 }]],
  ['all taken back', 0, true, [{ itemId: 'chairs', qtyDelivered: 0 }]],
])('with %s the box and the proof say the same', async (_, marked, partialDelivery, items) => {
  const { result } = await openForm(false, marked);
  expect(result.current.partial).toBe(partialDelivery);
  await act(() => result.current.submit());
  expect(sent()).toMatchObject({ partialDelivery, items });
});

test.each([
  ['the screen', false],
  ['the sheet', true],
])('beside a marked line one that was left at 0 stays in the van, on %s', async (_, isSheet) => {
  // A line at 0 comes out as unmarked, which is the case under test: the lamp was passed over, not
  // taken back.
  const line = (id: string, quantity: number, delivered_qty: number) =>
    ({ id, quantity, delivered_qty, is_marked: delivered_qty > 0 }) as DeliveryDetailItem;
  const carpet = line('carpet', 4.4, 4.4);
  const { result } = await openForm(isSheet, undefined, { items: [carpet, line('lamp', 1, 0)] });
  // A step takes off one whole unit and keeps the fraction: 4.4 becomes 3.4. The lamp isn't
  // touched, and must go out as 0 because the carpet is marked.
  await act(async () => result.current.step(carpet, -1));
  await act(() => result.current.submit());
  const items = [
    { itemId: 'carpet', qtyDelivered: 3.4 },
    { itemId: 'lamp', qtyDelivered: 0 },
  ];
  expect(sent()).toMatchObject({ partialDelivery: true, items });
});

// The bed and the lamp fail with a network error, so their marks may have arrived and count: 2 for
// the bed, and 1 for the lamp, whose later mark replaces the 2. The rug was refused outright, so
// its mark is dropped and it goes out as 0.
test.each([
  ['without a network', false],
  ['once the network is back', true],
])('%s the last mark on a line counts without an answer, and a refused one does not', async (_, isOnline) => {
  const mark = async (id: string, quantity: number, failure: Error) => {
    jest.mocked(commit).mockRejectedValueOnce(failure);
    // The write must still reject, so that its caller hears of the failure, even where the mark
    // itself is remembered.
    await expect(
      writeDeliveredQuantity({ id: 'note', status: 'in_transit' }, id, quantity),
    ).rejects.toThrow();
  };
  const lost = new Error('Network request failed');
  await mark('bed', 2, new PartlyRecorded(lost));
  await mark('lamp', 2, lost);
  await mark('lamp', 1, lost);
  await mark('rug', 2, new Error('The record was not found'));
  // The note shows no marks at all, so the 2 and the 1 in the proof can come only from the
  // remembered ones.
  const items = ['bed', 'lamp', 'rug'].map((id) => ({ id, quantity: 2, delivered_qty: 0, is_marked: false }));
  const { result } = await openForm(true, undefined, { items: items as DeliveryDetailItem[] }, isOnline);
  await act(() => result.current.submit());
  expect(sent()?.items).toMatchObject([{ qtyDelivered: 2 }, { qtyDelivered: 1 }, { qtyDelivered: 0 }]);
});

// The details showed the vase at 0 when the form was opened, but the read returns 2. The delivery
// must stay partial, because the driver saw the vase as left behind.
test('a line that the details show at 0 beside a marked one is listed, even if its mark was taken without an answer', async () => {
  const noteWith = (delivered_qty: number) => {
    const [desk, vase] = [
      { id: 'desk', quantity: 2, delivered_qty: 2 },
      { id: 'vase', quantity: 2, delivered_qty },
    ];
    return { id: 'note', items: [desk, vase] } as DeliveryDetail;
  };
  jest.mocked(fetchDeliveryDetail).mockResolvedValue(noteWith(2));
  const { result } = renderHook(() => useProofForm(noteWith(0), { isSheet: false, onSent() {} }));
  // Waits for the read quantities to arrive; checking earlier would test only the note that was
  // passed in.
  await waitFor(() => expect(result.current.items).toMatchObject(noteWith(2).items));
  expect(result.current.partial).toBe(true);
});

test('a mark is sent even if the phone can store nothing more', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  // Storing the mark on the phone fails once. The write must neither reject nor skip the commit
  // because of it.
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('The disk is full'));
  await writeDeliveredQuantity({ id: 'note', status: 'in_transit' }, 'bed', 2);
  expect(commit).toHaveBeenCalled();
});

// On the screen the ticked box wins: both chairs are handed over, yet the delivery remains partial
// with a quantity of 2. Unticking it sends no items, although the count is back at 1. The sheet
// has no box, so 2 of 2 is full and 1 of 2 is partial.
test('the box decides, whatever the quantities are, and without a box they do', async () => {
  const { result, step } = await openForm(false, 1);
  await step(1);
  await act(() => result.current.submit());
  expect(sent()).toMatchObject({ partialDelivery: true, items: [{ qtyDelivered: 2 }] });
  await step(-1);
  await act(async () => result.current.setPartial(false));
  await act(() => result.current.submit());
  expect(sent()).toMatchObject({ partialDelivery: false, items: null });

  // Opened without a mark, so the chairs start at the full 2 rather than at the 1 used above.
  const sheet = await openForm(true);
  await act(() => sheet.result.current.submit());
  expect(sent()).toMatchObject({ partialDelivery: false, items: null });
  await sheet.step(-1);
  await act(() => sheet.result.current.submit());
  expect(sent()).toMatchObject({ partialDelivery: true, items: [{ qtyDelivered: 1 }] });
});

test('what has not come yet is asked about once, and only beside other goods', async () => {
  // Each line orders 2. `sold` is the state of the order line behind it, from which `itemsOf`
  // works out how much has come.
  const line = (description: string, sold: object, isMade = true) =>
    ({
      id: description,
      description,
      ordered_quantity: 2,
      custom_product_id: isMade ? description : null,
      sales_order_item: sold,
    }) as NoteLine;
  const items = await itemsOf([
    line('vase', { delivery_status: 'cancelled' }, false),
    line('stool', {}, false),
    line('shelf', { received_qty: 2, quantity_delivered: 1 }),
    line('table', { goods_received: true }),
    line('sofa', { delivery_status: 'ready_to_deliver' }),
  ]);
  const { result } = await openForm(false, undefined, { items });
  // The question gets no yes, so this press sends nothing. It names 2 vases, since none has come,
  // and 1 shelf, since 2 came in but 1 of them was delivered before.
  await act(() => result.current.submit());
  expect(jest.mocked(confirm).mock.lastCall?.[1]).toContain('hand over 2 × “vase” · 1 × “shelf” as well?');
  expect(submitPOD).not.toHaveBeenCalled();
  await act(() => result.current.submit());
  // After the no, the next press sends only what has come, without asking again: 0 vases and 1
  // shelf, with the other lines in full.
  expect(sent()?.items?.map(({ qtyDelivered }) => qtyDelivered)).toEqual([0, 2, 1, 2, 2]);

  // With the vase as the only line there is nothing to hold it back from, so it goes out in full
  // and the count of questions stays at 1.
  const alone = await openForm(false, undefined, { items: items.slice(0, 1) });
  await act(() => alone.result.current.submit());
  expect(sent()?.partialDelivery).toBe(false);
  expect(confirm).toHaveBeenCalledTimes(1);

  const sure = await openForm(false, undefined, { items });
  jest.mocked(confirm).mockResolvedValueOnce(true);
  // Two presses after a yes add a single question. The expected 2 includes the one asked earlier
  // in this test, as calls are cleared only between tests.
  for (let press = 1; press <= 2; press++) await act(() => sure.result.current.submit());
  expect(sent()?.partialDelivery).toBe(false);
  expect(confirm).toHaveBeenCalledTimes(2);
});

// The last column is the title of the expected alert; undefined means no alert and one proof sent.
// On the screen, 0 is refused only while the network is there: without it, the customer may have
// paid at the till unseen. An emptied field is null, which is not the same as 0.
test.each([
  ['0 on the screen', 0, false, true, 'Invalid Amount'],
  ['0 on the screen without a network', 0, false, false, undefined],
  ['0 on the sheet', 0, true, true, undefined],
  ['an emptied field on the sheet', null, true, true, 'Invalid Amount'],
])('collecting %s', async (_, amount, isSheet, isOnline, title) => {
  const { result } = await openForm(isSheet, undefined, { cod_required: true, cod_amount: 500 }, isOnline);
  await act(async () => result.current.setCollected(true));
  await act(async () => result.current.setCash({ amount, method: 'cash' }));
  await act(() => result.current.submit());
  expect(jest.mocked(showAlert).mock.lastCall?.[0]).toBe(title);
  expect(jest.mocked(submitPOD).mock.calls).toHaveLength(title ? 0 : 1);
});

// No answer is set for `confirm`, so the submission has to stop before the proof is sent.
test('the cash for an invoice that is paid is not recorded without a question', async () => {
  const invoice = { status: 'paid' };
  const { result } = await openForm(false, undefined, { cod_required: true, cod_amount: 500, invoice });
  await act(() => result.current.submit());
  expect(submitPOD).not.toHaveBeenCalled();
});

test('the cash that the driver has confirmed stays as it is when he comes back from a call', async () => {
  // Catches the listener that the form registers, so the test can play the return to the app. The
  // returned object needs `remove` for the cleanup.
  const listen = jest.spyOn(AppState, 'addEventListener').mockReturnValue({ remove() {} });
  const { result } = await openForm(true, undefined, { cod_required: true, cod_amount: 9765 });
  await act(async () => result.current.setCollected(true));
  const { items } = result.current;
  // The office has booked 5000 in the meantime: 9765 less that leaves 4765. Taking this over would
  // change an amount that the driver has already confirmed.
  const afterPayment = { id: 'note', items, cod_required: true, cod_amount: 4765 } as Partial<DeliveryDetail>;
  jest.mocked(fetchDeliveryDetail).mockResolvedValue(afterPayment as DeliveryDetail);
  await act(async () => listen.mock.lastCall?.[1]('active'));
  // The one call is the read on opening: coming back to the app must not start another once the
  // cash is confirmed.
  expect(fetchDeliveryDetail).toHaveBeenCalledTimes(1);
  await act(() => result.current.submit());
  expect(sent()).toMatchObject({ codCollected: true, codAmount: 9765 });
});

test('a driver whose delivery was cancelled on the way is told to keep the goods, and asked for no cash', async () => {
  const { result } = await openForm(true, undefined, { status: 'in_transit', cod_required: true });
  expect(result.current.isCashDue).toBe(true);
  // Cash is still marked as required here, so `isCashDue` can turn false only because of the
  // cancelled status.
  const cancelled = {
    id: 'note',
    items: [],
    status: 'cancelled',
    cod_required: true,
  } as Partial<DeliveryDetail>;
  jest.mocked(fetchDeliveryDetail).mockResolvedValue(cancelled as DeliveryDetail);
  // The refused proof is what makes the form look at the note again and find it cancelled.
  jest.mocked(submitPOD).mockRejectedValueOnce(new Error('The delivery was cancelled'));
  await act(() => result.current.submit());
  await waitFor(() => expect(result.current.isCancelled).toBe(true));
  expect(result.current).toMatchObject({ hasCash: false, isCashDue: false });
  // Renders the real button with the hook's result. `getByText` throws if the banner is absent, so
  // it needs no `expect`.
  render(<CompleteButton form={result.current} title="Complete delivery" onPress={() => {}} />);
  screen.getByText('This delivery was cancelled. Keep the goods, and call the office.');

  const reopened = { id: 'note', items: [], cod_required: true } as Partial<DeliveryDetail>;
  jest.mocked(fetchDeliveryDetail).mockResolvedValue(reopened as DeliveryDetail);
  // This press finds the delivery reopened but sends nothing: the count stays at 1 from the
  // refused try, and the driver has to press again now that cash is due.
  await act(() => result.current.submit());
  await waitFor(() => expect(result.current).toMatchObject({ isCancelled: false, isCashDue: true }));
  expect(submitPOD).toHaveBeenCalledTimes(1);
});

// With location by network available, going to the background is taken as leaving, and the proof
// goes out without waiting for a position. Without it, the background may be just the system's own
// question, so nothing is sent until the driver is back. Either way exactly one proof is sent in
// the end.
test.each([
  ['a driver who pockets the phone after "Complete" has sent the proof', true, 1],
  ["Android's question to switch the location on is no leaving", false, 0],
])('%s', async (_, networkAvailable, sentBehind) => {
  const { result } = await openForm(false);
  // Android runs no timers while another app, or its own question, is in front.
  jest.useFakeTimers();
  const moves = jest.spyOn(AppState, 'addEventListener');
  jest.mocked(getProviderStatusAsync).mockResolvedValue({ networkAvailable } as never);
  // Nor does it answer a request for a permission then.
  jest.mocked(requestForegroundPermissionsAsync).mockReturnValue(new Promise(() => {}));
  // Receives the resolver of the pending position, so the test decides when the phone finds it.
  let find = (_position: never) => {};
  jest.mocked(getCurrentPositionAsync).mockReturnValueOnce(
    new Promise((resolve) => {
      find = resolve;
    }),
  );
  // Not awaited, because the submission is still waiting for the position and would hold up the
  // test.
  await act(async () => void result.current.submit());
  expect(submitPOD).not.toHaveBeenCalled();
  // The state is set along with the event, so code that reads `currentState` and code that listens
  // see the same thing.
  AppState.currentState = 'background';
  await act(async () => moves.mock.lastCall?.[1]('background'));
  expect(submitPOD).toHaveBeenCalledTimes(sentBehind);
  AppState.currentState = 'active';
  // The position arrives only now. In the first case it must not cause a second proof; in the
  // second it releases the one that was held back.
  await act(async () => find({ coords: { latitude: 25, longitude: 55, accuracy: 10 } } as never));
  expect(submitPOD).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
