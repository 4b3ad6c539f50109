import { useCallback, useRef, useState } from 'react';
import type { AnswerStructure } from '../answer/answerFormat';
import { readAnswer } from '../answer/readAnswer';
import { askQuestion } from '../stream/askQuestion';

export interface CopilotChatMessage {
  id: string;
  role: 'user' | 'assistant';
  text: string;
  at: number;
  streaming?: boolean;
  structured?: AnswerStructure;
  followUps?: string[];
  agentTitle?: string;
  error?: string;
}

/** The messages of one chat with the assistant. Only one question runs at a time, and nothing is stored. */
export function useConversation() {
  const [sessionId] = useState(() => `sess_m_${Date.now().toString(36)}`);
  const [messages, setMessages] = useState<CopilotChatMessage[]>([]);
  /** What the assistant is doing, while a question runs; else null. */
  const [status, setStatus] = useState<string | null>(null);
  const isBusy = useRef(false);

  /** Sends a question. Answers false when it is empty or another one still runs. */
  const ask = useCallback(
    (question: string) => {
      const query = question.trim();
      if (!query || isBusy.current) return false;
      isBusy.current = true;
      const at = Date.now();
      const id = `a_${at}`;
      const change = (update: (answer: CopilotChatMessage) => Partial<CopilotChatMessage>) =>
        setMessages((all) =>
          all.map((message) => (message.id === id ? { ...message, ...update(message) } : message)),
        );
      setMessages((all) => [
        ...all,
        { id: `u_${at}`, role: 'user', text: query, at },
        { id, role: 'assistant', text: '', at, streaming: true },
      ]);
      setStatus('Thinking…');
      askQuestion(
        { query, sessionId, context: { uiContext: { screen: 'copilot' } } },
        {
          onText: (piece) => change(({ text }) => ({ text: text + piece })),
          onStatus: setStatus,
          onResponse(response) {
            const { narrative, suggestedFollowUps: followUps, ...answer } = readAnswer(response);
            change(({ text }) => ({ ...answer, text: narrative ?? text, followUps, streaming: false }));
          },
          onFailure: (error) => change(() => ({ error, streaming: false })),
          onEnd() {
            isBusy.current = false;
            setStatus(null);
          },
        },
      );
      return true;
    },
    [sessionId],
  );

  return { messages, status, ask };
}
