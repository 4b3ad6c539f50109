import { fetch } from 'expo/fetch';
import { setting } from '@/app/settings';

/** "answer_chunk", "reasoning_step", "agent_complete", "complete", "error", or a type that nobody here knows. */
export interface CopilotStreamEvent {
  type: string;
  data?: { text?: unknown; step?: { description?: unknown }; response?: unknown; message?: unknown } | null;
}

export interface GatewayRequest {
  idToken: string;
  query: string;
  sessionId: string;
  context?: object;
}

/**
 * Sends a question to the assistant and calls `onEvent` for each piece of the answer, without a time limit. At the end calls
 * `onComplete` or `onError`. The answered function cancels it; nothing is called after that.
 */
export function streamZEQQuery(
  { idToken, query, sessionId, context }: GatewayRequest,
  onEvent: (event: CopilotStreamEvent) => void,
  onComplete: () => void,
  onError: (error: unknown) => void,
): () => void {
  const ending = new AbortController();
  const { signal } = ending;

  async function read() {
    const reply = await fetch(`${setting('copilotGatewayUrl').replace(/\/$/, '')}/`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${idToken}` },
      body: JSON.stringify({ query, sessionId, context }),
      signal,
    });
    if (!reply.ok || !reply.body) throw new Error(`gateway ${reply.status}`);
    const reader = reply.body.getReader();
    const decoder = new TextDecoder();
    let unfinished = '';
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      const lines = (unfinished + decoder.decode(chunk.value, { stream: true })).split('\n');
      unfinished = lines.pop() ?? '';
      for (const event of lines.flatMap(eventIn)) {
        if (signal.aborted) return;
        try {
          onEvent(event);
        } catch {
          // An error in a listener must not end the rest of the answer.
        }
        if (event.type === 'complete') return void reader.cancel().catch(() => {});
      }
    }
  }

  read().then(
    () => signal.aborted || onComplete(),
    (error) => signal.aborted || onError(error),
  );
  return () => ending.abort();
}

function eventIn(line: string): CopilotStreamEvent[] {
  if (!line.startsWith('data: ')) return [];
  try {
    const event = JSON.parse(line.slice('data: '.length));
    return event && typeof event === 'object' ? [event] : [];
  } catch {
    return [];
  }
}
