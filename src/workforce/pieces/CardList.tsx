import type { ReactElement } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { useSingleRun } from '@/ui/useSingleRun';

interface CardListProps<Row> extends ScreenFrame {
  rows: Row[];
  card: (row: Row) => ReactElement;
  head: ReactElement;
  /** Stands in place of rows: loading, failed or none. */
  empty: ReactElement;
  onRefresh: () => Promise<unknown>;
}

/** Cards that were read all at once, for their counts and their order. Only those in view are drawn. */
export function CardList<Row extends { id: string }>({
  rows,
  card,
  head,
  empty,
  onRefresh,
  scrollProps,
  contentInset,
}: CardListProps<Row>) {
  const [refresh, refreshing] = useSingleRun(onRefresh);
  return (
    <FlatList
      {...scrollProps}
      data={rows}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <View style={styles.card}>{card(item)}</View>}
      ListHeaderComponent={head}
      ListEmptyComponent={empty}
      contentContainerStyle={contentInset}
      refreshControl={
        <RefreshControl
          refreshing={refreshing}
          onRefresh={refresh}
          progressViewOffset={scrollProps.progressViewOffset}
        />
      }
    />
  );
}

const styles = StyleSheet.create({ card: { paddingHorizontal: 16, paddingBottom: 12 } });
