/*
 * Loads the inventory and places it in a floating screen with a search field in the header. Typed
 * text passes through a deferred copy to HubLists, which does the filtering. Without data the body
 * shows the state of the read instead.
 */
import { useDeferredValue } from 'react';
import { View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { NotReady } from '@/ui/read/ReadView';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { inventoryStyles } from '../inventoryStyles';
import { HubLists } from './HubLists';
import { useInventory } from './useInventory';

export function InventoryScreen() {
  const { navigate } = useAppNavigation();
  const { canView } = useAccess();
  const inventory = useInventory();
  const { text, field, open } = useHeaderSearch('Search products, vendors...');
  // The field shows text at once while this copy may lag behind. HubLists is memoised, so it can
  // sit out the urgent render as long as its other props are unchanged too.
  const search = useDeferredValue(text);
  const { data, error, retry, refresh, refreshing } = inventory;

  // No actions before there is data, nor while the search field takes the header's place.
  const actions = data && !field && (
    <>
      <FloatingHeaderAction icon="search" label="Search products" onPress={open} />
      <FloatingHeaderAction
        icon="scan"
        label="Scan product"
        onPress={() => navigate('QRScanner', { context: 'warehouse' })}
      />
      {canView('AddProduct') && (
        <FloatingHeaderAction icon="add" label="Add product" onPress={() => navigate('AddProduct')} />
      )}
    </>
  );

  // Data decides what is drawn, not the error: a failed refresh with data present keeps the lists
  // and passes the error to them.
  return (
    <FloatingScreen
      title="Inventory"
      subtitle="Products & Stock Management"
      replace={field}
      actions={actions}
    >
      {(frame) =>
        data ? (
          <HubLists
            inventory={data}
            search={search}
            frame={frame}
            error={error}
            retry={retry}
            refresh={refresh}
            refreshing={refreshing}
          />
        ) : (
          <View style={[inventoryStyles.fill, frame.contentInset]}>
            <NotReady
              read={inventory}
              loading="Loading inventory..."
              failedTitle="Couldn't load the inventory"
            />
          </View>
        )
      }
    </FloatingScreen>
  );
}
