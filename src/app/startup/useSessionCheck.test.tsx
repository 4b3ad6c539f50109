import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { raiseAccountNumber } from '../backend/accountNumber';
import { signInOver } from '../signin/identity';
import { useSessionCheck } from './useSessionCheck';

jest.mock('@/ui/asking/alerts');
jest.mock('../signin/identity', () => ({
  cognitoGetCurrentUserFast: () => new Promise(() => {}),
  signInOver: jest.requireActual('../backend/listeners').listenerSet(),
}));
jest.mock('../signin/authState', () => ({}));
jest.mock('../signin/forgetAccount', () => ({}));
jest.mock('../signin/loadAccount', () => ({}));
jest.mock('../store', () => ({ store: { getState: () => ({ auth: { isAuthenticated: true } }) } }));

test('"Later" asks again at a return after ten minutes, and nobody but the same employee', () => {
  jest.useFakeTimers();
  const listeners = new Set<(state: 'active') => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  });
  const asked = jest.mocked(showAlert);
  const pressLater = () => asked.mock.lastCall?.[2]?.find(({ text }) => text === 'Later')?.onPress?.();
  const returnAfter = (minutes: number) => {
    jest.setSystemTime(Date.now() + minutes * 60_000);
    for (const listener of listeners) listener('active');
  };

  renderHook(useSessionCheck);
  act(() => signInOver.tell());
  pressLater();
  returnAfter(9);
  expect(asked).toHaveBeenCalledTimes(1);
  returnAfter(2);
  expect(asked).toHaveBeenCalledTimes(2);
  pressLater();
  returnAfter(9);
  expect(asked).toHaveBeenCalledTimes(2);
  raiseAccountNumber();
  returnAfter(11);
  expect(asked).toHaveBeenCalledTimes(2);
});
