/*
 * Presses the submit button of `useSubmit` four times on one form, with the backend, the dialogs
 * and `recordEntry` mocked. It follows how often the user is asked about a possible duplicate and
 * how often a write is tried.
 */
import { act, renderHook } from '@testing-library/react-native';
import { settleEarlier } from '@/app/backend/commit/commit';
import type { Landed } from '@/app/backend/commit/send';
import { confirm } from '@/ui/asking/alerts';
import { SUPPLIER_PAYMENT } from './categories';
import { emptyForm } from './form';
import { recordedAlready } from './recordedAlready';
import { recordEntry } from './submission';
import { useSubmit } from './useSubmit';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'nadia' }));
jest.mock('@/app/backend/commit/commit');
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: jest.fn() }));
jest.mock('@/ui/asking/alerts');
// Every entry looks recorded already unless a test says otherwise.
jest.mock('./recordedAlready', () => ({ recordedAlready: jest.fn(async () => 'PMT-1') }));
jest.mock('./submission');

test('what looks recorded already is recorded by who says that it is another one, and is asked once', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const form = { ...emptyForm('till'), category: SUPPLIER_PAYMENT, supplierId: 'joinery', amount: '500' };
  const { result } = renderHook(() => useSubmit({ companyId: 'oasis', form }, undefined, jest.fn()));
  const press = () => act(() => result.current.handleSubmit());
  // The mocked `confirm` answers undefined here, which counts as a no, so nothing is written.
  await press();
  expect(confirm).toHaveBeenCalledWith('Already Recorded?', expect.stringContaining('PMT-1'), 'Record');
  expect(recordEntry).not.toHaveBeenCalled();

  jest.mocked(confirm).mockResolvedValue(true);
  // The write fails as a lost connection does, so the third press repeats the entry that the user
  // has already confirmed.
  jest.mocked(recordEntry).mockRejectedValue(new TypeError('Network request failed'));
  await press();
  await press();
  expect(recordEntry).toHaveBeenCalledTimes(2);
  // One question for the declined press and one for the confirmed press. The third press adds
  // none.
  expect(confirm).toHaveBeenCalledTimes(2);

  // A press that has landed without an answer is told as recorded, whatever a colleague has entered since.
  jest.mocked(recordedAlready).mockResolvedValue('PMT-2');
  jest.mocked(settleEarlier).mockResolvedValue({} as Landed);
  await press();
  expect(recordEntry).toHaveBeenCalledTimes(3);
  // PMT-2 differs from what was confirmed, yet no third question comes, because the earlier press
  // is found to have landed.
  expect(confirm).toHaveBeenCalledTimes(2);
});
