/*
 * Lays out a finance list: a fixed summary, paged rows below it and a floating add button. The
 * caller owns the two reads, the rows and the figures, and passes them in with the function that
 * draws a card. Their states together decide what is shown while loading or after a failure.
 */
import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PagedList } from '@/ui/list/PagedList';
import type { PagedListState } from '@/ui/list/usePagedList';
import { Loading } from '@/ui/notices/Notice';
import { FiguresFailed } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { ADD_BUTTON, AddButton } from '@/ui/screen/AddButton';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';

interface TransactionListProps<Row> {
  /** "payments" or "expenses" */
  what: string;
  frame: ScreenFrame;
  list: PagedListState<Row>;
  /**
   * A failure of the figures is shown just when the list itself has no error, so a shared cause
   * isn't reported twice.
   */
  stats: Pick<Read<unknown>, 'status' | 'error' | 'retry'>;
  /** Stands above the rows and does not scroll with them. */
  summary: ReactNode;
  renderCard: (row: Row) => ReactElement;
  empty: ReactElement;
  add: { label: string; onPress: () => void };
}

/** The body of the two finance lists: figures, rows, and the button that records another. */
export function TransactionList<Row extends { id: string }>({
  what,
  frame,
  list,
  stats,
  summary,
  renderCard,
  empty,
  add,
}: TransactionListProps<Row>) {
  const floor = useAddButtonBottom();
  // The top inset pads the body. The bottom one goes into the scrolled content, with the button's
  // height and 16 more, so the last row can scroll clear of the button.
  const { paddingTop, paddingBottom } = frame.contentInset;
  // Holds only until either read gets somewhere: with the figures ready and the rows still
  // loading, the summary and the button already appear.
  const isWaiting = list.status === 'loading' && stats.status !== 'ready';
  return (
    <View style={[styles.body, { paddingTop }]}>
      {!list.error && <FiguresFailed read={stats} />}
      {!isWaiting && <View style={styles.summary}>{summary}</View>}
      <PagedList
        list={list}
        contentContainerStyle={{ paddingBottom: paddingBottom + ADD_BUTTON + 16 }}
        initialNumToRender={12}
        windowSize={11}
        onEndReachedThreshold={0.4}
        removeClippedSubviews
        renderItem={({ item }) => <View style={styles.row}>{renderCard(item)}</View>}
        loading={<Loading label={`Loading ${what}...`} />}
        failedTitle={`Couldn't load ${what}`}
        empty={empty}
      />
      {!isWaiting && <AddButton {...add} bottom={floor} />}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1 },
  summary: { gap: 10, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 10 },
  row: { paddingHorizontal: 16, paddingBottom: 10 },
});
