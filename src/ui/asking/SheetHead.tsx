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
  /** Beside the title; moves below it where there isn't room for both. */
  badge?: ReactNode;
  /** Centres the title. For a sheet that has a text button before it. */
  centred?: boolean;
  /** Stands after the title. */
  action?: ReactNode;
  /** Adds a close button at the end. */
  onClose?: () => void;
}

/** The first row of a sheet or a dialog. */
export function SheetHead({ title, message, leading, badge, centred, action, onClose }: SheetHeadProps) {
  const { text, hint } = useInk();
  return (
    <View style={styles.head}>
      {leading}
      <View style={styles.texts}>
        <View style={[styles.heading, centred && styles.centred]}>
          <Text accessibilityRole="header" style={[styles.title, { color: text }]}>
            {title}
          </Text>
          {badge}
        </View>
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
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 4,
  },
  centred: { justifyContent: 'center' },
  title: { flexShrink: 1, fontSize: theme.fontSize.lg, fontWeight: theme.fontWeight.semibold },
  message: { fontSize: theme.fontSize.sm, lineHeight: 20 },
});
