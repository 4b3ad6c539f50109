import { renderHook } from '@testing-library/react-native';
import { useAccess } from './access';

let mockLoaded = false;
jest.mock('../store', () => ({
  useAppSelector: (select: (state: object) => unknown) =>
    select({ navigationConfig: { screenPermissions: [], permissionsLoaded: mockLoaded } }),
}));

test("colleagues' records stay hidden until it is known whether the role sees them", () => {
  const { result, rerender } = renderHook(useAccess);
  expect(result.current.dataScope('orders')).toBe('own');
  mockLoaded = true;
  rerender({});
  expect(result.current.dataScope('orders')).toBe('all');
});
