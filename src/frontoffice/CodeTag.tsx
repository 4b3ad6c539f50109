/*
 * Renders nothing for a null or empty code, so callers can pass the field as it comes.
 */
import { StyleSheet, Text } from 'react-native';
import { theme } from '@/ui/theme';

/** A customer's or employee's code in a small frame. */
export const CodeTag = ({ code }: { code: string | null }) =>
  code ? <Text style={styles.code}>{code}</Text> : null;

/**
 * flexShrink 0 keeps the code whole when longer texts beside it need room.
 */
const styles = StyleSheet.create({
  code: {
    flexShrink: 0,
    paddingHorizontal: 5,
    paddingVertical: 1,
    borderWidth: 1,
    borderRadius: 4,
    borderColor: theme.colors.neutral.border,
    fontSize: 11,
    color: theme.colors.text.secondary,
  },
});
