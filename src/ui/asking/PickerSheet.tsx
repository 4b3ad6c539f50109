import type { ComponentProps, ReactNode } from 'react';
import { FlatList, type FlatListProps, Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SearchField } from '../fields/SearchField';
import { useLowerInset } from '../screen/useLowerInset';
import { theme } from '../theme';
import { BottomSheet } from './BottomSheet';
import { FullSheet } from './FullSheet';
import { ClosePicker } from './PickerRow';

type ListProps = 'data' | 'renderItem' | 'ListHeaderComponent' | 'ListEmptyComponent' | 'ListFooterComponent';

interface PickerProps<Row> extends Pick<FlatListProps<Row>, ListProps> {
  visible?: boolean;
  onClose: () => void;
  /** The search field's props. The caller keeps the text, and decides what is searched. */
  search: ComponentProps<typeof SearchField>;
  /** A button beside the search field. */
  beside?: ReactNode;
}

/** A searchable list of `PickerRow`s. The sheet keeps its height whatever is found, so that the field stays under the finger. */
export function PickerSheet<Row extends { id: string }>({
  visible,
  onClose,
  head,
  ...list
}: PickerProps<Row> & { head?: ReactNode }) {
  const { height } = useWindowDimensions();
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      {head}
      <View style={[styles.list, { height: height * 0.62 }]}>
        <SearchedList {...list} onClose={onClose} />
      </View>
    </BottomSheet>
  );
}

/** The same list over the whole screen. */
export function PickerPage<Row extends { id: string }>({
  visible,
  onClose,
  title,
  ...list
}: PickerProps<Row> & { title: string }) {
  const bottom = useLowerInset();
  return (
    <FullSheet visible={visible} title={title} onClose={onClose}>
      <View style={[styles.list, styles.page, { paddingBottom: bottom }]}>
        <SearchedList {...list} onClose={onClose} />
      </View>
    </FullSheet>
  );
}

const SearchedList = <Row extends { id: string }>({ search, beside, onClose, ...list }: PickerProps<Row>) => (
  <ClosePicker value={onClose}>
    <View style={styles.search}>
      <SearchField returnKeyType="search" {...search} containerStyle={styles.fill} />
      {beside}
    </View>
    <FlatList
      {...list}
      keyExtractor={({ id }) => id}
      initialNumToRender={16}
      windowSize={7}
      keyboardShouldPersistTaps="handled"
      // A browser takes every scroll for a drag, also that of a list which shrinks under the typing.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
      style={styles.fill}
    />
  </ClosePicker>
);

const styles = StyleSheet.create({
  list: { flexShrink: 1, gap: theme.spacing.xs },
  page: { flex: 1, padding: theme.spacing.md, backgroundColor: theme.colors.neutral.white },
  search: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  fill: { flex: 1 },
});
