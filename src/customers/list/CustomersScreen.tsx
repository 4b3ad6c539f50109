import { useCallback, useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { PagedList } from '@/ui/list/PagedList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { ADD_BUTTON, AddButton } from '@/ui/screen/AddButton';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { HeaderSearch } from '@/ui/screen/HeaderSearch';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { useDebounced } from '@/ui/useDebounced';
import { CustomerCard } from './CustomerCard';
import { SegmentMenu } from './SegmentMenu';
import { type SegmentFilter, useCustomerList } from './useCustomerList';

/** The company's customers by name. */
export function CustomersScreen() {
  const floor = useAddButtonBottom();
  const navigation = useAppNavigation();
  const [text, setText] = useState('');
  const [searching, setSearching] = useState(false);
  const [segment, setSegment] = useState<SegmentFilter>('all');
  const [menuOpen, setMenuOpen] = useState(false);
  const { list, loadedRows, total } = useCustomerList(useDebounced(text, 300), segment);
  const open = useCallback(
    (customerId: string) => navigation.navigate('CustomerDetail', { customerId }),
    [navigation],
  );

  return (
    <FloatingScreen
      title="Customers"
      subtitle={
        // When the backend is away, a gateway's error page can read as a count of 0.
        { ready: `${total.data} customers`, loading: 'Loading...', failed: '— customers' }[
          list.error ? 'failed' : total.status
        ]
      }
      replace={
        searching ? (
          <HeaderSearch placeholder="Search customers..." value={text} onChange={setText} />
        ) : undefined
      }
      actions={
        <>
          <HeaderAction
            icon="funnel-outline"
            label="Filter by segment"
            badge={segment !== 'all'}
            onPress={() => setMenuOpen(true)}
          />
          <HeaderAction
            icon={searching ? 'close' : 'search'}
            label={searching ? 'Close search' : 'Search'}
            badge={!searching && !!text}
            onPress={() => setSearching(!searching)}
          />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <PagedList
            {...scrollProps}
            contentContainerStyle={[
              contentInset,
              { paddingBottom: contentInset.paddingBottom + ADD_BUTTON + 16 },
            ]}
            list={list}
            renderItem={({ item }) => <CustomerCard customer={item} onOpen={open} />}
            loading={<Loading label="Loading customers..." />}
            failedTitle="Couldn't load customers"
            empty={
              <Notice
                icon="people-outline"
                title="No Customers Found"
                message={text ? 'Try a different search term' : 'Add your first customer to get started'}
              />
            }
          />
          <AddButton
            label="Add customer"
            icon="feather:user-plus"
            bottom={floor}
            onPress={() => navigation.navigate('CustomerCreate')}
          />
          <SegmentMenu
            visible={menuOpen}
            top={contentInset.paddingTop}
            rows={loadedRows}
            selected={segment}
            onSelect={setSegment}
            onClose={() => setMenuOpen(false)}
          />
        </>
      )}
    </FloatingScreen>
  );
}
