import { useCallback, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { PagedList } from '@/ui/list/PagedList';
import { PeriodFilterBanner, usePeriodFilter } from '@/ui/list/periodFilter';
import { Loading, Notice } from '@/ui/notices/Notice';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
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
          <AddButton
            label="New order"
            bottom={bottom + 20}
            onPress={() => showAlert('New Order', 'Navigate to create order')}
          />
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
