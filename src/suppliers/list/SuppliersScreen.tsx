/*
 * Shows the suppliers in a list with a search field, filter chips and buttons for adding one. A
 * single read supplies the data, and both the chip counts and the visible rows are worked out from
 * it, so typing or choosing a chip doesn't change what is read. Pressing a card opens the
 * SupplierDetail screen in view mode, and the add buttons open it in create mode.
 */
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useTenant } from '@/app/useTenant';
import { fetchSuppliers } from '@/inventory/suppliers/suppliers';
import { SearchField } from '@/ui/fields/SearchField';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { theme } from '@/ui/theme';
import { SupplierCard } from './SupplierCard';
import { SUPPLIER_LIST } from './supplierActions';
import { filterSuppliers, filterTabs, type SupplierFilter } from './supplierFilters';

/** The company's suppliers by name. They are all held, and searched on the phone. */
export function SuppliersScreen() {
  const floor = useAddButtonBottom();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  // The question begins with SUPPLIER_LIST, the same key that the list actions and the form hand
  // to readAgain after a change. The tenant's id sets one company's list apart from another's.
  const suppliers = useRead({
    question: [...SUPPLIER_LIST, useTenant().id],
    read: fetchSuppliers,
    logAs: 'Failed to load suppliers:',
  });
  const [text, setText] = useState('');
  const [filter, setFilter] = useState<SupplierFilter>('all');
  // The field shows text at once, while the filtering follows with the deferred value, so a long
  // list doesn't hold up typing.
  const search = useDeferredValue(text);
  const { data } = suppliers;
  // The fallback array is made inside the memo. As a dependency it would be a new array on each
  // render, and the work would be repeated each time.
  const tabs = useMemo(() => filterTabs(data ?? []), [data]);
  const shown = useMemo(() => filterSuppliers(data ?? [], filter, search), [data, filter, search]);

  // Kept the same between renders, since a new function would make every memoised SupplierCard
  // draw again at each keystroke.
  const open = useCallback(
    (supplierId: string) => navigation.navigate('SupplierDetail', { mode: 'view', supplierId }),
    [navigation],
  );
  const add = () => navigation.navigate('SupplierDetail', { mode: 'create' });
  // Once loading has ended without data, the header still offers its add button, but the count,
  // the search field, the chips and the floating button stay away.
  const isLoading = suppliers.status === 'loading';

  return (
    <FloatingScreen
      title="Suppliers"
      subtitle={isLoading ? 'Loading...' : data && `${data.length} vendors`}
      onBack={leave}
      actions={!isLoading && <FloatingHeaderAction icon="add" label="Add supplier" onPress={add} />}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={suppliers}
            contentContainerStyle={styles.list}
            initialNumToRender={5}
            data={shown}
            renderItem={({ item }) => <SupplierCard supplier={item} onOpen={open} />}
            head={
              data && (
                <>
                  <SearchField
                    accessibilityLabel="Search suppliers"
                    placeholder="Search by name, code, contact..."
                    value={text}
                    onChangeText={setText}
                    containerStyle={styles.search}
                  />
                  <FilterChips chips={tabs} selected={filter} withZeros onSelect={setFilter} />
                </>
              )
            }
            empty={<NoSuppliers searched={search !== ''} onAdd={add} />}
            loading="Loading suppliers..."
            failedTitle="Failed to load suppliers"
            ListFooterComponent={<View style={styles.underButton} />}
          />
          {!!data?.length && <AddButton label="New supplier" bottom={floor} onPress={add} />}
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The searched flag comes from the deferred search, the text by which the rows were filtered, so
 * the notice agrees with the list and not with a keystroke still to be applied.
 */
function NoSuppliers({ searched, onAdd }: { searched: boolean; onAdd: () => void }) {
  if (searched)
    return (
      <Notice icon="business-outline" title="No suppliers found" message="Try a different search term" />
    );
  return (
    <Notice
      icon="business-outline"
      title="No suppliers yet"
      message="Add your first supplier to get started"
      actionLabel="Add Supplier"
      actionIcon="add"
      onAction={onAdd}
    />
  );
}

/**
 * The footer of 60 lets the last card, which has its own buttons at the foot, be scrolled clear of
 * the floating add button.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 1 },
  search: { marginHorizontal: theme.spacing.md, marginTop: theme.spacing.sm },
  underButton: { height: 60 },
});
