/*
 * Draws the state of useDictation over the sheet and holds none of its own. It shows an error
 * banner, nothing at all, or a full cover with the stop button or a spinner; presses go back to
 * the hook.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';
import { night } from '../night';
import type { useDictation } from './useDictation';

/** Covers the sheet while it listens, and tells what went wrong afterwards. */
export function DictationLayer({
  recording,
  transcribing,
  error,
  stop,
  clearError,
}: ReturnType<typeof useDictation>) {
  // Comes before the check on recording: after a failed start nothing is being recorded, and that
  // check would hide the message.
  if (error)
    return (
      <Pressable accessibilityRole="alert" style={styles.banner} onPress={clearError}>
        <Text style={styles.error}>{error}</Text>
      </Pressable>
    );
  if (!recording) return null;
  // Recording stays true until the transcription is over, so the cover remains and only swaps the
  // button for the spinner, which leaves nothing to tap twice.
  return (
    <View style={styles.layer}>
      <Text style={styles.title}>{transcribing ? 'Transcribing…' : 'Listening…'}</Text>
      {transcribing ? (
        <ActivityIndicator size="large" color={night.accent} style={styles.place} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Stop"
          style={[styles.place, styles.stop]}
          onPress={() => void stop()}
        >
          <Ionicons name="stop" size={30} color={night.bright} />
        </Pressable>
      )}
    </View>
  );
}

const { danger } = theme.colors.semantic;

/**
 * Spinner and button share a square of 76, so nothing jumps at the swap; the radius of 38 is half
 * of that and makes the button round.
 */
const styles = StyleSheet.create({
  banner: {
    position: 'absolute',
    left: 20,
    right: 20,
    bottom: 90,
    padding: 12,
    borderRadius: 12,
    backgroundColor: danger,
  },
  error: { fontSize: 14, textAlign: 'center', color: night.bright },
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    backgroundColor: 'rgba(10, 14, 30, 0.96)',
  },
  title: { fontSize: 20, fontWeight: '600', color: night.bright },
  place: { width: 76, height: 76, alignItems: 'center', justifyContent: 'center' },
  stop: { borderRadius: 38, backgroundColor: danger },
});
