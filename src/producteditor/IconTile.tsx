/*
 * Draws a square or round button that holds nothing but an icon. Size, fill and pressed look are
 * layered in one style list, where a later entry wins over an earlier one.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { colors, input } from '@/ui/theme';
import { looks } from './looks';

interface IconTileProps {
  icon: IconName;
  /**
   * Not drawn; it is the only name a screen reader has for the button.
   */
  label: string;
  round?: boolean;
  fill?: string;
  color?: string;
  size?: number;
  onPress: () => void;
}

/** A button as high as a field. */
export const IconTile = ({
  icon,
  label,
  round,
  fill = colors.brand.primary,
  color = colors.text.inverse,
  size = 22,
  onPress,
}: IconTileProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={4}
    onPress={onPress}
    style={({ pressed }) => [
      styles.tile,
      round && styles.round,
      { backgroundColor: fill },
      pressed && looks.pressed,
    ]}
  >
    <Ionicons name={icon} size={size} color={color} />
  </Pressable>
);

/**
 * `round` replaces the size and corners of `tile` but keeps its centring. With the `hitSlop` of 4
 * on each side, its 36 points take touches across 44.
 */
const styles = StyleSheet.create({
  tile: {
    width: input.height,
    height: input.height,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: input.radius,
  },
  round: { width: 36, height: 36, borderRadius: 18 },
});
