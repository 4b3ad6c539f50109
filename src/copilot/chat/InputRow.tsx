/*
 * Fits the shared `MessageInput` with the chat's colours and labels, while the draft and its
 * sending stay with the caller. The return key and the send button both call `onSend`, and `busy`
 * locks the field and the microphone.
 */
import { IconButton } from '@/ui/buttons/IconButton';
import { MessageInput } from '@/ui/fields/MessageInput';
import { night } from '../night';

/**
 * Made once outside the component, so each render passes the same object.
 */
const COLORS = {
  text: night.bright,
  hint: night.muted,
  field: night.card,
  edge: night.line,
  send: night.accentFill,
};

interface InputRowProps {
  text: string;
  busy: boolean;
  onChange: (text: string) => void;
  onSend: () => void;
  onMicPress?: () => void;
}

export const InputRow = ({ text, busy, onChange, onSend, onMicPress }: InputRowProps) => (
  <MessageInput
    placeholder="Ask VORKA anything…"
    returnKeyType="send"
    colors={COLORS}
    value={text}
    busy={busy}
    editable={!busy}
    sendLabel="Send"
    before={
      onMicPress && (
        <IconButton
          look="veiled"
          icon="mic"
          label="Ask by voice"
          color={night.accent}
          disabled={busy}
          onPress={onMicPress}
        />
      )
    }
    onChangeText={onChange}
    onSubmitEditing={onSend}
    onSend={onSend}
  />
);
