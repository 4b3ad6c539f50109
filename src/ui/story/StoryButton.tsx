/*
 * Draws a round icon button that dims and takes no presses while it is disabled.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import type { IconName } from '../iconName';

interface StoryButtonProps {
  icon: IconName;
  /**
   * Never drawn: the button shows only its icon, so this is what a screen reader has to tell it
   * by.
   */
  label: string;
  disabled?: boolean;
  onPress: () => void;
}

/** A round button on a story's dark ground. */
export function StoryButton({ icon, label, disabled, onPress }: StoryButtonProps) {
  // The slop of 4 on each side widens the 36 point circle to a touch area of 44.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
    >
      <Ionicons name={icon} size={20} color="#FFFFFF" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
  disabled: { opacity: 0.35 },
});
