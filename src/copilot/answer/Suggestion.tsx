/*
 * Draws a rounded chip with an optional icon that fades while it is pressed. Follow-up questions,
 * suggested actions and the check of a metric share it.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { night } from '../night';

interface SuggestionProps {
  text: string;
  icon?: ComponentProps<typeof Ionicons>['name'];
  /**
   * Replaces `text` for screen readers where the visible word says too little, as "Verify this
   * number" does for "Verify".
   */
  accessibilityLabel?: string;
  onPress: () => void;
}

export function Suggestion({ text, icon, accessibilityLabel = text, onPress }: SuggestionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      hitSlop={6}
      style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
      onPress={onPress}
    >
      {icon && <Ionicons name={icon} size={14} color={night.accent} />}
      <Text style={styles.text}>{text}</Text>
    </Pressable>
  );
}

/**
 * `maxWidth` and the shrinking text keep a long suggestion inside its parent, where it wraps.
 * `alignSelf` keeps a short one from stretching across a column.
 */
const styles = StyleSheet.create({
  chip: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 16,
    backgroundColor: night.accentVeil,
  },
  pressed: { opacity: 0.6 },
  text: { flexShrink: 1, fontSize: 13, fontWeight: '600', color: '#C7D2FE' },
});
