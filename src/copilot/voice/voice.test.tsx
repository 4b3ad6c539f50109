import { act, renderHook } from '@testing-library/react-native';
import { useDictation } from '../sheet/useDictation';
import { askQuestion } from '../stream/askQuestion';
import { useCopilotVoiceAsk } from './useCopilotVoiceAsk';

const mockRecorder = { start: jest.fn(async () => {}), discard: jest.fn(async () => {}) };
const mockWaits = { allow(_permission: string) {}, hear(_words: string) {}, fail(_error: Error) {} };
const mockCancel = jest.fn();
jest.mock('@/platform/recorder/useRecorder', () => ({
  useRecorder: () => mockRecorder,
  askForMicrophone: () => new Promise((allow) => Object.assign(mockWaits, { allow })),
}));
jest.mock('@/app/backend/client', () => ({}));
jest.mock('./speech', () => ({
  ...jest.requireActual('./speech'),
  stopAndTranscribe: () => new Promise((hear, fail) => Object.assign(mockWaits, { hear, fail })),
}));
jest.mock('../stream/askQuestion', () => ({ askQuestion: jest.fn(() => mockCancel) }));

beforeEach(() => jest.clearAllMocks());

/** Lets each step have its effects before the next. */
async function inTurn(...steps: (() => unknown)[]) {
  for (const step of steps) await act(async () => void step());
}

const allow = () => mockWaits.allow('granted');

test.each([
  ['its words', () => mockWaits.hear('Sales?')],
  ['a failure', () => mockWaits.fail(new Error('transcription failed (500)'))],
])('a question that was dismissed while it was transcribed does not come back with %s', async (_, arrive) => {
  const { result } = renderHook(useCopilotVoiceAsk);
  await inTurn(result.current.begin, allow, result.current.end);
  expect(result.current.phase).toBe('transcribing');
  await inTurn(result.current.dismiss, arrive);
  expect(result.current.phase).toBe('idle');
  expect(askQuestion).not.toHaveBeenCalled();
});

test('a release during the permission question records nothing, the next hold asks, and a sign-out ends its answer', async () => {
  const { result, unmount } = renderHook(useCopilotVoiceAsk);
  const { begin, end } = result.current;
  await inTurn(begin, end, allow);
  expect(mockRecorder.start).not.toHaveBeenCalled();
  await inTurn(begin, allow, end, () => mockWaits.hear('Sales?'));
  expect(result.current).toMatchObject({ phase: 'answering', transcript: 'Sales?' });
  const [, listener] = jest.mocked(askQuestion).mock.lastCall ?? [];
  await inTurn(() => listener?.onResponse?.({ narrative: 'Ten.' }));
  expect(result.current.answer).toBe('Ten.');
  unmount();
  expect(mockCancel).toHaveBeenCalled();
});

test('a dictation starts once, tells of a refused microphone, and does not start behind a closed sheet', async () => {
  const { result, unmount } = renderHook(useDictation);
  const { start } = result.current;
  await inTurn(start, start, () => mockWaits.allow('refused'));
  expect(result.current.error).toBe('Microphone permission is needed for voice.');
  await inTurn(start, unmount, allow);
  expect(mockRecorder.start).not.toHaveBeenCalled();
});
