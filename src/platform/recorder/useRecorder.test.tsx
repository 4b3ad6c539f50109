import { renderHook, waitFor } from '@testing-library/react-native';
import { useRecorder } from './useRecorder';

const mockSteps: string[] = [];
const mockDevice = {
  uri: 'file:///voice.m4a',
  prepareToRecordAsync: () => new Promise((resolve) => setTimeout(resolve)),
  record: () => mockSteps.push('record'),
  stop: async () => mockSteps.push('stop'),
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
    unmount();
    await waitFor(() => expect(mockSteps).toEqual(['record', 'stop', 'read', 'delete']));
  },
);
