/*
 * Frames the supplier form with a header, a tab bar and the content of the chosen tab. The form's
 * state is created here, above the tabs, so what was typed on the info page survives a visit to
 * another tab. The other tabs work on a stored supplier's id, so a new supplier gets only the info
 * page, without a tab bar.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { cardStyles } from '@/ui/cards/cardStyles';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { SupplierAddressesTab } from '../addresses/SupplierAddressesTab';
import { SupplierContactsTab } from '../contacts/SupplierContactsTab';
import { SupplierDocumentsTab } from '../documents/SupplierDocumentsTab';
import { SupplierProductsTab } from '../products/SupplierProductsTab';
import { SupplierTagsTab } from '../tags/SupplierTagsTab';
import { InfoTab } from './InfoTab';
import { SupplierTabBar, type TabKey } from './SupplierTabBar';
import { typeOf } from './supplierTypes';
import { type SupplierFormOptions, useSupplierForm } from './useSupplierForm';

/**
 * One component for each tab except 'info'. They are rendered from one place with the same three
 * props, so a new tab key needs an entry here and a component that accepts them.
 */
const RELATIONS = {
  contacts: SupplierContactsTab,
  addresses: SupplierAddressesTab,
  products: SupplierProductsTab,
  documents: SupplierDocumentsTab,
  tags: SupplierTagsTab,
};

export function SupplierEditor(options: SupplierFormOptions) {
  const { stored } = options;
  const leave = useLeaveScreen();
  const form = useSupplierForm(options);
  const [tab, setTab] = useState<TabKey>('info');
  const isViewMode = form.mode === 'view';
  // False on the info tab, which leads to the `ScrollView` branch below. A relation tab is kept
  // out of that `ScrollView` and receives the bottom inset as a prop instead.
  const Relation = tab !== 'info' && RELATIONS[tab];
  // Built once and placed in both branches: above a relation tab it stays put, while on the info
  // page it scrolls with the form.
  const tabBar = stored && <SupplierTabBar selected={tab} onSelect={setTab} />;

  return (
    <FloatingScreen
      title={{ create: 'New Supplier', edit: 'Edit Supplier', view: stored?.name || 'Supplier' }[form.mode]}
      subtitle={isViewMode && stored?.supplier_type ? typeOf(stored.supplier_type).label : undefined}
      onBack={leave}
      actions={
        isViewMode && (
          <FloatingHeaderAction icon="create-outline" label="Edit supplier" onPress={form.handleEdit} />
        )
      }
    >
      {({ scrollProps, contentInset }) =>
        Relation && stored ? (
          <View style={[cardStyles.fill, { paddingTop: contentInset.paddingTop }]}>
            {tabBar}
            <Relation
              supplierId={stored.id}
              isViewMode={isViewMode}
              paddingBottom={contentInset.paddingBottom}
            />
          </View>
        ) : (
          <ScrollView
            {...scrollProps}
            contentContainerStyle={contentInset}
            keyboardShouldPersistTaps="handled"
          >
            {tabBar}
            <InfoTab form={form} />
          </ScrollView>
        )
      }
    </FloatingScreen>
  );
}
