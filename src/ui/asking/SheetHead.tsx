import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '../buttons/IconButton';
import { useInk } from '../ink';
import { theme } from '../theme';

export interface SheetHeadProps {
  title: string;
  message?: string;
  /** Stands before the title. */
  leading?: ReactNode;
  /** Stands after the title. */
  action?: ReactNode;
  /** With it the row ends in a cross. */
  onClose?: () => void;
}

/** The first row of a sheet or a dialog. */
export function SheetHead({ title, message, leading, action, onClose }: SheetHeadProps) {
  const { text, hint } = useInk();
  return (
    <View style={styles.head}>
      {leading}
      <View style={styles.texts}>
        <Text accessibilityRole="header" style={[styles.title, { color: text }]}>
          {title}
        </Text>
        {message ? <Text style={[styles.message, { color: hint }]}>{message}</Text> : null}
      </View>
      {action}
      {onClose && <IconButton small icon="close" label="Close" color={hint} onPress={onClose} />}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: theme.fontSize.lg, fontWeight: theme.fontWeight.semibold },
  message: { fontSize: theme.fontSize.sm, lineHeight: 20 },
});
