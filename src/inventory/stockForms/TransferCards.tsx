/*
 * Draws the parts of the transfer form that show warehouses: a row of chips to choose from, a
 * strip with the two ends, and a summary. None of them holds state: values come in as props, and a
 * tapped chip goes back to the parent as a warehouse id. The strip gets two flags only, so it
 * tells whether an end is chosen, not which warehouse it is.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Fact } from '@/ui/cards/Fact';
import { IconTile } from '@/ui/cards/IconTile';
import { Chip, PALE_GREEN } from '@/ui/fields/Chip';
import type { IconName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { colors, spacing } from '@/ui/theme';
import { inventoryStyles } from '../inventoryStyles';

interface WarehousePickerProps {
  label: string;
  warehouses: readonly { id: string; name: string }[];
  value?: string;
  onSelect: (warehouseId: string) => void;
  /**
   * The warehouse chosen at the other end. While it is undefined no id equals it, and the whole
   * list is shown.
   */
  excludeId?: string;
  /** The product's units in a warehouse, where they are to be shown and are known. */
  unitsIn?: (warehouseId: string) => number;
}

/**
 * Without `unitsIn` the chips have no detail line, so unknown stock isn't shown as "0 units". The
 * "handled" setting lets the first tap choose a chip while the keyboard is open, instead of only
 * closing the keyboard.
 */
export const WarehousePicker = ({
  label,
  warehouses,
  value,
  onSelect,
  excludeId,
  unitsIn,
}: WarehousePickerProps) => (
  <View role="group" aria-label={label} style={styles.picker}>
    <Text style={styles.caption}>{label}</Text>
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.toTheEdges}
      contentContainerStyle={styles.chips}
    >
      {warehouses
        .filter(({ id }) => id !== excludeId)
        .map(({ id, name }) => (
          <Chip
            key={id}
            label={name}
            detail={unitsIn && `${unitsIn(id)} units`}
            icon={id === value ? 'radio-button-on' : 'radio-button-off'}
            {...PALE_GREEN}
            chosen={id === value}
            onPress={() => onSelect(id)}
          />
        ))}
    </ScrollView>
  </View>
);

/** Shows which of the two ends are chosen. */
export const FromTo = ({ hasSource, hasDestination }: { hasSource: boolean; hasDestination: boolean }) => (
  <View style={styles.strip}>
    <End label="From" icon="arrow-up" color={hasSource ? colors.semantic.warning : undefined} />
    <Ionicons name="arrow-forward" size={20} color={onGround.hint} />
    <End label="To" icon="arrow-down" color={hasDestination ? colors.semantic.success : undefined} />
  </View>
);

/**
 * `color` also tells whether the end is chosen: without it the icon is drawn in the hint colour on
 * the veil, with it in that colour on white.
 */
const End = ({ label, icon, color }: { label: string; icon: IconName; color?: string }) => (
  <View style={inventoryStyles.row}>
    <IconTile
      round
      icon={icon}
      size={36}
      color={color ?? onGround.hint}
      background={color ? colors.neutral.white : onGround.veil}
    />
    <Text style={styles.caption}>{label}</Text>
  </View>
);

/**
 * The rows keep the order in which the caller wrote the keys. A key is both the label and the test
 * for the highlight, so renaming `Quantity` in the caller would lose its colour.
 */
export const TransferSummary = ({ lines }: { lines: Record<string, string | undefined> }) => (
  <DetailCard title="Transfer Summary">
    {Object.entries(lines).map(([label, value]) => (
      <Fact
        key={label}
        label={`${label}:`}
        value={value}
        color={label === 'Quantity' ? colors.brand.primary : undefined}
      />
    ))}
  </DetailCard>
);

/**
 * The negative margin of `toTheEdges` and the padding of `chips` use the same spacing and must
 * change together. The row then reaches further out on both sides, while its first chip stays in
 * line with the caption.
 */
const styles = StyleSheet.create({
  picker: { gap: 6 },
  // So that the next warehouse shows at the edge.
  toTheEdges: { marginHorizontal: -spacing.md },
  chips: { ...inventoryStyles.row, paddingHorizontal: spacing.md },
  caption: { fontSize: 14, fontWeight: '600', color: onGround.hint },
  strip: { ...inventoryStyles.row, justifyContent: 'center', gap: 20 },
});
