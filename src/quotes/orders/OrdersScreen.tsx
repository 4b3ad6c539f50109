import Ionicons from '@expo/vector-icons/Ionicons';
import { useCallback, useRef, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccess } from '@/app/access';
import { useAppNavigation } from '@/app/navigation';
import { tenantToday } from '@/app/tenantClock';
import { useAuth } from '@/app/useAuth';
import { showAlert } from '@/ui/alerts';
import { FloatingHeaderAction } from '@/ui/FloatingHeader';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { HeaderSearch } from '@/ui/HeaderSearch';
import { PagedList } from '@/ui/list/PagedList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { Loading, Notice } from '@/ui/Notice';
import { PeriodFilterBanner, usePeriodFilter } from '@/ui/periodFilter';
import { theme } from '@/ui/theme';
import { useDebounced } from '@/ui/useDebounced';
import { type MarkedOrder, OrderCard } from './OrderCard';
import { type OrderStatusKey, OrderStatusMenu } from './OrderStatusMenu';
import { orderMarks } from './orderMarks';
import { fetchSalesOrders } from './orders';

const ORDERS_PAGE_SIZE = 25;

/** The company's sales orders, newest first. */
export function OrdersScreen() {
  const { user, companyId } = useAuth();
  const { dataScope } = useAccess();
  const navigation = useAppNavigation();
  const { bottom } = useSafeAreaInsets();
  const period = usePeriodFilter();
  const [status, setStatus] = useState<OrderStatusKey>('all');
  const [menuOpen, setMenuOpen] = useState(false);
  const [searching, setSearching] = useState(false);
  const [text, setText] = useState('');
  const search = useDebounced(text.trim(), 400);

  const ownerId = dataScope('orders') === 'own' ? user?.id : undefined;
  const question = [companyId, ownerId, status, period.from, period.to, search];
  const asked = JSON.stringify(question);
  const latest = useRef(asked);
  latest.current = asked;
  const [counted, setCounted] = useState({ asked: '', total: 0 });
  const list = usePagedList<MarkedOrder>({
    question,
    pageSize: ORDERS_PAGE_SIZE,
    load: async ({ offset, limit }) => {
      if (!companyId) throw new Error('Company context not found');
      const { data, total } = await fetchSalesOrders({
        companyId,
        offset,
        pageSize: limit,
        search,
        status,
        scopeUserId: ownerId,
        dateFrom: period.from,
        dateTo: period.to,
      });
      if (!offset && asked === latest.current) setCounted({ asked, total });
      const today = tenantToday();
      return data.map((order) => ({
        ...order,
        ...orderMarks(order, today),
        customer_name: order.customer?.name || 'Unknown Customer',
      }));
    },
  });
  useRefreshOnReturn(list);

  const open = useCallback(
    ({ id }: MarkedOrder) => navigation.navigate('OrderDetail', { orderId: id }),
    [navigation],
  );
  const closeSearch = () => {
    setSearching(false);
    setText('');
  };
  const header = searching
    ? {
        replace: (
          <HeaderSearch
            placeholder="Order # or customer…"
            value={text}
            onChange={setText}
            onClose={closeSearch}
          />
        ),
      }
    : {
        actions: (
          <>
            <FloatingHeaderAction
              icon="search-outline"
              label="Search orders"
              onPress={() => setSearching(true)}
            />
            <FloatingHeaderAction
              icon="filter-outline"
              label="Filter by status"
              badge={status !== 'all'}
              onPress={() => setMenuOpen(true)}
            />
          </>
        ),
      };

  return (
    <FloatingScreen
      title="Orders"
      subtitle={counted.asked === asked ? `${counted.total} orders` : list.error ? ' ' : 'Loading...'}
      {...header}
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
