/*
 * Draws one labelled value as a row, with an optional icon in front and an optional note under the
 * value. Callers can pass a value that may be missing, without a check of their own.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { look } from './look';

interface FactProps {
  label: string;
  /** Without one the fact is left out. */
  value: string | null | undefined | false;
  icon?: FeatherName;
  /**
   * Colours the icon, and the note too unless `noteColor` is given; the value keeps its own style.
   */
  color?: string;
  /** A line under the value. */
  note?: string | null;
  noteColor?: string;
}

export function Fact({
  label,
  value,
  icon,
  color = theme.colors.text.secondary,
  note,
  noteColor = color,
}: FactProps) {
  // An empty string hides the row too, and its note with it.
  if (!value) return null;
  return (
    <View style={look.row}>
      {icon && <Feather name={icon} size={16} color={color} />}
      <Text style={[look.hint, styles.label]}>{label}</Text>
      <View style={look.fill}>
        <Text style={[look.body, styles.value]}>{value}</Text>
        {note ? <Text style={[look.small, styles.value, { color: noteColor }]}>{note}</Text> : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  label: { flexShrink: 0 },
  value: { textAlign: 'right', fontWeight: '500' },
});
