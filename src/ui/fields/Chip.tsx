import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { slopFor, touch } from '../buttons/touch';
import { chosenState } from '../chosenState';
import { Glyph, type GlyphName } from '../Glyph';
import { colors, fontSize, fontWeight } from '../theme';

const HEIGHT = 38;

export interface ChipColors {
  /** Fills a chosen chip; with `soft`, it is its edge and its text. */
  color?: string;
  /** A pale fill for a chosen chip. */
  soft?: string;
}

export const PALE_GREEN: ChipColors = { color: colors.brand.primaryDark, soft: colors.brand.primarySoft };

export interface ChipFace extends ChipColors {
  label: string;
  /** A second, smaller line. */
  detail?: string;
  icon?: GlyphName;
}

interface ChipProps extends ChipFace {
  chosen: boolean;
  onPress?: () => void;
  iconAfter?: GlyphName;
  /** For a screen reader, where the label does not say what a press does. */
  spoken?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Something that is chosen or not. Several of which one holds are `ChoiceChips`. */
export function Chip({
  label,
  detail,
  icon,
  iconAfter,
  spoken = detail ? `${label}, ${detail}` : label,
  color = colors.brand.primary,
  soft,
  chosen,
  disabled,
  style,
  onPress,
}: ChipProps) {
  const ink = chosen ? (soft ? color : colors.text.inverse) : colors.text.secondary;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken}
      {...chosenState(chosen)}
      disabled={disabled}
      hitSlop={slopFor(HEIGHT)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        chosen && { borderColor: color, backgroundColor: soft ?? color },
        pressed && touch.pressed,
        // What holds stays readable.
        disabled && !chosen && touch.disabled,
        style,
      ]}
    >
      {icon && <Glyph name={icon} size={16} color={ink} />}
      <View style={styles.texts}>
        <Text style={[styles.label, { color: ink }]}>{label}</Text>
        {detail ? <Text style={[styles.detail, { color: ink }]}>{detail}</Text> : null}
      </View>
      {iconAfter && <Glyph name={iconAfter} size={16} color={ink} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 44,
    maxWidth: '100%',
    minHeight: HEIGHT,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderWidth: 1.5,
    borderRadius: HEIGHT / 2,
    borderColor: colors.neutral.border,
    backgroundColor: colors.neutral.white,
  },
  texts: { flexShrink: 1 },
  label: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
  detail: { fontSize: fontSize.xs },
});
