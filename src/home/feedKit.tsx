/*
 * Provides the text line, button and chip from which feed cards and screens are put together. Line
 * draws nothing for empty content, so callers can hand it optional values without testing them
 * first. The button writes its label through Line, while the chip uses a plain Text. Both build on
 * the shared style objects near the end and take their colours from feedTheme.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { slopFor } from '@/ui/buttons/touch';
import { chosenState } from '@/ui/chosenState';
import type { IconName } from '@/ui/iconName';
import { feedColors, feedLayout, feedText } from './feedTheme';

interface LineProps {
  style: StyleProp<TextStyle>;
  /** One by default; 0 for as many as it takes. */
  lines?: number;
  /** For an amount, which shrinks where a word would be cut. */
  fit?: boolean;
  /**
   * Null and false are admitted so that a caller can write a condition in place of the text.
   */
  children?: string | number | null | false;
}

/** A text that takes no room when it has nothing to say. */
export function Line({ style, lines = 1, fit, children }: LineProps) {
  // Zero is falsy but is still a figure to show, so it is let through: 0 draws "0", while an empty
  // string, null or false draws nothing.
  if (!children && children !== 0) return null;
  // With fit the lines setting is ignored, and the template makes a string of a number.
  if (fit) return <FittedText style={style}>{`${children}`}</FittedText>;
  return (
    <Text numberOfLines={lines || undefined} style={style}>
      {children}
    </Text>
  );
}

interface FeedButtonProps {
  label: string;
  icon?: IconName;
  /**
   * Besides adding the arrow, this holds the label to one line instead of two.
   */
  arrow?: boolean;
  quiet?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
}

/**
 * In the style array later entries win: quiet replaces the filled colours, and the caller's style
 * comes last, so it can override everything before it.
 */
export function FeedButton({ label, icon, arrow, quiet, style, onPress }: FeedButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.button, quiet && styles.quiet, pressed && styles.pressed, style]}
    >
      {icon && <Ionicons name={icon} size={17} color={feedColors.ctaOnAccent} />}
      <Line
        lines={arrow ? 1 : 2}
        style={[feedText.strong, feedText.centred, feedLayout.shrink, styles.label]}
      >
        {label}
      </Line>
      {arrow && <Ionicons name="arrow-forward" size={17} color={feedColors.ctaOnAccent} />}
    </Pressable>
  );
}

interface FeedChipProps {
  label: string;
  spoken?: string;
  icon?: IconName;
  /** Follows the label. */
  chevron?: IconName;
  /**
   * Leave it out for a chip that is not a choice: false is still announced as an unselected state,
   * undefined announces none.
   */
  chosen?: boolean;
  onPress: () => void;
}

/**
 * The 32 given to slopFor repeats the chip's minHeight in the styles; change the two together.
 */
export function FeedChip({ label, spoken = label, icon, chevron, chosen, onPress }: FeedChipProps) {
  // Both icons and the label share this colour, so they switch together when the chip is chosen.
  const color = chosen ? feedColors.ctaOnAccent : feedColors.textSecondary;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken}
      {...(chosen !== undefined && chosenState(chosen))}
      hitSlop={slopFor(32)}
      onPress={onPress}
      style={[styles.chip, styles.quiet, chosen && styles.chosen]}
    >
      {icon && <Ionicons name={icon} size={14} color={color} />}
      <Text style={[styles.chipText, { color }]}>{label}</Text>
      {chevron && <Ionicons name={chevron} size={14} color={color} />}
    </Pressable>
  );
}

/**
 * Without "as const" the values would widen to string once spread, and the style types accept only
 * the literal words.
 */
const control = {
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  borderWidth: 1,
} as const;
/**
 * Shared by the normal button and the chosen chip. The chip lists chosen after quiet, so these
 * colours replace the quiet ones.
 */
const filled = { borderColor: feedColors.ctaBorder, backgroundColor: feedColors.ctaBackground };

const styles = StyleSheet.create({
  button: { ...control, ...filled, gap: 8, minHeight: 46, paddingHorizontal: 18, borderRadius: 14 },
  quiet: { borderColor: feedColors.border, backgroundColor: feedColors.elevated },
  chosen: filled,
  pressed: { opacity: 0.75 },
  label: { color: feedColors.ctaOnAccent },
  chip: { ...control, gap: 5, minHeight: 32, paddingHorizontal: 12, borderRadius: 16 },
  chipText: { fontSize: 12.5, fontWeight: '600' },
});
