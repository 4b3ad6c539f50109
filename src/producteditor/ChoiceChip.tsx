/*
 * Draws a button with a label and an optional icon, whose colours follow `chosen`. It holds no
 * state: a press only calls `onPress`, and the parent has to pass the new `chosen` back.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import type { IconName } from '@/ui/iconName';
import { colors, radius } from '@/ui/theme';
import { looks } from './looks';

interface ChoiceChipProps {
  label: string;
  icon?: IconName;
  chosen: boolean;
  /** Fills the chosen one. */
  color?: string;
  onPress: () => void;
}

/** One of a few choices that share a row. */
export function ChoiceChip({ label, icon, chosen, color = colors.brand.primary, onPress }: ChoiceChipProps) {
  // Icon and label share this colour, so a `color` passed in must be readable behind inverse text.
  const ink = chosen ? colors.text.inverse : colors.text.secondary;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...chosenState(chosen)}
      onPress={onPress}
      style={[looks.row, styles.chip, chosen && { backgroundColor: color }]}
    >
      {icon && <Ionicons name={icon} size={16} color={ink} />}
      <Text style={[looks.label, { color: ink }]}>{label}</Text>
    </Pressable>
  );
}

/**
 * `flexGrow` lets the chips of a row divide its spare width. The card background shows until the
 * chosen fill, later in the style list, overrides it.
 */
const styles = StyleSheet.create({
  chip: {
    flexGrow: 1,
    justifyContent: 'center',
    minHeight: 42,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    backgroundColor: colors.neutral.card,
  },
});
