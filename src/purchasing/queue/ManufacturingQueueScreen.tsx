/*
 * Shows the made-to-order lines still waiting for a purchase order, and hands the ones a purchaser
 * picks to the `CreatePO` form. One read fills `queue`. The priority filter and the search text
 * narrow it to `shown`, while `selected` is drawn from the whole read. Each card reports its
 * presses through `toggle`, and the selection alone decides whether the screen is in selection
 * mode. Nothing is ordered here: `createOrder` only navigates with the chosen items and a supplier
 * to start from.
 */
import { useMemo, useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { showAlert } from '@/ui/asking/alerts';
import { DEEP_RED } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { FilterPill } from '@/ui/list/FilterPill';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { counted, occursIn } from '@/ui/words';
import { CardList } from '../CardList';
import { type DotFilter, DotMenu } from '../DotMenu';
import { Counters } from '../facts';
import { QueueCard } from './QueueCard';
import { getPendingManufacturingItems } from './queue';
import { costOf, statsOf } from './queueItems';

/**
 * Compared by identity (`filter === ALL`), so the same object has to be the starting state and the
 * entry in `FILTERS`. A copy with equal fields would count as an active filter and match no item,
 * since no priority is called 'all'.
 */
const ALL: DotFilter = { key: 'all', label: 'All', dot: '#6B7280' };
/**
 * Apart from `ALL`, each key has to equal a `priority` that `priorityOf` hands out. That makes
 * urgent what is overdue or due within 7 days, normal what is due in 8 to 30 days, and low what is
 * due later or has no date.
 */
const FILTERS = [
  ALL,
  { key: 'high', label: '🔴 Urgent', dot: '#DC2626' },
  { key: 'medium', label: '🟡 Normal', dot: '#D97706' },
  { key: 'low', label: '🟢 Low', dot: '#16A34A' },
];

/** What customers have ordered to be made, and nobody has bought yet. */
export function ManufacturingQueueScreen() {
  const floor = useAddButtonBottom();
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  const { companyId } = useAuth();
  // The read takes no argument and finds the company through `requireCompany`. The id stands in
  // the question so that the question differs from company to company.
  const queue = useRead({
    question: ['purchasing', 'queue', companyId],
    read: getPendingManufacturingItems,
    logAs: 'Failed to load manufacturing queue:',
  });
  const search = useHeaderSearch('Search products, orders, vendors...');
  const [filter, setFilter] = useState(ALL);
  const [isFiltering, setFiltering] = useState(false);
  /** Null outside selection mode. */
  const [selection, setSelection] = useState<ReadonlySet<string> | null>(null);

  // Worked out from the whole read, so the subtitle and the counters stay the same while the user
  // filters or searches. Undefined until there is data, which the counters show as a dash.
  const stats = useMemo(() => queue.data && statsOf(queue.data), [queue.data]);
  // An item has to pass both the priority and the search. The order of the read, newest first, is
  // kept.
  const shown = (queue.data ?? []).filter(
    (item) =>
      (filter === ALL || item.priority === filter.key) &&
      occursIn(
        search.text,
        item.product_name,
        item.sales_order_number,
        item.customer_name,
        item.supplier_name,
      ),
  );
  // Taken from all the data and not from `shown`, so an item picked earlier stays selected, and
  // counts on the button, when a filter or search hides it. An id that a later read no longer
  // brings drops out here, though it is still in the set.
  const selected = (queue.data ?? []).filter((item) => selection?.has(item.id));

  // Also the way into selection mode: from null, `new Set(null)` is empty, so the first id is
  // added and the set becomes the selection.
  const toggle = (id: string) =>
    setSelection((ids) => {
      // A copy, because React compares state by identity and would not render again for the same
      // set changed in place.
      const next = new Set(ids);
      // `delete` answers false when the id was not in the set, and only then is it added.
      if (!next.delete(id)) next.add(id);
      // Taking away the last id ends selection mode: {a} toggled with a becomes null, not an empty
      // set.
      return next.size ? next : null;
    });

  function createOrder() {
    // Asked at the press, before anything else happens, so a refused user keeps the selection.
    if (!canView('CreatePO'))
      return showAlert('Access Denied', 'You do not have permission to create purchase orders.');
    // A missing supplier counts as a value of its own. Suppliers A, A give one entry and preselect
    // A; A, B or A, null give two, and the form opens without a vendor.
    const [first, ...others] = new Set(selected.map((item) => item.supplier_id));
    navigation.navigate('CreatePO', { items: selected, preSelectedVendor: others.length ? null : first });
    setSelection(null);
  }

  // The line under the list counts and sums `shown`, unlike the counters above it. With 12 items
  // pending and 3 matching the search, the head says 12 and the foot 3.
  return (
    <FloatingScreen
      title="Custom Order Queue"
      subtitle={stats && `${stats.totalItems} items awaiting PO`}
      searchField={search.field}
      actions={
        <>
          <FilterPill text={filter.label} active={filter !== ALL} onPress={() => setFiltering(true)} />
          <FloatingHeaderAction icon="search-outline" label="Search queue" onPress={search.open} />
          <FloatingHeaderAction
            icon={selection ? 'close' : 'checkbox-outline'}
            label={selection ? 'Clear selection' : 'Select all'}
            onPress={() => setSelection(selection ? null : new Set(shown.map((item) => item.id)))}
          />
        </>
      }
    >
      {(frame) => (
        <>
          <CardList
            underButton
            frame={frame}
            read={queue}
            rows={shown}
            loading="Loading queue..."
            failedTitle="Failed to load manufacturing queue"
            head={
              <Panel>
                <Counters
                  of={[
                    ['PENDING', stats?.totalItems ?? '–'],
                    ['URGENT', stats?.highPriority ?? '–', DEEP_RED],
                    ['VENDORS', stats?.vendorCount ?? '–'],
                    ['VALUE', stats ? formatCurrency(stats.totalValue) : '–'],
                  ]}
                />
              </Panel>
            }
            card={(item) => (
              <QueueCard
                item={item}
                isSelecting={!!selection}
                isSelected={!!selection?.has(item.id)}
                onToggle={() => toggle(item.id)}
              />
            )}
            foot={`${counted(shown.length, 'item')} • ${formatCurrency(sumBy(shown, costOf))} total`}
            empty={
              <Notice
                icon="construct-outline"
                title="No Items in Queue"
                message={
                  search.text || filter !== ALL
                    ? 'Try adjusting your filters'
                    : 'Custom products from sales orders will appear here'
                }
              />
            }
          />
          {selected.length > 0 && (
            <AddButton
              titled
              gradient
              label={`Create PO (${selected.length})`}
              bottom={floor}
              onPress={createOrder}
            />
          )}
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
