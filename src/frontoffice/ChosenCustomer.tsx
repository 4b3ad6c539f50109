/*
 * Shows a chosen person as a bar with the name, the phone and a button that clears the choice. It
 * keeps no state: the caller decides when it appears and drops the choice in onClear.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { theme } from '@/ui/theme';
import { common } from './commonStyles';

/** Stands in place of a search field once somebody is chosen. */
export function ChosenCustomer({
  name,
  phone,
  onClear,
}: {
  name: string;
  /**
   * Null, undefined and an empty string all leave the line out.
   */
  phone?: string | null;
  onClear: () => void;
}) {
  return (
    <View style={[common.row, styles.bar]}>
      <Ionicons name="person" size={18} color={theme.colors.brand.primaryDark} />
      <View style={common.fill}>
        <Text style={common.name}>{name}</Text>
        {phone ? <Text style={common.small}>{phone}</Text> : null}
      </View>
      <IconButton small icon="close-circle" label="Clear customer" onPress={onClear} />
    </View>
  );
}

/**
 * The bar is at least as high as the theme's inputs, and can grow when a phone stands under the
 * name.
 */
const styles = StyleSheet.create({
  bar: {
    minHeight: theme.input.height,
    paddingHorizontal: theme.spacing.sm,
    paddingVertical: theme.spacing.xxs,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.brand.primarySoft,
  },
});
