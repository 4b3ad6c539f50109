/*
 * Draws a row of joined buttons in which the chosen one is filled with colour. The caller keeps
 * the choice: a press only reports a value, and the fill moves when `selected` changes. Colours
 * are settled per option, falling back to the row's and then to the brand's.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { touch } from '../buttons/touch';
import { chosenState } from '../chosenState';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

interface SegmentsProps<Value> {
  /** An option's own colour goes before that of the row. */
  options: readonly { label: string; value: Value; icon?: GlyphName; color?: string }[];
  /**
   * Null leaves every segment unfilled.
   */
  selected: Value | null;
  /**
   * Also called for a press on the segment already chosen.
   */
  onSelect: (value: Value) => void;
  /** Fills the chosen one. */
  color?: string;
  disabled?: boolean;
}

/** A few choices side by side, of which one is chosen. Each takes what its label needs, and they share the rest. */
export function Segments<Value extends string | number>({
  options,
  selected,
  onSelect,
  color: usual = theme.colors.brand.primary,
  disabled,
}: SegmentsProps<Value>) {
  // When disabled, the row as a whole takes the faded look, while each button refuses presses by
  // itself.
  return (
    <View style={[styles.row, disabled && touch.pressed]}>
      {options.map(({ label, value, icon, color = usual }) => {
        const active = value === selected;
        const ink = active ? theme.colors.text.inverse : theme.colors.text.secondary;
        return (
          <Pressable
            key={value}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...chosenState(active)}
            disabled={disabled}
            hitSlop={{ top: RIM, bottom: RIM }}
            onPress={() => onSelect(value)}
            style={[styles.segment, active && { backgroundColor: color }]}
          >
            {icon && <Glyph name={icon} size={18} color={ink} />}
            <Text style={[styles.label, { color: ink }]}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Both the row's padding and the touch margin above and below each segment, so a press on the rim
 * still counts: 40 + 4 + 4 makes 48 high. The margin can't usefully be larger, since touches don't
 * reach beyond the parent. There is none at the sides, where the segments adjoin.
 */
const RIM = 4;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    padding: RIM,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.card,
  },
  segment: {
    flexGrow: 1,
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    minHeight: 40,
    paddingVertical: 4,
    paddingHorizontal: 2,
    borderRadius: 9,
  },
  label: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium, textAlign: 'center' },
});
