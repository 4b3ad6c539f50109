import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Paper } from '../ink';
import { theme } from '../theme';
import { Backdrop, Layer } from './Layer';

interface DialogProps {
  visible?: boolean;
  /** Asked by the phone's back button, and by a tap beside the card unless `firm`. */
  onClose: () => void;
  firm?: boolean;
  children: ReactNode;
}

/** A white card in the middle of a dimmed screen. */
export const Dialog = ({ visible, onClose, firm, children }: DialogProps) => (
  <Layer visible={visible} animationType="fade" onClose={onClose} style={styles.frame}>
    <Backdrop onPress={firm ? undefined : onClose} />
    <View accessibilityViewIsModal style={styles.card}>
      <Paper>{children}</Paper>
    </View>
  </Layer>
);

/** Says, under a tick, that something is done. */
export const DoneDialog = ({
  title,
  onClose,
  children,
}: Pick<DialogProps, 'onClose' | 'children'> & { title: string }) => (
  <Dialog firm onClose={onClose}>
    <View style={styles.done}>
      <Feather name="check-circle" size={44} color={theme.colors.semantic.success} />
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    </View>
    {children}
  </Dialog>
);

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: theme.spacing.xs },
  card: {
    width: '100%',
    maxWidth: 344,
    gap: theme.spacing.sm,
    padding: theme.spacing.md,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.neutral.white,
  },
  done: { alignItems: 'center', gap: theme.spacing.xxs },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
});
