/*
 * Draws an account code as a small rounded chip. Its digits have equal widths, so codes of the
 * same length line up under one another in cards, sheets and filter options.
 */
import { StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';

/** A chart account's number. */
export const AccountCode = ({ code }: { code: string }) => (
  <View style={styles.chip}>
    <Text style={styles.text}>{code}</Text>
  </View>
);

const styles = StyleSheet.create({
  chip: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    backgroundColor: theme.colors.neutral.card,
  },
  text: {
    fontSize: 12,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
    fontVariant: ['tabular-nums'],
  },
});
