/*
 * Joins the recorder to the speech functions and keeps what the sheet shows of it. Start and stop
 * each check the recording flag, so a call at the wrong time does nothing.
 */
import { useEffect, useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useRecorder } from '@/platform/recorder/useRecorder';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Transcript } from '../chat/CopilotChat';
import { startRecording, stopAndTranscribe } from '../voice/speech';

/** Dictation: one tap starts it, the next stops it and answers the words. A recording is discarded when the component goes away. */
export function useDictation() {
  const recorder = useRecorder();
  const [recording, setRecording] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [transcript, setTranscript] = useState<Transcript | null>(null);
  const isShown = useRef(true);
  useEffect(() => {
    // Set again here because React's Strict Mode runs the cleanup and then the effect once more in
    // development; the flag would otherwise stay false.
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const [start] = useSingleRun(async () => {
    if (recording) return;
    setError(null);
    try {
      setRecording(await startRecording(recorder, () => isShown.current));
    } catch (failure) {
      setError(messageOf(failure));
    }
  });

  const [stop, transcribing] = useSingleRun(async () => {
    if (!recording) return;
    try {
      // The time sets apart two dictations of the same words.
      setTranscript({ text: await stopAndTranscribe(recorder), nonce: Date.now() });
    } catch (failure) {
      setError(messageOf(failure));
    }
    // Comes after the catch, so the cover also goes away when transcription fails.
    setRecording(false);
  });

  return { recording, transcribing, transcript, error, start, stop, clearError: () => setError(null) };
}
