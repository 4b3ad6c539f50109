import type { ReactElement, ReactNode } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import type { Read } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';

interface ListShellProps<Row> {
  title: string;
  subtitle: string;
  read: Pick<Read<unknown>, 'refresh' | 'refreshing'>;
  rows: Row[] | undefined;
  card: (row: Row) => ReactElement;
  /** What stands above the cards. */
  children: ReactNode;
}

/** A page of the CRM with more cards than fit on a screen. They are drawn as they come into view. */
export function ListShell<Row extends { id: string }>({
  title,
  subtitle,
  read,
  rows,
  card,
  children,
}: ListShellProps<Row>) {
  const leave = useLeaveScreen();
  return (
    <FloatingScreen title={title} subtitle={subtitle} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <FlatList
          {...scrollProps}
          data={rows}
          initialNumToRender={7}
          windowSize={5}
          renderItem={({ item }) => <View style={styles.card}>{card(item)}</View>}
          ListHeaderComponent={<View style={styles.head}>{children}</View>}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={contentInset}
          refreshControl={
            <RefreshControl
              refreshing={read.refreshing}
              onRefresh={() => void read.refresh()}
              progressViewOffset={scrollProps.progressViewOffset}
            />
          }
        />
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  head: { gap: 14, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 14 },
  card: { paddingHorizontal: 16, paddingBottom: 14 },
});
