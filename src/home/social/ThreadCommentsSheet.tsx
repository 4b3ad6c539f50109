/*
 * Shows the comments of one record in a bottom sheet, with the input for a new one below them. The
 * list reads through the query cache, while the input works on the shared draft, so the two meet
 * only in the subject. sendDraft writes its result to the cache under a key that begins with the
 * same question.
 */
import { useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { Avatar } from '@/ui/cards/Avatar';
import { useRead } from '@/ui/read/useRead';
import { FeedButton, Line } from '../feedKit';
import { feedColors, feedLayout, feedSolid, feedText } from '../feedTheme';
import { Composer } from './Composer';
import { commentsQuestion, readComments } from './comments';
import type { Subject } from './drafts';
import { relativeTime } from './relativeTime';

interface ThreadCommentsSheetProps extends Subject {
  visible: boolean;
  onClose: () => void;
  subjectLabel: string;
}

/** The comments of one record, which every post and story about it shares. */
export function ThreadCommentsSheet({
  visible,
  onClose,
  subjectLabel,
  subjectType,
  subjectId,
}: ThreadCommentsSheetProps) {
  // While hidden nothing below is mounted, so the comments aren't read until the sheet opens.
  if (!visible) return null;
  // This object is new on each render, but drafts are found by the text `type:id`, so the input
  // still gets the same draft.
  const subject = { subjectType, subjectId };
  return (
    <BottomSheet ground={feedSolid.card} onClose={onClose}>
      <SheetHead title="Comments" message={subjectLabel} onClose={onClose} />
      <Text style={[feedText.muted, styles.note]}>
        Comments are conversation, not the official record — they never change this subject's status, dates or
        totals.
      </Text>
      <Comments subject={subject} />
      <Composer subject={subject} />
    </BottomSheet>
  );
}

/**
 * The spinner shows during the first read and during a retry after a failure, but not while a list
 * that is already there is refreshed. After a failed refresh the old comments stay, with the
 * message and the retry button below them.
 */
function Comments({ subject }: { subject: Subject }) {
  // Used to jump to the end whenever the content changes its height, which brings a comment into
  // view that sendDraft has just added at the end.
  const list = useRef<ScrollView>(null);
  const { data, failed, reading, retry } = useRead({
    question: commentsQuestion(subject),
    // readComments throws when the service answers without `ok`, so that a refusal counts as a
    // failure and doesn't look like an empty list.
    read: () => readComments(subject),
    retries: 2,
  });
  return (
    <ScrollView
      ref={list}
      contentContainerStyle={styles.list}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={() => list.current?.scrollToEnd({ animated: false })}
    >
      {data?.map(({ id, author_name, created_at, content }) => (
        <View key={id} style={styles.comment}>
          <Avatar name={author_name} size={28} />
          <View style={feedLayout.fill}>
            <View style={feedLayout.row}>
              <Line style={[feedText.strong, feedLayout.shrink]}>{author_name}</Line>
              <Line style={feedText.muted}>{relativeTime(created_at)}</Line>
            </View>
            <Text style={feedText.body}>{content}</Text>
          </View>
        </View>
      ))}
      {reading && (!data || failed) && <ActivityIndicator color={feedColors.accent} />}
      {failed && !reading && (
        <>
          <Text style={[feedText.body, feedText.centred]}>Couldn't load the comments.</Text>
          <FeedButton quiet label="Try again" onPress={retry} />
        </>
      )}
      {!failed && data?.length === 0 && (
        <Text style={[feedText.body, feedText.centred]}>No comments yet.</Text>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  note: { fontStyle: 'italic' },
  list: { gap: 14, minHeight: 96, paddingVertical: 10, justifyContent: 'center' },
  comment: { flexDirection: 'row', gap: 10 },
});
