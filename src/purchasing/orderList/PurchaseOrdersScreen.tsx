/*
 * Lists purchase orders with a search, a status filter and counters. One read brings the list, and
 * filtering, searching, counting and summing all work on it in memory. The counters cover the
 * whole list, whereas the cards and the total at the foot follow the filter and the search. A new
 * order starts from the queue, so both add buttons lead there.
 */
import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { Panel } from '@/ui/cards/Panel';
import { FilterPill } from '@/ui/list/FilterPill';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { occursIn } from '@/ui/words';
import { CardList } from '../CardList';
import { type DotFilter, DotMenu } from '../DotMenu';
import { Counters } from '../facts';
import { valueOfOrders } from '../figures/purchasingStats';
import { getPurchaseOrders, type ListedOrder } from '../orders/orders';
import { OrderCard } from './OrderCard';

/**
 * A filter without `statuses` lets each order through.
 */
type StatusFilter = DotFilter & { statuses?: string[] };

/**
 * Compared by identity further down, so the filter state must hold this very object and not a copy
 * with the same key.
 */
const ALL: StatusFilter = { key: 'all', label: 'All', dot: '#6B7280' };
/**
 * One filter may cover several statuses: "Sent" takes in confirmed orders, and "Received" closed
 * ones. A cancelled order belongs to none of the narrower filters and appears only under "All".
 */
const FILTERS: StatusFilter[] = [
  ALL,
  { key: 'draft', label: 'Draft', dot: '#9CA3AF', statuses: ['draft'] },
  { key: 'sent', label: 'Sent', dot: '#3B82F6', statuses: ['sent', 'confirmed'] },
  { key: 'partial', label: 'Partial', dot: '#F59E0B', statuses: ['partial'] },
  { key: 'received', label: 'Received', dot: '#10B981', statuses: ['received', 'closed'] },
];
/**
 * Partial orders get no counter, so the others needn't add up to the total. With 2 drafts, 3 sent,
 * 1 partial and 4 received, the total reads 10 while the rest come to 9.
 */
const COUNTED = FILTERS.filter(({ key }) => key !== 'partial');

const ordersUnder = ({ statuses }: StatusFilter, orders: ListedOrder[]) =>
  statuses ? orders.filter((order) => statuses.includes(order.status)) : orders;

/**
 * The search takes precedence: when a search and a filter together leave nothing, the text speaks
 * of the search. Otherwise the filter's key goes into the sentence, as in "No draft orders", so a
 * new key has to read well there.
 */
function emptyText(search: string, filter: StatusFilter) {
  if (search) return 'No orders match your search';
  return filter === ALL ? 'Create your first PO from the Custom Order Queue' : `No ${filter.key} orders`;
}

export function PurchaseOrdersScreen() {
  const floor = useAddButtonBottom();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const { canView } = useAccess();
  const { companyId } = useAuth();
  const orders = useRead({
    question: ['purchasing', 'orders', companyId],
    read: getPurchaseOrders,
    logAs: 'Failed to load purchase orders:',
  });
  const search = useHeaderSearch('Search by PO # or supplier...');
  const [filter, setFilter] = useState(ALL);
  const [isFiltering, setFiltering] = useState(false);
  // Without data the counters show a dash instead of 0, so that "not loaded" isn't taken for
  // "none". The list below falls back on an empty array meanwhile.
  const all = orders.data;
  // An order has to pass both the filter and the search. A search of nothing but spaces is
  // skipped; otherwise the text is looked for in the order number and the supplier's name.
  const shown = ordersUnder(filter, all ?? []).filter(
    (order) => !search.text.trim() || occursIn(search.text, order.po_number, order.supplier?.name),
  );

  // The permission is tested before navigating, so a user without it gets an explanation and stays
  // on the list.
  const open = (poId: string) =>
    canView('PODetail')
      ? navigation.navigate('PODetail', { poId })
      : showAlert('Access Denied', 'You do not have permission to view purchase order details.');
  // Serves the header action and the floating button alike, which puts both under the same
  // permission.
  const openQueue = () =>
    canView('ManufacturingQueue')
      ? navigation.navigate('ManufacturingQueue')
      : showAlert('Access Denied', 'You do not have permission to access the Custom Order Queue.');

  return (
    <FloatingScreen
      title="Purchase Orders"
      subtitle={all && `${all.length} orders`}
      onBack={leave}
      searchField={search.field}
      actions={
        <>
          <FilterPill text={filter.label} active={filter !== ALL} onPress={() => setFiltering(true)} />
          <FloatingHeaderAction icon="search-outline" label="Search orders" onPress={search.open} />
          <FloatingHeaderAction
            icon="add-circle-outline"
            label="Create via Custom Order Queue"
            onPress={openQueue}
          />
        </>
      }
    >
      {(frame) => (
        <>
          <CardList
            underButton
            frame={frame}
            read={orders}
            rows={shown}
            loading="Loading orders..."
            failedTitle="Failed to load purchase orders"
            head={
              <Panel>
                <Counters
                  of={COUNTED.map((counted) => [
                    counted === ALL ? 'Total' : counted.label,
                    all ? ordersUnder(counted, all).length : '–',
                    counted !== ALL && counted.dot,
                  ])}
                />
              </Panel>
            }
            card={(order) => <OrderCard order={order} onPress={() => open(order.id)} />}
            foot={`${shown.length} orders • Total: ${formatCurrency(valueOfOrders(shown))}`}
            empty={
              <Notice
                icon="document-text-outline"
                title="No Purchase Orders"
                message={emptyText(search.text, filter)}
              />
            }
          />
          <AddButton gradient label="New purchase order" bottom={floor} onPress={openQueue} />
          <DotMenu
            visible={isFiltering}
            top={frame.contentInset.paddingTop}
            filters={FILTERS}
            selected={filter}
            onSelect={setFilter}
            onClose={() => setFiltering(false)}
          />
        </>
      )}
    </FloatingScreen>
  );
}
