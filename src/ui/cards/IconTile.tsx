import { StyleSheet, Text, View } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';

interface IconTileProps {
  icon?: GlyphName;
  /** A rank or a currency's sign, in place of the icon. */
  text?: string;
  color: string;
  /** Without one, a tint of the colour, which must then have six hex digits. */
  background?: string;
  size?: number;
  round?: boolean;
}

/** An icon in its colour on a pale ground. */
export const IconTile = ({
  icon,
  text,
  color,
  background = `${color}20`,
  size = 40,
  round,
}: IconTileProps) => (
  <View
    style={[
      styles.tile,
      { width: size, height: size, borderRadius: size * (round ? 0.5 : 0.28), backgroundColor: background },
    ]}
  >
    {text ? (
      <Text style={[styles.text, { fontSize: size * 0.44, color }]}>{text}</Text>
    ) : (
      icon && <Glyph name={icon} size={Math.round(size * 0.48)} color={color} />
    )}
  </View>
);

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center' },
  text: { fontWeight: '800' },
});
