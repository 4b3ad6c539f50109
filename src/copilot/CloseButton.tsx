/*
 * Draws a round close button in the night colours. The icon has no text, so the label names it for
 * screen readers, and `hitSlop` widens the 36-point disc to a touch area of 48.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { night } from './night';

export function CloseButton({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="Close"
      hitSlop={6}
      style={styles.disc}
      onPress={onPress}
    >
      <Ionicons name="close" size={20} color={night.text} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  disc: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: night.card,
  },
});
