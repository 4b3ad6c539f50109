/*
 * Connects the list of a supplier's addresses with the sheet that edits them. The add button opens
 * the sheet with null and a card's edit button opens it with its record, so a single sheet serves
 * both cases.
 */
import { useSheet } from '@/ui/asking/useSheet';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { RelationList, type RelationTabProps, useRelation } from '../relations/RelationList';
import { AddressCard } from './AddressCard';
import { AddressSheet } from './AddressSheet';
import { fetchSupplierAddresses, type SupplierAddressRecord } from './addresses';

/** A supplier's addresses on the supplier screen, with a sheet to add and edit them. */
export function SupplierAddressesTab({ supplierId, isViewMode, paddingBottom }: RelationTabProps) {
  // The rows come from `fetchSupplierAddresses`, which leaves out addresses marked inactive.
  const addresses = useRelation('addresses', supplierId, fetchSupplierAddresses);
  const [sheet, open] = useSheet<SupplierAddressRecord | null>();
  // Held in the tab and not in the sheet, so it outlives a sheet that is closed. The sheet is
  // keyed by `sheet.id`, and a changed id mounts it afresh with its own starting fields.
  const entry = useNewRecord();
  return (
    <>
      <RelationList
        rows={addresses}
        isViewMode={isViewMode}
        paddingBottom={paddingBottom}
        add={{ title: 'Add Address', onPress: () => open(null) }}
        empty={{
          icon: 'location-outline',
          title: 'No addresses added',
          hint: 'Add billing, shipping, warehouse addresses',
        }}
        card={(address) => <AddressCard address={address} isViewMode={isViewMode} onEdit={open} />}
      />
      {sheet && <AddressSheet key={sheet.id} supplierId={supplierId} sheet={sheet} entry={entry} />}
    </>
  );
}
