import { useCallback, useEffect, useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useRecorder } from '@/platform/recorder/useRecorder';
import { readAnswer } from '../answer/readAnswer';
import { askQuestion } from '../stream/askQuestion';
import { startRecording, stopAndTranscribe } from './speech';

export interface VoiceState {
  phase: 'idle' | 'listening' | 'transcribing' | 'answering' | 'done' | 'error';
  transcript: string;
  answer: string;
  status: string | null;
  error: string | null;
}

const IDLE: VoiceState = { phase: 'idle', transcript: '', answer: '', status: null, error: null };

/** One spoken question, from holding the button to closing the answer. Late results of an earlier one are dropped. */
interface Question {
  stage: 'starting' | 'recording' | 'asked';
  isHeld: boolean;
  cancel?: () => void;
}

/** A question that is spoken while the button is held, and answered on its release. */
export function useCopilotVoiceAsk() {
  const recorder = useRecorder();
  const [sessionId] = useState(() => `sess_va_${Date.now().toString(36)}`);
  const [state, setState] = useState(IDLE);
  const present = useRef<Question | null>(null);

  const show = (change: Partial<VoiceState>) => setState((shown) => ({ ...shown, ...change }));
  const fail = (error: string) => show({ phase: 'error', error, status: null });

  const dismiss = useCallback(() => {
    present.current?.cancel?.();
    present.current = null;
    setState(IDLE);
  }, []);
  useEffect(() => dismiss, [dismiss]);

  async function begin() {
    // Held again while the recorder is still starting: that start counts for this hold.
    if (present.current) {
      present.current.isHeld = true;
      return;
    }
    const question: Question = { stage: 'starting', isHeld: true };
    present.current = question;
    try {
      if (!(await startRecording(recorder, () => present.current === question && question.isHeld)))
        return dismiss();
      question.stage = 'recording';
      show({ phase: 'listening' });
    } catch (error) {
      fail(messageOf(error));
    }
  }

  async function end() {
    const question = present.current;
    if (question) question.isHeld = false;
    if (question?.stage !== 'recording') return;
    question.stage = 'asked';
    show({ phase: 'transcribing' });
    try {
      const transcript = await stopAndTranscribe(recorder);
      if (present.current !== question) return;
      show({ phase: 'answering', transcript });
      question.cancel = askQuestion(
        { query: transcript, sessionId },
        {
          onText: (piece) => setState((shown) => ({ ...shown, answer: shown.answer + piece })),
          onResponse: (response) =>
            setState((shown) => ({ ...shown, answer: shown.answer || readAnswer(response).narrative || '' })),
          onStatus: (status) => show({ status }),
          onFailure: fail,
          onEnd: () =>
            setState((shown) => ({ ...shown, status: null, phase: shown.error ? 'error' : 'done' })),
        },
      );
    } catch (error) {
      if (present.current === question) fail(messageOf(error));
    }
  }

  return { ...state, listening: state.phase === 'listening', begin, end, dismiss };
}
