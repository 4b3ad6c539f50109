import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { slopFor, touch } from '@/ui/buttons/touch';
import { cardStyles } from '@/ui/cards/cardStyles';
import { chosenState } from '@/ui/chosenState';
import { theme } from '@/ui/theme';

interface TagFaceProps {
  label: string;
  color: string;
  /** Filled, with a tick. */
  chosen: boolean;
  /** Ends with a lock. */
  locked?: boolean;
  busy?: boolean;
  /** Without it the chip only shows. */
  onPress?: () => void;
  onLongPress?: () => void;
}

/** A tag in its own colour, whether the supplier has it or not. */
export function TagFace({ label, color, chosen, locked, busy, onPress, onLongPress }: TagFaceProps) {
  const ink = chosen ? theme.colors.text.inverse : color;
  return (
    <Pressable
      {...(onPress && { accessibilityRole: 'button', accessibilityLabel: label, ...chosenState(chosen) })}
      hitSlop={slopFor(36)}
      aria-busy={busy}
      disabled={!onPress || busy}
      onPress={onPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [
        styles.chip,
        { borderColor: color },
        chosen && { backgroundColor: color },
        pressed && touch.pressed,
      ]}
    >
      {chosen && <Ionicons name="checkmark" size={14} color={ink} style={busy && styles.unseen} />}
      <Text style={[cardStyles.label, styles.label, { color: ink }, busy && styles.unseen]}>{label}</Text>
      {locked && <Ionicons name="lock-closed" size={11} color={ink} style={busy && styles.unseen} />}
      {busy && <ActivityIndicator size="small" color={ink} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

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
