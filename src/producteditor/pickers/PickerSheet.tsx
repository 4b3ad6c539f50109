import type { ReactNode } from 'react';
import { FlatList, type FlatListProps, StyleSheet, useWindowDimensions, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { SearchField } from '@/ui/fields/SearchField';
import { colors, spacing } from '@/ui/theme';

interface PickerSheetProps<Row>
  extends Pick<FlatListProps<Row>, 'data' | 'renderItem' | 'ListHeaderComponent' | 'ListFooterComponent'> {
  title: string;
  action?: ReactNode;
  placeholder: string;
  search: string;
  searching?: boolean;
  onSearch: (text: string) => void;
  onClose: () => void;
}

/** A searchable list in a sheet that keeps its height, so that the search box stays under the finger. */
export function PickerSheet<Row extends { id: string }>({
  title,
  action,
  placeholder,
  search,
  searching,
  onSearch,
  onClose,
  ...list
}: PickerSheetProps<Row>) {
  const { height } = useWindowDimensions();
  return (
    <BottomSheet onClose={onClose}>
      <View style={styles.handle} />
      <SheetHead title={title} action={action} />
      <SearchField
        accessibilityLabel="Search"
        placeholder={placeholder}
        returnKeyType="search"
        value={search}
        searching={searching}
        onChangeText={onSearch}
      />
      <FlatList
        {...list}
        keyExtractor={({ id }) => id}
        initialNumToRender={16}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        style={{ height: height * 0.55 }}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  handle: {
    alignSelf: 'center',
    width: 40,
    height: 4,
    marginTop: -spacing.xs,
    borderRadius: 2,
    backgroundColor: colors.text.disabled,
  },
});
