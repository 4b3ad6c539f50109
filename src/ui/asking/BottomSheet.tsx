import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Paper } from '../ink';
import { theme } from '../theme';

interface BottomSheetProps {
  visible: boolean;
  /** Asked by the phone's back button, and by a tap beside the sheet unless `firm`. */
  onClose: () => void;
  /** A tap beside the sheet does nothing. */
  firm?: boolean;
  title?: string;
  message?: string;
  children: ReactNode;
}

/** A white sheet that slides up from the lower edge and stays above the keyboard. */
export function BottomSheet({ visible, onClose, firm = false, title, message, children }: BottomSheetProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Modal
      transparent
      visible={visible}
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Pressable accessible={false} style={styles.backdrop} onPress={firm ? undefined : onClose} />
        <View accessibilityViewIsModal style={[styles.sheet, { paddingBottom: Math.max(bottom, 16) }]}>
          <Paper>
            {title && (
              <View style={styles.head}>
                <Text accessibilityRole="header" style={styles.title}>
                  {title}
                </Text>
                {message ? <Text style={styles.message}>{message}</Text> : null}
              </View>
            )}
            {children}
          </Paper>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.45)' },
  sheet: {
    width: '100%',
    maxWidth: 520,
    maxHeight: '88%',
    alignSelf: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.lg,
    borderTopLeftRadius: theme.radius.xl,
    borderTopRightRadius: theme.radius.xl,
    backgroundColor: theme.colors.neutral.white,
  },
  head: { gap: theme.spacing.xxs },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  message: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
});
