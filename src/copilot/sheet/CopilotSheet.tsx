/*
 * Lays out the assistant's sheet: a heading, the next actions, the chat, and the dictation layer
 * over them. The dictation state is held here because two children share it: the chat's microphone
 * starts it and receives the transcript, while the layer shows its progress and stops it. The
 * owner decides whether the sheet is visible; the sheet only asks to be closed.
 */
import { Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '@/ui/buttons/IconButton';
import { useLowerInset } from '@/ui/screen/useLowerInset';
import { VorkaMark } from '@/ui/VorkaMark';
import { look } from '../answer/blockStyles';
import { CopilotChat } from '../chat/CopilotChat';
import { NightModal } from '../NightModal';
import { night } from '../night';
import { DictationLayer } from './DictationLayer';
import { NextActions } from './NextActions';
import { useDictation } from './useDictation';

interface CopilotSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Typed into the chat's field, and not sent. */
  initialInput?: string;
}

export function CopilotSheet({ visible, onClose, initialInput }: CopilotSheetProps) {
  // Asks the keyboard to go first and closes a frame later, so that the two do not fall into the
  // same moment. The close button and the modal's own close request both come this way.
  const leave = () => {
    Keyboard.dismiss();
    requestAnimationFrame(onClose);
  };
  return (
    <NightModal visible={visible} animationType="slide" blur={60} onClose={leave}>
      {/* Removed as soon as the sheet begins to close, which ends the conversation and turns the microphone off. */}
      {visible && <Content initialInput={initialInput} onClose={onClose} onLeave={leave} />}
    </NightModal>
  );
}

/**
 * A component of its own, so that its hooks live only as long as the sheet is visible. Were the
 * dictation held in CopilotSheet, its state would outlast a close and turn up at the next opening.
 */
function Content({
  initialInput,
  onClose,
  onLeave,
}: Omit<CopilotSheetProps, 'visible'> & { onLeave: () => void }) {
  const { top } = useSafeAreaInsets();
  const bottom = useLowerInset();
  const dictation = useDictation();
  // The layer comes last and outside the padded column, so it is painted over everything and also
  // covers the insets. The 12 is added to the inset: a top inset of 47 gives a padding of 59.
  return (
    <>
      <View style={[styles.fills, styles.column, { paddingTop: top + 12, paddingBottom: bottom + 12 }]}>
        <View style={styles.head}>
          <VorkaMark height={40} />
          <View style={styles.fills}>
            <View style={look.row}>
              <Text accessibilityRole="header" style={styles.title}>
                VORKA Copilot
              </Text>
              <Text style={styles.beta}>Beta</Text>
            </View>
            <Text style={look.muted}>Your AI business partner</Text>
          </View>
          <IconButton look="veiled" icon="close" label="Close" onPress={onLeave} />
        </View>
        <ScrollView style={styles.actions} keyboardShouldPersistTaps="handled">
          <NextActions onClose={onClose} />
        </ScrollView>
        <CopilotChat
          initialInput={initialInput}
          pendingTranscript={dictation.transcript}
          onMicPress={() => void dictation.start()}
          onClose={onClose}
        />
      </View>
      <DictationLayer {...dictation} />
    </>
  );
}

/**
 * The column fills a phone's width but stops at 720: on a screen 1000 wide it is centred with 140
 * free on either side.
 */
const styles = StyleSheet.create({
  fills: { flex: 1 },
  column: { width: '100%', maxWidth: 720, alignSelf: 'center' },
  // Shrinks on a small phone or above the keyboard, so that the chat keeps its room.
  actions: { flexGrow: 0, flexShrink: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { fontSize: 18, fontWeight: '700', color: night.bright },
  beta: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    fontSize: 10,
    fontWeight: '700',
    color: night.accent,
    backgroundColor: night.accentVeil,
  },
});
