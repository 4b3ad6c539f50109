import { act, renderHook } from '@testing-library/react-native';
import type { MyWorker } from '../../workers/useMyWorker';
import { useLeaveForm } from './useLeaveForm';

jest.mock('@/app/backend/client', () => ({}));

test('the chosen end stays while the start is typed anew, and never lies before it', () => {
  const { result } = renderHook(() => useLeaveForm({} as MyWorker));
  const ends = [{ end: '2100-02-09' }, { start: '2100-02-20' }, { start: '2100-02-05' }].map((change) => {
    act(() => result.current.change(change));
    return result.current.end;
  });
  expect(ends).toEqual(['2100-02-09', '2100-02-20', '2100-02-09']);
});
