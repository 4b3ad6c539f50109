import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Modal, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '@/ui/buttons/IconButton';
import { Paper } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { layout } from './layout';
import { texts } from './texts';

interface FullSheetProps {
  title: string;
  subtitle?: string;
  /** Stands at the right of the title. */
  action?: ReactNode;
  /** While it is busy, the sheet can't be closed. */
  busy?: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** A sheet that slides over the whole screen, for as long as it is drawn. */
export function FullSheet({ title, subtitle, action, busy = false, onClose, children }: FullSheetProps) {
  const { top } = useSafeAreaInsets();
  return (
    <Modal
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={() => busy || onClose()}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.sheet}>
        <View style={[styles.head, { paddingTop: top + 12 }]}>
          <IconButton look="quiet" label="Close" icon="feather:x" disabled={busy} onPress={onClose} />
          <View style={layout.fill}>
            <Text accessibilityRole="header" numberOfLines={1} style={[texts.heading, styles.onGround]}>
              {title}
            </Text>
            {subtitle ? <Text style={[texts.small, styles.onGround]}>{subtitle}</Text> : null}
          </View>
          {action}
        </View>
        <Paper>{children}</Paper>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: theme.colors.neutral.surface },
  // Dark, as under every other header: the phone's clock is drawn light.
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, backgroundColor: '#06301E' },
  onGround: { color: theme.colors.text.inverse },
});
