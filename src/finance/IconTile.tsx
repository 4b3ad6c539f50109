/*
 * Draws a decorative icon centred on a coloured tile, hidden from screen readers.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';
import type { Look } from '@/ui/cards/LookBadge';

interface IconTileProps extends Omit<Look, 'label'> {
  /**
   * Other measures follow from it: 40 gives a radius of 20, a full circle, and an icon of 18 (40 ×
   * 0.46, rounded).
   */
  size?: number;
  square?: boolean;
}

/** An icon in its colour on a pale ground. */
export const IconTile = ({ icon, color, background, size = 40, square }: IconTileProps) => (
  <View
    aria-hidden
    style={[
      styles.tile,
      { width: size, height: size, borderRadius: square ? 12 : size / 2, backgroundColor: background },
    ]}
  >
    <Feather name={icon} size={Math.round(size * 0.46)} color={color} />
  </View>
);

const styles = StyleSheet.create({ tile: { alignItems: 'center', justifyContent: 'center' } });
