/*
 * A supplier's tab of linked products, with one sheet for both adding and editing. What is passed
 * to open decides between them: null starts a new link, a stored link is edited.
 */
import { useMemo } from 'react';
import { useSheet } from '@/ui/asking/useSheet';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { RelationList, type RelationTabProps, useRelation } from '../relations/RelationList';
import { LinkCard } from './LinkCard';
import { LinkSheet } from './LinkSheet';
import { fetchSupplierProducts, type SupplierProductLinkRecord } from './productLinks';

export function SupplierProductsTab({ supplierId, isViewMode, paddingBottom }: RelationTabProps) {
  const links = useRelation('supplier products', supplierId, fetchSupplierProducts);
  // Product ids for the picker to leave out. Until the links are read the set is empty, since a
  // Set can be made from undefined.
  const linked = useMemo(() => new Set(links.data?.map(({ product_id }) => product_id)), [links.data]);
  const [sheet, open] = useSheet<SupplierProductLinkRecord | null>();
  // Belongs to the tab and not to the sheet, which is unmounted on closing.
  const entry = useNewRecord();
  return (
    <>
      <RelationList
        rows={links}
        isViewMode={isViewMode}
        paddingBottom={paddingBottom}
        add={{ title: 'Link Product', onPress: () => open(null) }}
        empty={{
          icon: 'cube-outline',
          title: 'No products linked',
          hint: 'Link products to track supplier-specific pricing and terms',
        }}
        card={(link) => <LinkCard link={link} isViewMode={isViewMode} onEdit={open} />}
      />
      {sheet && (
        <LinkSheet key={sheet.id} supplierId={supplierId} sheet={sheet} entry={entry} linked={linked} />
      )}
    </>
  );
}
