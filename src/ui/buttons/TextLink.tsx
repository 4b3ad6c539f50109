/*
 * Draws a short text with an optional icon on either side, all in one colour, that can be pressed
 * as a button. The touch area reaches beyond the words, and `onPress` is called without the press
 * event.
 */
import { Pressable, type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { colors, fontSize, fontWeight } from '../theme';
import { slopFor, touch } from './touch';

/**
 * Serves as the text's line height and as the size given to `slopFor`, so the two stay in step:
 * (44 - 20) / 2 adds 12 on each side.
 */
const LINE = 20;

interface TextLinkProps {
  title: string;
  /** For a screen reader, where the title alone says too little. */
  label?: string;
  onPress: () => void;
  icon?: GlyphName;
  iconAfter?: GlyphName;
  color?: string;
  disabled?: boolean;
  /**
   * Comes last in the style list, so it can override the link's layout and even its pressed or
   * disabled opacity.
   */
  style?: StyleProp<ViewStyle>;
}

/** A few words that can be pressed: "View all", "Retry". */
export const TextLink = ({
  title,
  label = title,
  onPress,
  icon,
  iconAfter,
  color = colors.brand.primary,
  disabled,
  style,
}: TextLinkProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    hitSlop={slopFor(LINE)}
    onPress={() => onPress()}
    style={({ pressed }) => [styles.link, pressed && touch.pressed, disabled && touch.disabled, style]}
  >
    {icon && <Glyph name={icon} size={16} color={color} />}
    <Text style={[styles.title, { color }]}>{title}</Text>
    {iconAfter && <Glyph name={iconAfter} size={16} color={color} />}
  </Pressable>
);

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: '100%' },
  title: { flexShrink: 1, fontSize: fontSize.sm, lineHeight: LINE, fontWeight: fontWeight.semibold },
});
