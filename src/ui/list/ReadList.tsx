import type { ReactElement, ReactNode } from 'react';
import { FlatList, type FlatListProps, StyleSheet } from 'react-native';
import { NotReady, OutOfDate } from '../read/ReadView';
import type { Read } from '../read/useRead';
import type { ScreenFrame } from '../screen/FloatingScreen';

export interface ReadListProps<Row>
  extends Omit<FlatListProps<Row>, 'ListHeaderComponent' | 'ListEmptyComponent'> {
  frame: ScreenFrame;
  read: Pick<Read<unknown>, 'status' | 'error' | 'retry' | 'refresh' | 'refreshing'>;
  /** Stands above the rows, and scrolls with them. */
  head?: ReactNode;
  /** Shown when the answer leaves no rows, normally a `Notice`. */
  empty?: ReactElement;
  /** The words under the spinner. */
  loading?: string;
  /** What could not be loaded, as the first words of a failure. */
  failedTitle?: string;
  /** In place of the usual spinner or failure. */
  notReady?: ReactElement | false;
}

/** A list whose rows are read all at once and filtered on the phone. `PagedList` is for rows that are read page by page. */
export function ReadList<Row extends { id: string }>({
  frame,
  read,
  head,
  empty,
  loading,
  failedTitle,
  notReady,
  contentContainerStyle,
  ...list
}: ReadListProps<Row>) {
  return (
    <FlatList
      {...frame.scrollProps}
      keyboardShouldPersistTaps="handled"
      windowSize={7}
      refreshing={read.refreshing}
      onRefresh={() => void read.refresh()}
      {...list}
      contentContainerStyle={[styles.content, frame.contentInset, contentContainerStyle]}
      ListHeaderComponent={
        <>
          <OutOfDate read={read} />
          {head}
        </>
      }
      ListEmptyComponent={
        read.status === 'ready'
          ? empty
          : notReady || <NotReady read={read} loading={loading} failedTitle={failedTitle} />
      }
    />
  );
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
