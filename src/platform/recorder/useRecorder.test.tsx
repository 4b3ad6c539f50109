/*
 * Runs the recorder hook against a fake device. `mockDevice` and `mockSteps` are shared by the
 * tests: the device and the file mocks log their calls in one list, so a test can check order and
 * count together. A run has to leave the device stopped, since a prepared one refuses the next
 * start.
 */
import { renderHook, waitFor } from '@testing-library/react-native';
import { useRecorder } from './useRecorder';

const mockSteps: string[] = [];
/** As on Android: whoever has prepared it must stop it first, also where another app held the microphone. */
const mockDevice = {
  uri: 'file:///voice.m4a',
  isPrepared: false,
  isTaken: false,
  async prepareToRecordAsync() {
    // The timer makes the start slow enough for a stop or an unmount to arrive in the middle of
    // it.
    await new Promise((resolve) => setTimeout(resolve));
    if (mockDevice.isPrepared) throw new Error('AudioRecorder has already been prepared');
    mockDevice.isPrepared = true;
  },
  record() {
    // `isPrepared` stays true here, so a later start fails at the check above unless `stop` ran in
    // between.
    if (mockDevice.isTaken) throw new Error('start failed');
    mockSteps.push('record');
  },
  async stop() {
    mockDevice.isPrepared = false;
    mockSteps.push('stop');
  },
};
jest.mock('expo-audio', () => ({
  RecordingPresets: {},
  setAudioModeAsync: async () => {},
  useAudioRecorder: () => mockDevice,
}));
jest.mock('../files/readFile', () => ({ readFile: async () => [mockSteps.push('read')] }));
jest.mock('../files/deleteFile', () => ({ deleteFile: async () => mockSteps.push('delete') }));

test.each(['is stopped', 'loses its screen'])(
  'a recorder that %s during a slow start ends and leaves no file',
  async (how) => {
    mockSteps.length = 0;
    const { result, unmount } = renderHook(useRecorder);
    void result.current.start();
    void result.current.start();
    if (how === 'is stopped') expect(await result.current.stop()).toMatchObject({ mimeType: 'audio/m4a' });
    // After a stop, the discard on unmount finds nothing running and adds no step.
    unmount();
    await waitFor(() => expect(mockSteps).toEqual(['record', 'stop', 'read', 'delete']));
  },
);

test('a microphone that was in use by another app can be used afterwards', async () => {
  const { result } = renderHook(useRecorder);
  mockDevice.isTaken = true;
  await expect(result.current.start()).rejects.toThrow('start failed');
  mockDevice.isTaken = false;
  await result.current.start();
  expect(await result.current.stop()).toMatchObject({ mimeType: 'audio/m4a' });
});
