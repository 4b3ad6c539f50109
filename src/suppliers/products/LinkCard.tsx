/*
 * Draws one link between a supplier and a product, with its cost, order terms and preferred mark.
 * In view mode it only shows them; otherwise it also offers editing, unlinking and making this
 * supplier the preferred one. Editing is left to the parent, while the other two go through the
 * shared relation helpers to the product link calls.
 */
import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Labelled } from '@/ui/cards/Labelled';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { daysText, FootAction, IconAction, Terms } from '../cardParts';
import { askToRemove, changeRelation } from '../relations/relationChanges';
import {
  type SupplierProductLinkRecord,
  setPreferredSupplier,
  unlinkProductFromSupplier,
} from './productLinks';

const { semantic } = theme.colors;
const PREFERRED = {
  label: 'Preferred',
  icon: 'star',
  color: semantic.warning,
  background: semantic.warningSoft,
} as const;

interface LinkCardProps {
  link: SupplierProductLinkRecord;
  isViewMode: boolean;
  onEdit: (link: SupplierProductLinkRecord) => void;
}

export function LinkCard({ link, isViewMode, onEdit }: LinkCardProps) {
  const { id, product, cost_price, vendor_sku, is_preferred } = link;
  // An empty name falls back as well as a missing product, which a plain null check would not
  // cover.
  const name = product?.name || 'Unknown Product';
  // A missing discount counts as 0, and the Discount term is drawn only above 0.
  const discount = link.discount_percentage ?? 0;
  // The removal is passed as a function, so nothing is unlinked until askToRemove calls it.
  const unlink = () =>
    askToRemove(
      'Unlink Product',
      `Remove ${product?.name || 'this product'} from supplier?`,
      () => unlinkProductFromSupplier(id),
      'Unlink',
    );
  // A cost of null shows a dash, while 0 is a real price and is formatted. The line under the name
  // prefers the product's own SKU: with 'TK-1' there and a vendor SKU of 'V9', it reads TK-1 and
  // V9 appears only at the foot.
  return (
    <Card style={cardStyles.stack}>
      <View style={cardStyles.row}>
        <View style={cardStyles.fill}>
          <Text style={cardStyles.title}>{name}</Text>
          <View style={cardStyles.wrap}>
            <Text style={cardStyles.detail}>{product?.sku || vendor_sku || '—'}</Text>
            {is_preferred && <LookBadge look={PREFERRED} />}
          </View>
        </View>
        {!isViewMode && (
          <>
            <IconAction label={`Edit ${name}`} icon="create-outline" onPress={() => onEdit(link)} />
            <IconAction
              label={`Unlink ${name}`}
              icon="unlink-outline"
              color={semantic.danger}
              onPress={unlink}
            />
          </>
        )}
      </View>
      <Terms>
        <Labelled
          label="Cost"
          value={cost_price === null ? '—' : formatCurrency(cost_price, link.currency)}
        />
        <Labelled label="MOQ" value={link.moq ?? '—'} />
        <Labelled label="Lead Time" value={daysText(link.lead_time_days)} />
        {discount > 0 && <Labelled label="Discount" color={semantic.success} value={<>{discount}%</>} />}
      </Terms>
      {vendor_sku ? (
        <Text style={[cardStyles.detail, cardStyles.ruled]}>Vendor SKU: {vendor_sku}</Text>
      ) : null}
      {!isViewMode && !is_preferred && (
        <FootAction
          label="Set as Preferred Supplier"
          color={semantic.warning}
          onPress={() => changeRelation(() => setPreferredSupplier(link.product_id, id))}
        />
      )}
    </Card>
  );
}
