/*
 * Draws a round icon button in a soft brand colour that dims while it is pressed. What a press
 * does is left to the caller's `onPress`.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import type { IconName } from '../iconName';
import { theme } from '../theme';

interface ContactButtonProps {
  /** What a screen reader says. */
  label: string;
  icon: IconName;
  color?: string;
  /**
   * Given to `Pressable` as it is, so the handler also receives the press event.
   */
  onPress: () => void;
}

/** Calls or writes to the person whose name stands beside it. */
export const ContactButton = ({
  label,
  icon,
  color = theme.colors.brand.primary,
  onPress,
}: ContactButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={4}
    onPress={onPress}
    style={({ pressed }) => [styles.button, pressed && styles.pressed]}
  >
    <Ionicons name={icon} size={18} color={color} />
  </Pressable>
);

/**
 * The circle of 44 and the `hitSlop` of 4 on each side make a touch area of 52.
 */
const styles = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  pressed: { opacity: 0.7 },
});
