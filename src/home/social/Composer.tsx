/*
 * Binds the comment input to the shared draft of a record: what is typed goes into the draft
 * store, and the store's new value comes back as the input's text. Sending passes only the
 * subject, since sendDraft reads the text from that same draft.
 */
import { MessageInput } from '@/ui/fields/MessageInput';
import { feedColors } from '../feedTheme';
import { sendDraft } from './comments';
import { changeDraft, type Subject, useDraft } from './drafts';

const COLORS = {
  text: feedColors.textPrimary,
  hint: feedColors.textMuted,
  field: feedColors.elevated,
  edge: feedColors.border,
  send: feedColors.ctaBackground,
};

export function Composer({ subject }: { subject: Subject }) {
  const { text, sending } = useDraft(subject);
  return (
    <MessageInput
      multiline
      accessibilityLabel="Comment"
      placeholder="Add a comment…"
      maxLength={2000}
      colors={COLORS}
      value={text}
      busy={sending}
      sendLabel="Send comment"
      onChangeText={(typed) => changeDraft(subject, { text: typed })}
      onSend={() => sendDraft(subject)}
    />
  );
}
