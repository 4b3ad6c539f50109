/*
 * Offers the two supplier types as a pair of buttons and maps a stored type to its label, icon and
 * colour. The caller holds the selection; a press only reports the value of the button.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { SupplierType } from '@/inventory/suppliers/supplierRecords';
import { chosenState } from '@/ui/chosenState';
import { theme } from '@/ui/theme';
import { type Kind, looks, PURPLE } from '../looks';

const { colors } = theme;
type TypeKind = Kind & { value: SupplierType };
const EXTERNAL: TypeKind = {
  value: 'external_vendor',
  label: 'External Vendor',
  icon: 'storefront-outline',
  color: colors.brand.primary,
};
const OWN: TypeKind = {
  value: 'internal_manufacturing',
  label: 'Own Manufacturing',
  icon: 'construct-outline',
  color: PURPLE,
};

/**
 * Anything but the manufacturing value counts as an external vendor, an empty or unknown string
 * included, so callers always get a label.
 */
export const typeOf = (stored: string) => (stored === OWN.value ? OWN : EXTERNAL);

interface TypeButtonsProps {
  selected: string;
  disabled: boolean;
  onSelect: (type: SupplierType) => void;
}

/**
 * `disabled` both dims the pair and blocks the presses. The selected button is also announced
 * through `chosenState`, so the choice isn't carried by colour alone.
 */
export const TypeButtons = ({ selected, disabled, onSelect }: TypeButtonsProps) => (
  <View style={[looks.pair, disabled && looks.pressed]}>
    {[EXTERNAL, OWN].map(({ value, label, icon, color }) => {
      // The selected button is filled with its type's colour, so icon and label switch to the
      // inverse ink to stay readable.
      const ink = value === selected ? colors.text.inverse : colors.text.secondary;
      return (
        <Pressable
          key={value}
          accessibilityRole="button"
          accessibilityLabel={label}
          {...chosenState(value === selected)}
          disabled={disabled}
          onPress={() => onSelect(value)}
          style={[styles.button, value === selected && { backgroundColor: color }]}
        >
          <Ionicons name={icon} size={20} color={ink} />
          <Text style={[looks.label, { color: ink, textAlign: 'center' }]}>{label}</Text>
        </Pressable>
      );
    })}
  </View>
);

/**
 * `flex: 1` gives both buttons equal width whatever the length of their labels.
 */
const styles = StyleSheet.create({
  button: {
    flex: 1,
    alignItems: 'center',
    gap: 4,
    paddingVertical: 10,
    borderRadius: theme.radius.md,
    backgroundColor: colors.neutral.card,
  },
});
