import { act, renderHook } from '@testing-library/react-native';
import type { LeaveTypeRecord } from '../../records';
import type { MyWorker } from '../../workers/useMyWorker';
import { applyForLeave } from '../leave';
import { useLeaveForm } from './useLeaveForm';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'sara' }));
jest.mock('@/ui/asking/alerts');
jest.mock('../leave');
afterEach(() => jest.useRealTimers());

test('the chosen end stays while the start is typed anew, and never lies before it', () => {
  const { result } = renderHook(() => useLeaveForm({} as MyWorker));
  const ends = [{ end: '2100-02-09' }, { start: '2100-02-20' }, { start: '2100-02-05' }].map((change) => {
    act(() => result.current.change(change));
    return result.current.end;
  });
  expect(ends).toEqual(['2100-02-09', '2100-02-20', '2100-02-09']);
});

test('who is ill can report it the same day', async () => {
  jest.useFakeTimers({ now: new Date(2025, 2, 11, 9) });
  const { result } = renderHook(() => useLeaveForm({ workerId: 'sara' } as MyWorker));
  act(() => result.current.change({ type: { id: 'sick' } as LeaveTypeRecord, reason: 'Flu' }));
  await act(() => result.current.submit());
  expect(applyForLeave).toHaveBeenCalledWith(expect.objectContaining({ start_date: '2025-03-11' }));
});
