import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { Suggestion } from '../answer/Suggestion';
import { MarkdownText } from '../markdown/MarkdownText';
import { NightModal } from '../NightModal';
import { night } from '../night';
import { StatusLine } from '../StatusLine';
import type { VoiceState } from './useCopilotVoiceAsk';

interface VoiceAskOverlayProps extends VoiceState {
  onDismiss: () => void;
  onOpenAssistant: () => void;
}

/** A spoken question and its answer, on a card above the screen where it was asked. */
export function VoiceAskOverlay({
  phase,
  transcript,
  answer,
  status,
  error,
  onDismiss,
  onOpenAssistant,
}: VoiceAskOverlayProps) {
  return (
    <NightModal animationType="fade" blur={50} onClose={onDismiss}>
      <View style={styles.frame}>
        <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={onDismiss} />
        <View style={styles.card}>
          <View style={styles.head}>
            <Ionicons name="sparkles" size={18} color={night.accent} />
            <Text accessibilityRole="header" style={styles.title}>
              VORKA Copilot
            </Text>
            <IconButton look="veiled" icon="close" label="Close" onPress={onDismiss} />
          </View>
          {phase === 'transcribing' && <StatusLine text="Transcribing…" />}
          {transcript ? (
            <Text numberOfLines={3} style={styles.transcript}>
              “{transcript}”
            </Text>
          ) : null}
          {error && (
            <Text accessibilityRole="alert" style={styles.error}>
              {error}
            </Text>
          )}
          {!error && phase !== 'transcribing' && (
            <>
              <ScrollView style={styles.answer}>
                <MarkdownText>{answer || (phase === 'answering' ? '…' : '')}</MarkdownText>
              </ScrollView>
              {status && <StatusLine text={status} />}
            </>
          )}
          <Suggestion icon="expand-outline" text="Open Copilot" onPress={onOpenAssistant} />
        </View>
      </View>
    </NightModal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 20 },
  card: {
    width: '100%',
    maxWidth: 480,
    maxHeight: '70%',
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderRadius: 20,
    borderColor: night.line,
    backgroundColor: night.ground,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontSize: 16, fontWeight: '700', color: night.bright },
  transcript: { flexShrink: 0, fontSize: 14, fontStyle: 'italic', color: night.muted },
  error: { fontSize: 14, color: night.bad },
  answer: {
    flexGrow: 0,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: night.line,
  },
});
