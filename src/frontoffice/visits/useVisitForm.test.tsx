/*
 * Tests the visit form's hook with a faked clock and a mocked `logVisit`, so no visit is really
 * sent.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useVisitForm } from './useVisitForm';
import { logVisit } from './visitLog';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'omar' }));
jest.mock('./visitLog', () => ({ logVisit: jest.fn() }));
jest.mock('@/ui/asking/alerts');
afterEach(() => jest.useRealTimers());

// Months count from 0, so the form is filled in on 2 May at 21:00 and saved on 3 May at 9:00. No
// day was picked, so the visit belongs to 3 May.
test('a form left overnight saves under the new day, keeps its text after a failure, and sends the same visit again', async () => {
  jest.useFakeTimers({ now: new Date(2024, 4, 2, 21) });
  const { result } = renderHook(() => useVisitForm({ companyId: 'c', userId: 'u' }));
  act(() => result.current.edit({ open: true, customer: { id: 'ana', name: 'Ana' }, notes: 'Samples' }));
  jest.setSystemTime(new Date(2024, 4, 3, 9));

  jest.mocked(logVisit).mockRejectedValueOnce(new Error('Network request failed'));
  await act(() => result.current.handleLogVisit());
  expect(result.current.form).toMatchObject({ open: true, notes: 'Samples' });
  await act(() => result.current.handleLogVisit());
  expect(result.current.form).toMatchObject({ open: false, notes: '', customer: null });

  // The whole arguments are compared, so the second try must carry the same id as the failed one.
  const [first, second] = jest.mocked(logVisit).mock.calls;
  expect(first).toMatchObject([{ visit_date: '2024-05-03' }]);
  expect(second).toEqual(first);
});
