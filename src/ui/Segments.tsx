/*
 * Draws a row of equal segments and reports the one pressed. It holds no state: the parent passes
 * the value that holds and must change it after `onSelect`, or the highlight stays where it was.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from './chosenState';
import { theme } from './theme';

/**
 * Values double as React keys, so they must be unique. With `selected` null no segment is filled.
 */
interface SegmentsProps<Value> {
  options: readonly { label: string; value: Value }[];
  selected: Value | null;
  onSelect: (value: Value) => void;
  /** Fills the one that holds. */
  color?: string;
}

/** A few choices side by side, of which one holds. */
export function Segments<Value extends string | number>({
  options,
  selected,
  onSelect,
  color = theme.colors.brand.primary,
}: SegmentsProps<Value>) {
  return (
    <View style={styles.row}>
      {options.map(({ label, value }) => {
        // Compared strictly: the number 1 does not match the text '1'.
        const active = value === selected;
        // The active segment stays pressable, so `onSelect` can also deliver the value that
        // already holds.
        return (
          <Pressable
            key={value}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...chosenState(active)}
            onPress={() => onSelect(value)}
            style={[styles.segment, active && { backgroundColor: color }]}
          >
            <Text numberOfLines={1} style={[styles.label, active && styles.activeLabel]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * `flex: 1` gives segments the same width whatever their labels; a long label is cut to one line.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    padding: 4,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.card,
  },
  segment: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 40,
    borderRadius: 9,
  },
  label: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  activeLabel: { color: theme.colors.text.inverse },
});
