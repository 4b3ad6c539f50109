import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Paper } from '@/ui/ink';
import { Notice } from '@/ui/notices/Notice';
import type { Read } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useLowerInset } from '@/ui/screen/useLowerInset';
import { FC } from './palette';

interface FormShellProps {
  title: string;
  subtitle?: string;
  /** What a pull reads again. */
  read?: Pick<Read<unknown>, 'refresh' | 'refreshing'>;
  footer?: ReactNode;
  children: ReactNode;
}

/** The frame of the CRM's forms and pages: the header with the way back, a scrolling body, and a white bar for the buttons. */
export function FormShell({ title, subtitle, read, footer, children }: FormShellProps) {
  const bottom = useLowerInset();
  const leave = useLeaveScreen();
  return (
    <FloatingScreen title={title} subtitle={subtitle} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={false}
            contentContainerStyle={contentInset}
            refreshControl={
              read && (
                <RefreshControl
                  refreshing={read.refreshing}
                  onRefresh={() => void read.refresh()}
                  progressViewOffset={scrollProps.progressViewOffset}
                />
              )
            }
          >
            <View style={styles.body}>{children}</View>
          </ScrollView>
          {footer && (
            <View style={[styles.footer, { paddingBottom: bottom + 12 }]}>
              <Paper>{footer}</Paper>
            </View>
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/** Stands in place of a form while no company is known. */
export function NoCompany({ title, what }: { title: string; what: string }) {
  return (
    <FormShell title={title}>
      <Notice icon="business-outline" title={`${what} are scoped to a company. Sign in again to continue.`} />
    </FormShell>
  );
}

const styles = StyleSheet.create({
  body: { gap: 14, padding: 16, paddingTop: 8 },
  footer: {
    padding: 12,
    paddingHorizontal: 16,
    borderTopWidth: 1,
    borderColor: FC.border,
    backgroundColor: FC.card,
  },
});
