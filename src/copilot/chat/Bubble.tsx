/*
 * Draws one message of the chat, as a question on the right or as an answer built up in parts.
 * While an answer streams, only its text grows; blocks and follow-ups come with the final
 * response, and an error stands below whatever text has arrived. The memo compares props by
 * identity, so it helps only as long as the handlers and the unchanged message objects stay the
 * same between renders.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppSelector } from '@/app/store';
import type { AnswerHandlers } from '../answer/ActionsBlock';
import { AnswerIntro } from '../answer/AnswerIntro';
import { FollowUps } from '../answer/FollowUps';
import { StructuredAnswer } from '../answer/StructuredAnswer';
import { night } from '../night';
import { UserAvatar } from './UserAvatar';
import type { CopilotChatMessage } from './useConversation';

type BubbleProps = AnswerHandlers & { message: CopilotChatMessage };

/** One message. Memoised, so that only the growing answer is drawn again. */
export const Bubble = memo(function Bubble(props: BubbleProps) {
  return props.message.role === 'user' ? <Question {...props.message} /> : <Answer {...props} />;
});

/**
 * Reads the user from the store here and not in `Bubble`, so that a change of the user doesn't
 * draw the answers again.
 */
function Question({ text, at }: CopilotChatMessage) {
  const user = useAppSelector((state) => state.auth.user);
  return (
    <View style={styles.questionRow}>
      <View style={styles.question}>
        <Text style={styles.asked}>{text}</Text>
        <Text style={styles.time}>
          {new Date(at).toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}
        </Text>
      </View>
      <UserAvatar uri={user?.avatar} name={user?.name} />
    </View>
  );
}

function Answer({ message, onAsk, onNavigate }: BubbleProps) {
  const { text, streaming, structured, followUps, agentTitle, error } = message;
  // Before the first piece arrives the intro shows "…". If the question fails at that point,
  // `streaming` turns false with the text still empty, so the intro goes and the error stands
  // alone. An answer without blocks is held to 85 percent of the width.
  return (
    <View style={[styles.answer, !structured && styles.narrow]}>
      {text || streaming ? (
        <AnswerIntro agentTitle={agentTitle} headline={structured?.headline} narrative={text || '…'} />
      ) : null}
      {structured && <StructuredAnswer structured={structured} onAsk={onAsk} onNavigate={onNavigate} />}
      <FollowUps items={followUps} onAsk={onAsk} />
      {error && (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  questionRow: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
  question: {
    maxWidth: '80%',
    gap: 2,
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 16,
    backgroundColor: night.accentFill,
  },
  asked: { fontSize: 14, lineHeight: 20, color: night.bright },
  time: { fontSize: 11, textAlign: 'right', color: '#C7D2FE' },
  answer: { gap: 10, padding: 12, borderRadius: 16, backgroundColor: night.card },
  narrow: { maxWidth: '85%', alignSelf: 'flex-start' },
  error: { fontSize: 13, lineHeight: 18, color: night.bad },
});
