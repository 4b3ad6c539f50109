import type { ReactElement } from 'react';
import { ActivityIndicator, FlatList, type FlatListProps, StyleSheet } from 'react-native';
import { useInk } from '../ink';
import { Interrupted } from '../notices/Interrupted';
import { LoadFailed, Loading } from '../notices/Notice';
import { theme } from '../theme';
import type { PagedListState } from './usePagedList';

type OwnProps =
  'data' | 'onEndReached' | 'onRefresh' | 'refreshing' | 'ListEmptyComponent' | 'ListFooterComponent';

interface PagedListProps<Row> extends Omit<FlatListProps<Row>, OwnProps> {
  list: PagedListState<Row>;
  /** Shown when there are no rows, normally a `Notice`. */
  empty: ReactElement;
  /** Shown in place of the rows while the first ones load. */
  loading?: ReactElement;
  /** What could not be loaded, as the first words of a failure. */
  failedTitle?: string;
}

/** The app's list: pull to refresh, more rows on the way down, and a word for every state it can be in. */
export function PagedList<Row extends { id: string }>({
  list,
  empty,
  loading = <Loading />,
  failedTitle,
  contentContainerStyle,
  ListHeaderComponent,
  ...props
}: PagedListProps<Row>) {
  const { spinner } = useInk();
  const { rows, status, error, stale, refreshing, loadingMore, atEnd } = list;
  const inPlaceOfRows = {
    loading,
    failed: <LoadFailed title={failedTitle} error={error} onRetry={list.retry} />,
    ready: empty,
  }[status];
  const broken =
    error && rows.length ? <Interrupted error={error} stale={stale} onRetry={list.retry} /> : null;

  return (
    <FlatList
      keyExtractor={(row) => row.id}
      keyboardShouldPersistTaps="handled"
      onEndReachedThreshold={0.6}
      {...props}
      data={rows as Row[]}
      onEndReached={list.loadMore}
      onRefresh={() => void list.refresh()}
      refreshing={refreshing}
      contentContainerStyle={[styles.content, contentContainerStyle]}
      ListHeaderComponent={
        <>
          {stale && broken}
          {typeof ListHeaderComponent === 'function' ? <ListHeaderComponent /> : ListHeaderComponent}
        </>
      }
      ListEmptyComponent={inPlaceOfRows}
      ListFooterComponent={
        loadingMore ? (
          <ActivityIndicator color={spinner} style={styles.more} />
        ) : stale && atEnd ? null : (
          broken
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  more: { paddingVertical: theme.spacing.md },
});
