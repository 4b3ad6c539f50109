/*
 * A rounded chip that shows a label in a given colour and acts as a button when it has onPress.
 * Being chosen swaps the colours: the chip is filled with its colour and the contents turn to the
 * inverse one. While busy it ignores presses and lays a spinner over its hidden contents, so its
 * size doesn't change.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import { theme } from '@/ui/theme';
import { looks } from '../looks';

interface ChipProps {
  label: string;
  color: string;
  /** Filled, with a tick. */
  chosen: boolean;
  /** Ends with a lock. */
  locked?: boolean;
  /**
   * Disables the whole Pressable, long presses included.
   */
  busy?: boolean;
  /** Without it the chip only shows. */
  onPress?: () => void;
  /**
   * Has an effect only next to onPress, without which the chip is disabled.
   */
  onLongPress?: () => void;
}

export function Chip({ label, color, chosen, locked, busy, onPress, onLongPress }: ChipProps) {
  // Shared by the tick, label, lock and spinner, so that they all stand out from the fill.
  const ink = chosen ? theme.colors.text.inverse : color;
  return (
    <Pressable
      {...(onPress && { accessibilityRole: 'button', accessibilityLabel: label, ...chosenState(chosen) })}
      aria-busy={busy}
      disabled={!onPress || busy}
      onPress={onPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [
        styles.chip,
        { borderColor: color },
        chosen && { backgroundColor: color },
        pressed && looks.pressed,
      ]}
    >
      {chosen && <Ionicons name="checkmark" size={14} color={ink} style={busy && styles.unseen} />}
      <Text style={[looks.label, styles.label, { color: ink }, busy && styles.unseen]}>{label}</Text>
      {locked && <Ionicons name="lock-closed" size={11} color={ink} style={busy && styles.unseen} />}
      {busy && <ActivityIndicator size="small" color={ink} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

/**
 * The radius is half the minimum height, which makes the ends of a one-line chip semicircles. The
 * label may shrink, so a long one stays within the full width.
 */
const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 36,
    maxWidth: '100%',
    paddingHorizontal: 12,
    borderRadius: 18,
    borderWidth: 1.5,
  },
  label: { flexShrink: 1 },
  // Keeps its room under the spinner, so that the other chips stay under the finger.
  unseen: { opacity: 0 },
});
