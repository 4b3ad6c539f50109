import { StyleSheet, Text, View } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

const { text } = theme.colors;

interface TallyProps {
  label: string;
  /** Undefined while it isn't known. */
  value: string | number | undefined;
  color?: string;
  /** Draws the figure as a tile of this colour. */
  background?: string;
  icon?: GlyphName;
  /** Never narrower than its figure, so that an amount isn't broken. For a row that wraps. */
  roomy?: boolean;
}

/** A figure over its label, sharing a row with others. */
export const Tally = ({ label, value = '–', color = text.primary, background, icon, roomy }: TallyProps) => (
  <View
    accessible
    accessibilityLabel={`${label}: ${value}`}
    style={[
      styles.tally,
      roomy && styles.roomy,
      !!background && [styles.tile, { backgroundColor: background }],
    ]}
  >
    {icon && <Glyph name={icon} size={18} color={text.secondary} />}
    <Text style={[styles.value, !!background && styles.large, { color }]}>{value}</Text>
    <Text style={styles.label}>{label}</Text>
  </View>
);

/** Figures side by side. Tiles are equally wide; bare figures move to a second row rather than break. */
export const Tallies = ({ of }: { of: readonly TallyProps[] }) => (
  <View style={styles.row}>
    {of.map((tally) => (
      <Tally key={tally.label} roomy={!tally.background} {...tally} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tally: { flexGrow: 1, flexBasis: 0, minWidth: 0, alignItems: 'center', gap: 2 },
  roomy: { flexBasis: 'auto', flexShrink: 0, maxWidth: '100%' },
  tile: { paddingVertical: 10, borderRadius: theme.radius.md },
  value: { maxWidth: '100%', fontSize: 16, fontWeight: '700', textAlign: 'center' },
  large: { fontSize: 20 },
  label: { maxWidth: '100%', fontSize: 12, textAlign: 'center', color: text.secondary },
});
