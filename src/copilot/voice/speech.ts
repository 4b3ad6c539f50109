import { supabase } from '@/app/backend/client';
import { requestJson } from '@/app/backend/jsonRequest';
import { withTimeout } from '@/app/backend/requests';
import { setting } from '@/app/settings';
import { askForMicrophone, type Recorder } from '@/platform/recorder/useRecorder';

const ensureMicPermission = async () => (await askForMicrophone()) === 'granted';

/**
 * Asks for the microphone and starts recording. Answers whether the recorder runs: the user can let go of the button while the
 * system still asks for the permission, so `isWanted` is checked after each wait.
 */
export async function startRecording(recorder: Recorder, isWanted: () => boolean): Promise<boolean> {
  if (!(await ensureMicPermission())) throw new Error('Microphone permission is needed for voice.');
  if (!isWanted()) return false;
  await recorder.start();
  if (isWanted()) return true;
  await recorder.discard();
  return false;
}

interface Transcription {
  results?: { channels?: { alternatives?: { transcript?: unknown }[] }[] };
}

/** The words that were recorded. Fails with a text for the user. */
export async function stopAndTranscribe(recorder: Recorder): Promise<string> {
  const recording = await recorder.stop();
  if (!recording) throw new Error('recording produced no file');
  const { data, error } = await withTimeout(
    supabase.functions.invoke<{ access_token?: string }>('deepgram-token', { body: {} }),
    15_000,
    'deepgram-token',
  );
  if (error) throw error;
  if (!data?.access_token) throw new Error('could not get a transcription token');

  const { ok, status, body } = await requestJson<Transcription>(
    `${setting('speechUrl')}/v1/listen?model=nova-2&smart_format=true`,
    {
      method: 'POST',
      headers: { Authorization: `Bearer ${data.access_token}`, 'Content-Type': recording.mimeType },
      body: recording.bytes,
    },
    20_000,
    'deepgram transcribe',
  );
  if (!ok) throw new Error(`transcription failed (${status})`);
  const transcript = body.results?.channels?.[0]?.alternatives?.[0]?.transcript;
  if (typeof transcript !== 'string' || !transcript.trim()) throw new Error('did not catch that — try again');
  return transcript.trim();
}
