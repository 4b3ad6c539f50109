import { withTimeout } from '@/app/backend/requests';
import { cognitoGetSession } from '@/app/signin/identity';
import { type CopilotStreamEvent, type GatewayRequest, streamZEQQuery } from './gateway';

const UNREACHABLE = 'Could not reach the assistant — check your connection.';

interface AnswerListener {
  onText(piece: string): void;
  /** What the assistant is doing now. */
  onStatus(status: string): void;
  /** The final answer, as it came. */
  onResponse?(response: unknown): void;
  /** In words for the user. */
  onFailure(text: string): void;
  /** Once, last, however it went. */
  onEnd(): void;
}

const words = (value: unknown) => (typeof value === 'string' ? value : '');

/** Asks as the signed-in employee. The answered function ends the question at any stage, and nothing more is told. */
export function askQuestion(question: Omit<GatewayRequest, 'idToken'>, listener: AnswerListener): () => void {
  let isCancelled = false;
  let isFinished = false;
  let cancelStream = () => {};

  function end(failure?: string) {
    if (isCancelled) return;
    if (failure) listener.onFailure(failure);
    listener.onEnd();
  }

  function take({ type, data }: CopilotStreamEvent) {
    isFinished ||= type === 'complete' || type === 'error';
    const [text, status] = [words(data?.text), words(data?.step?.description)];
    if (type === 'answer_chunk' && text) listener.onText(text);
    if (type === 'reasoning_step' && status) listener.onStatus(status);
    if (type === 'complete') listener.onResponse?.(data?.response);
    if (type === 'error') listener.onFailure(words(data?.message) || 'Something went wrong.');
  }

  withTimeout(cognitoGetSession()).then(
    (session) => {
      const idToken = session?.getIdToken().getJwtToken();
      if (isCancelled || !idToken) return end('Please sign in again.');
      cancelStream = streamZEQQuery(
        { idToken, ...question },
        take,
        () => end(isFinished ? undefined : 'The connection closed before the answer finished.'),
        () => end(UNREACHABLE),
      );
    },
    () => end(UNREACHABLE),
  );

  return () => {
    isCancelled = true;
    cancelStream();
  };
}
