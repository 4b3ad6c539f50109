/*
 * Draws a row of equally wide tiles, each with a figure above its label, and has a screen reader
 * speak each tile as one phrase.
 */
import { StyleSheet, Text, View } from 'react-native';
import { look } from './look';

interface Count {
  /**
   * Also the React key, so it must be unique within the row.
   */
  label: string;
  /** Undefined while it isn't known. */
  value: number | string | undefined;
  color: string;
  background: string;
}

/**
 * The dash stands in for undefined alone; a count of 0 is shown as 0.
 */
export const Counts = ({ counts }: { counts: Count[] }) => (
  <View style={look.row}>
    {counts.map(({ label, value = '–', color, background }) => (
      <View
        key={label}
        accessible
        accessibilityLabel={`${label}: ${value}`}
        style={[styles.count, { backgroundColor: background }]}
      >
        <Text style={[look.figure, { color }]}>{value}</Text>
        <Text style={look.small}>{label}</Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  count: { flex: 1, alignItems: 'center', paddingVertical: 10, borderRadius: 12 },
});
