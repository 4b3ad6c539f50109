import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Loading } from '@/ui/notices/Notice';
import { QUIBO_GREEN_BOTTOM, theme } from '@/ui/theme';

/** A whole page for what the app says before it can show a screen. */
export const StartupPage = ({ children }: { children: ReactNode }) => (
  <View style={styles.page}>{children}</View>
);

export const StartupWait = ({ text }: { text: string }) => (
  <StartupPage>
    <Loading label={text} color={theme.colors.brand.primary} />
  </StartupPage>
);

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: QUIBO_GREEN_BOTTOM } });
