import Ionicons from '@expo/vector-icons/Ionicons';
import { useCallback, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { PagedList } from '@/ui/list/PagedList';
import { PeriodFilterBanner, usePeriodFilter } from '@/ui/list/periodFilter';
import { Loading, Notice } from '@/ui/notices/Notice';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { theme } from '@/ui/theme';
import { type MarkedOrder, OrderCard } from './OrderCard';
import { type OrderStatusKey, OrderStatusMenu } from './OrderStatusMenu';
import { useOrderList } from './useOrderList';

/** The company's sales orders, newest first. */
export function OrdersScreen() {
  const navigation = useAppNavigation();
  const { bottom } = useSafeAreaInsets();
  const period = usePeriodFilter();
  const [status, setStatus] = useState<OrderStatusKey>('all');
  const [menuOpen, setMenuOpen] = useState(false);
  const { text, search, field, open: openSearch } = useHeaderSearch('Order # or customer…');

  const { list, total } = useOrderList({ status, search, from: period.from, to: period.to });
  const open = useCallback(
    ({ id }: MarkedOrder) => navigation.navigate('OrderDetail', { orderId: id }),
    [navigation],
  );

  return (
    <FloatingScreen
      title="Orders"
      subtitle={total !== undefined ? `${total} orders` : list.error ? ' ' : 'Loading...'}
      searchField={field}
      actions={
        <>
          <FloatingHeaderAction icon="search-outline" label="Search orders" onPress={openSearch} />
          <FloatingHeaderAction
            icon="filter-outline"
            label="Filter by status"
            badge={status !== 'all'}
            onPress={() => setMenuOpen(true)}
          />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <PagedList
            {...scrollProps}
            contentContainerStyle={{ ...contentInset, paddingBottom: contentInset.paddingBottom + 72 }}
            list={list}
            renderItem={({ item }) => <OrderCard order={item} onPress={open} />}
            ListHeaderComponent={<PeriodFilterBanner {...period} onClear={period.clear} />}
            loading={<Loading label="Loading orders..." />}
            empty={
              <Notice
                icon="bag-outline"
                title="No Orders Found"
                message={text ? 'Try a different search term' : 'No orders yet'}
              />
            }
          />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="New order"
            onPress={() => showAlert('New Order', 'Navigate to create order')}
            style={({ pressed }) => [styles.add, { bottom: bottom + 20 }, pressed && styles.pressed]}
          >
            <Ionicons name="add" size={28} color="#FFFFFF" />
          </Pressable>
          <OrderStatusMenu
            visible={menuOpen}
            top={contentInset.paddingTop}
            selected={status}
            onSelect={setStatus}
            onClose={() => setMenuOpen(false)}
          />
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: 20,
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primary,
    ...theme.shadow.modal,
  },
  pressed: { opacity: 0.7 },
});
