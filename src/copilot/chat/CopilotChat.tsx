/*
 * Joins the list of messages, the starter questions, the status line and the input row into one
 * chat. `useConversation` owns the messages and the status, while this component owns only the
 * draft, which comes from typing, from `initialInput` or from a dictated transcript. Starters,
 * follow-ups and the send button all ask through `onAsk`. The list scrolls to its end whenever its
 * content changes size.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { type OpenRoute, openInApp } from '@/app/navigation/openInApp';
import { look } from '../answer/blockStyles';
import { Suggestion } from '../answer/Suggestion';
import { StatusLine } from '../StatusLine';
import { Bubble } from './Bubble';
import { InputRow } from './InputRow';
import { useConversation } from './useConversation';

const STARTERS = ['What should I do now?', 'Show my pending approvals', 'Why is this order blocked?'];

/** A dictated question. The nonce is new each time, so that the same words can be dictated twice. */
export interface Transcript {
  text: string;
  nonce: number;
}

interface CopilotChatProps {
  /** Closes the sheet around the chat, before an answer's link opens a screen. Without it no such links are shown. */
  onClose?: () => void;
  initialInput?: string;
  pendingTranscript?: Transcript | null;
  onMicPress?: () => void;
}

export function CopilotChat({ onClose, initialInput = '', pendingTranscript, onMicPress }: CopilotChatProps) {
  const { messages, status, ask } = useConversation();
  const [input, setInput] = useState(initialInput);
  const list = useRef<ScrollView>(null);

  // A changed `initialInput` replaces the draft, even a half-typed one. The same text again does
  // not, since the effect runs only on a change.
  useEffect(() => setInput(initialInput), [initialInput]);
  const { text: dictated, nonce } = pendingTranscript ?? {};
  useEffect(() => {
    // Without a transcript the nonce is undefined and the draft stays; comparing with undefined
    // lets a nonce of 0 count.
    if (nonce !== undefined) setInput(dictated ?? '');
  }, [dictated, nonce]);

  // Clears the draft only when `ask` took the question, so one refused during a running answer
  // isn't lost. The callback keeps its identity, which the memoised bubbles need.
  const onAsk = useCallback((question: string) => void (ask(question) && setInput('')), [ask]);
  // Memoised for the bubbles' sake as well: it changes only with `onClose`.
  const onNavigate = useMemo<OpenRoute | undefined>(
    () =>
      onClose &&
      ((route, params) => {
        onClose();
        openInApp(route, params);
      }),
    [onClose],
  );

  return (
    <View style={styles.chat}>
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.messages}
        onContentSizeChange={() => list.current?.scrollToEnd({ animated: true })}
      >
        {messages.map((message) => (
          <Bubble key={message.id} message={message} onAsk={onAsk} onNavigate={onNavigate} />
        ))}
      </ScrollView>
      <View style={styles.foot}>
        {!messages.length && (
          <View style={look.wrap}>
            {STARTERS.map((question) => (
              <Suggestion key={question} text={question} onPress={() => onAsk(question)} />
            ))}
          </View>
        )}
        {status && <StatusLine text={status} />}
        <InputRow
          text={input}
          busy={!!status}
          onChange={setInput}
          onSend={() => onAsk(input)}
          onMicPress={onMicPress}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chat: { flex: 1, minHeight: '50%' },
  messages: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  foot: { gap: 10, paddingHorizontal: 16, paddingTop: 8 },
});
