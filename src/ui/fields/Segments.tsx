import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '../chosenState';
import { theme } from '../theme';

interface SegmentsProps<Value> {
  /** A `wide` one gets more room than the others. */
  options: readonly { label: string; value: Value; wide?: boolean }[];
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
      {options.map(({ label, value, wide }) => {
        const active = value === selected;
        return (
          <Pressable
            key={value}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...chosenState(active)}
            onPress={() => onSelect(value)}
            style={[styles.segment, wide && styles.wide, active && { backgroundColor: color }]}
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
  wide: { flex: 1.5 },
  label: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  activeLabel: { color: theme.colors.text.inverse },
});
