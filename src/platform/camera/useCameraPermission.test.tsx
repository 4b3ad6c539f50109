/*
 * Takes the hook through one story: refused, blocked, sent to the settings, granted on return.
 * Each step needs the state that the last one left.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { openSettings } from '../permissions/openSettings';
import { useCameraPermission } from './useCameraPermission';

/**
 * Jest lets a mock factory use an outer variable only when its name starts with `mock`. It is read
 * at each call, so the answer can change midway.
 */
let mockAnswer = 'refused';
jest.mock('./cameraPermission', () => ({
  askForCamera: async () => mockAnswer,
  cameraPermission: async () => mockAnswer,
}));
jest.mock('../permissions/openSettings', () => ({ openSettings: jest.fn() }));

test('a camera refused for good leads to the settings, and what is allowed there counts on return', async () => {
  const listen = jest.spyOn(AppState, 'addEventListener').mockReturnValue({ remove() {} });
  const { result } = renderHook(() => useCameraPermission({ askAtOnce: true }));
  await waitFor(() => expect(result.current.permission).toBe('refused'));

  mockAnswer = 'blocked';
  // The hook still held 'refused' here, so the settings stay shut; the next press finds 'blocked'
  // and opens them.
  await act(() => result.current.ask());
  expect(openSettings).not.toHaveBeenCalled();
  await act(() => result.current.ask());
  expect(openSettings).toHaveBeenCalledTimes(1);

  mockAnswer = 'granted';
  await act(async () => listen.mock.calls.at(-1)?.[1]('active'));
  expect(result.current.permission).toBe('granted');
});
