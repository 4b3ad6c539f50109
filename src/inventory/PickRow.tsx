/*
 * Draws a row with a title, an optional detail and, when it is chosen, a tinted background and a
 * check mark. The caller owns the choice: the row only reports the press.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import { colors } from '@/ui/theme';
import { look } from './look';

interface PickRowProps {
  title: string;
  /**
   * An empty text counts as none, and no second line is drawn.
   */
  detail?: string;
  isChosen: boolean;
  onPress: () => void;
}

/** One of the vendors, products or warehouses to choose from. */
export const PickRow = ({ title, detail, isChosen, onPress }: PickRowProps) => (
  <Pressable
    accessibilityRole="button"
    {...chosenState(isChosen)}
    onPress={onPress}
    style={({ pressed }) => [styles.row, isChosen && styles.chosen, pressed && look.pressed]}
  >
    <View style={look.fill}>
      <Text style={look.strong}>{title}</Text>
      {!!detail && <Text style={look.small}>{detail}</Text>}
    </View>
    {isChosen && <Ionicons name="checkmark" size={20} color={colors.brand.primary} />}
  </Pressable>
);

/**
 * The shared row style is spread first, so that the values after it win.
 */
const styles = StyleSheet.create({
  row: { ...look.row, minHeight: 52, paddingHorizontal: 12, paddingVertical: 8, borderRadius: 10 },
  chosen: { backgroundColor: colors.brand.primarySoft },
});
