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

/** One conversation, one question at a time. Nothing of it is stored. */
export function useConversation() {
  const [sessionId] = useState(() => `sess_m_${Date.now().toString(36)}`);
  const [messages, setMessages] = useState<CopilotChatMessage[]>([]);
  /** Set for as long as an answer runs. */
  const [status, setStatus] = useState<string | null>(null);
  const isBusy = useRef(false);

  /** Answers whether the question was taken. */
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
