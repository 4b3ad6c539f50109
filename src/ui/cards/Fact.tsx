/*
 * Draws one row of a record: an optional icon, a label, and a value at the right with an optional
 * note below it. A row without a value draws nothing, so callers can list facts without checking
 * each one first.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

const { text } = theme.colors;

interface FactProps {
  label: string;
  /** Without one the fact is left out; zero is a value. */
  value: string | number | null | undefined | false;
  /** The value's. */
  color?: string;
  icon?: GlyphName;
  iconColor?: string;
  /** A line under the value. */
  note?: string | null;
  noteColor?: string;
}

/** A label with its value at the right edge. */
export function Fact({
  label,
  value,
  color = text.primary,
  icon,
  iconColor = text.secondary,
  note,
  noteColor = text.secondary,
}: FactProps) {
  // Null, undefined, false, an empty string and NaN drop the whole row, note included. Zero is
  // falsy too and needs the second test to stay.
  if (!value && value !== 0) return null;
  return (
    <View style={styles.fact}>
      {icon && (
        <View style={styles.icon}>
          <Glyph name={icon} size={16} color={iconColor} />
        </View>
      )}
      <Text style={styles.label}>{label}</Text>
      <View style={styles.side}>
        <Text style={[styles.value, { color }]}>{value}</Text>
        {note ? <Text style={[styles.note, { color: noteColor }]}>{note}</Text> : null}
      </View>
    </View>
  );
}

/**
 * The icon's box is as high as one line of the label and value, 20, so it stays beside the first
 * line when they wrap.
 */
const styles = StyleSheet.create({
  fact: { flexDirection: 'row', gap: 8 },
  icon: { height: 20, justifyContent: 'center' },
  label: { maxWidth: '65%', fontSize: 14, lineHeight: 20, color: text.secondary },
  side: { flex: 1 },
  value: { fontSize: 14, lineHeight: 20, fontWeight: '500', textAlign: 'right' },
  note: { fontSize: 12, textAlign: 'right' },
});
