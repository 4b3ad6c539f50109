import { StyleSheet, View } from 'react-native';
import { Chip, type ChipColors, type ChipFace } from './Chip';

interface ChoiceChipsProps<Value> extends ChipColors {
  /** An option's own colours hold over those of the row. */
  options: readonly (ChipFace & { value: Value })[];
  selected: Value | null | undefined;
  /** Also told of a press on the chosen chip. */
  onSelect: (value: Value) => void;
  /** In two columns. */
  paired?: boolean;
}

/** Choices that wrap over as many rows as they need, of which one is chosen. */
export function ChoiceChips<Value extends string | number>({
  options,
  selected,
  onSelect,
  paired,
  ...colors
}: ChoiceChipsProps<Value>) {
  return (
    <View style={styles.chips}>
      {options.map(({ value, label, detail, icon, color = colors.color, soft = colors.soft }) => (
        <Chip
          key={value}
          {...{ label, detail, icon, color, soft }}
          chosen={value === selected}
          style={paired && styles.half}
          onPress={() => onSelect(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  half: { flexGrow: 1, flexBasis: '45%', minHeight: 44, paddingHorizontal: 6 },
});
