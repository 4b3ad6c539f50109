import {
  type AudioRecorder,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
  useAudioRecorder,
} from 'expo-audio';
import { useEffect, useMemo } from 'react';
import { Platform } from 'react-native';
import { oneAtATime } from '@/app/backend/oneAtATime';
import { deleteFile } from '../files/deleteFile';
import { readFile } from '../files/readFile';
import { type Permission, permissionFrom } from '../permissions/permission';

interface Recording {
  bytes: Uint8Array<ArrayBuffer>;
  mimeType: string;
}

/** The calls run one after another, so that a stop during a slow start still ends the recording. */
export interface Recorder {
  start(): Promise<void>;
  /** What was recorded, or null when there is nothing. No file stays behind. */
  stop(): Promise<Recording | null>;
  /** Ends a recording that nobody wants; never fails. */
  discard(): Promise<void>;
}

export const askForMicrophone = async (): Promise<Permission> =>
  permissionFrom(await requestRecordingPermissionsAsync());

/** A recorder, on a phone and in a browser, that lets go of the microphone when its component goes. */
export function useRecorder(): Recorder {
  const device = useAudioRecorder(RecordingPresets.HIGH_QUALITY);
  const recorder = useMemo(() => recorderOn(device), [device]);
  useEffect(() => () => void recorder.discard(), [recorder]);
  return recorder;
}

function recorderOn(device: AudioRecorder): Recorder {
  let running = false;
  let file: string | null = null;

  const inTurn = oneAtATime();

  async function start() {
    if (running) return;
    await setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true });
    await device.prepareToRecordAsync();
    try {
      device.record();
    } catch (error) {
      // A phone's recorder can't be prepared again before it is stopped. Not waited for, since a browser's may not answer then.
      void device.stop().catch(() => {});
      throw error;
    }
    running = true;
    // Noted now, since a phone's recorder answers nothing once its component has gone.
    file = device.uri;
  }

  async function stop(): Promise<Recording | null> {
    if (!running) return null;
    running = false;
    try {
      await device.stop();
      file = device.uri;
      if (!file) return null;
      return { bytes: await readFile(file), mimeType: Platform.OS === 'web' ? 'audio/webm' : 'audio/m4a' };
    } finally {
      if (file) await deleteFile(file);
      await setAudioModeAsync({ allowsRecording: false });
    }
  }

  return {
    start: () => inTurn(start),
    stop: () => inTurn(stop),
    discard: async () => void (await inTurn(stop).catch(() => {})),
  };
}
