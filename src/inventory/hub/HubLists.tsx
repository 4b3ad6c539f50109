/*
 * Shows products, warehouses or stock alerts in one FlatList, with the filters and summary
 * scrolling along as its header. The loaded products are first turned into a catalogue, from which
 * the search text and filters then pick the product rows; the other two lists ignore both. Tab and
 * filters are state of this component, so the filters survive a change of tab. Rows get ids and
 * callbacks, and navigation happens here.
 */
import { memo, type ReactElement, useCallback, useMemo, useState } from 'react';
import { FlatList, Platform, StyleSheet, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { Notice } from '@/ui/notices/Notice';
import { OutOfDate } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import type { ListedProduct, WarehouseSummary } from '../records';
import { FilterBar } from './FilterBar';
import { HubSummary, type HubTab } from './HubSummary';
import { PRODUCT_ROW_HEIGHT, ProductRow } from './ProductRow';
import { catalogueOf, listedProducts, NO_FILTERS } from './productList';
import { AlertRow, WarehouseRow } from './StockRows';
import type { Inventory } from './useInventory';

interface HubListsProps extends Pick<Read<Inventory>, 'error' | 'retry' | 'refresh' | 'refreshing'> {
  inventory: Inventory;
  search: string;
  frame: ScreenFrame;
}

/**
 * Warehouses are told apart by their warehouse_type field; the products and alerts tabs share one
 * type of row.
 */
type Row = ListedProduct | WarehouseSummary;

/**
 * The tabs "Products", "Warehouses" and "Alerts", under one header. Memoised, so that the search field can show each letter at once and
 * the long list follows when there is time.
 */
export const HubLists = memo(
  ({ inventory, search, frame, error, retry, refresh, refreshing }: HubListsProps) => {
    const { navigate } = useAppNavigation();
    const { canView } = useAccess();
    const [tab, setTab] = useState<HubTab>('products');
    const [filters, setFilters] = useState(NO_FILTERS);
    // Zero until the header has been laid out, and updated when its height changes, for example
    // when a notice appears in it.
    const [headerHeight, setHeaderHeight] = useState(0);
    // Kept apart from the next step so that a new letter or filter only filters the entries and
    // doesn't rebuild them.
    const catalogue = useMemo(() => catalogueOf(inventory.products), [inventory.products]);
    const products = useMemo(() => listedProducts(catalogue, search, filters), [catalogue, search, filters]);

    // A stable function lets the memoised rows skip rendering when the list does. Their product
    // objects also stay the same, as filtering hands back the loaded ones.
    const onOpen = useCallback((productId: string) => navigate('ProductDetail', { productId }), [navigate]);
    const restock = useCallback(
      (productId: string) => navigate('StockAdjustment', { productId }),
      [navigate],
    );
    // Undefined without access to that screen, which makes AlertRow leave out its button.
    const onRestock = canView('StockAdjustment') ? restock : undefined;

    // The rows and the notice for an empty list, by tab. The notice for products offers its action
    // only when nothing is searched for and the user may open that screen.
    const lists: Record<HubTab, { rows: Row[]; empty: ReactElement }> = {
      products: {
        rows: products,
        empty: (
          <Notice
            icon="cube-outline"
            title="No Products Found"
            message={search ? 'Try a different search term' : 'Add your first product to get started'}
            actionLabel="Add Product"
            actionIcon="add"
            onAction={!search && canView('AddProduct') ? () => navigate('AddProduct') : undefined}
          />
        ),
      },
      warehouses: {
        rows: inventory.warehouses,
        empty: (
          <Notice
            icon="business-outline"
            title="No Warehouses"
            message="Warehouses are configured in the web app"
          />
        ),
      },
      alerts: {
        rows: catalogue.alerts,
        empty: <Notice icon="checkmark-circle" title="All Good!" message="No stock alerts at the moment" />,
      },
    };

    const renderRow = ({ item }: { item: Row }) => {
      if ('warehouse_type' in item) return <WarehouseRow warehouse={item} />;
      // Alerts hold the same kind of object as products, so only the tab can tell which row to
      // draw.
      if (tab === 'alerts') return <AlertRow product={item} onOpen={onOpen} onRestock={onRestock} />;
      return <ProductRow product={item} isInKit={inventory.kitComponentIds.has(item.id)} onOpen={onOpen} />;
    };
    // Rows begin below the frame's top padding and the header. With a padding of 100, a header of
    // 150 and rows of 102, the row at index 2 starts at 100 + 150 + 204 = 454.
    const firstRowAt = frame.contentInset.paddingTop + headerHeight;
    // Used for products only, whose rows have a fixed height. That height includes the gap below,
    // so a change to the row's margins must keep PRODUCT_ROW_HEIGHT true.
    const placeOfRow = (_: unknown, index: number) => ({
      index,
      length: PRODUCT_ROW_HEIGHT,
      offset: firstRowAt + index * PRODUCT_ROW_HEIGHT,
    });

    // The tab as key mounts a new list for each tab, so neither scroll position nor row
    // measurements carry over. The status is given as ready because this component is only drawn
    // with data; an error here belongs to a later read.
    return (
      <FlatList
        key={tab}
        {...frame.scrollProps}
        contentContainerStyle={frame.contentInset}
        keyboardShouldPersistTaps="handled"
        data={lists[tab].rows}
        renderItem={renderRow}
        getItemLayout={tab === 'products' ? placeOfRow : undefined}
        initialNumToRender={15}
        maxToRenderPerBatch={15}
        windowSize={10}
        removeClippedSubviews={Platform.OS === 'android'}
        refreshing={refreshing}
        onRefresh={() => void refresh()}
        ListEmptyComponent={lists[tab].empty}
        ListHeaderComponent={
          <View
            style={styles.header}
            onLayout={({ nativeEvent }) => setHeaderHeight(nativeEvent.layout.height)}
          >
            <OutOfDate read={{ status: 'ready', error, retry }} />
            {tab === 'products' && (
              <FilterBar catalogue={catalogue} filters={filters} onChange={setFilters} />
            )}
            <HubSummary
              counts={catalogue.counts}
              incompleteOnly={filters.incompleteOnly}
              onToggleIncomplete={() => setFilters({ ...filters, incompleteOnly: !filters.incompleteOnly })}
              tab={tab}
              onTab={setTab}
            />
          </View>
        }
      />
    );
  },
);

const styles = StyleSheet.create({ header: { gap: 10, paddingTop: 4, paddingBottom: 10 } });
