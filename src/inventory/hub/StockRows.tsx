/*
 * Draws the rows of the warehouses and alerts tabs. Both take their figures ready-made from the
 * records; the alert row adds wording and colour by whether stock is zero, and reports presses by
 * product id.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { IconTile } from '@/ui/cards/IconTile';
import { Tally } from '@/ui/cards/Tally';
import { Badge, Card } from '@/ui/kit';
import { colors } from '@/ui/theme';
import { inventoryStyles, STOCK_TONES } from '../inventoryStyles';
import type { ListedProduct, WarehouseSummary } from '../records';

/**
 * Any type other than retail gets the business icon. A warehouse without a code shows its type in
 * that place, and the style capitalises it, so "retail" reads "Retail".
 */
export const WarehouseRow = ({ warehouse }: { warehouse: WarehouseSummary }) => (
  <Card style={styles.card}>
    <View style={inventoryStyles.row}>
      <IconTile
        round
        icon={warehouse.warehouse_type === 'retail' ? 'storefront' : 'business'}
        color={colors.brand.primary}
        background={colors.brand.primarySoft}
      />
      <View style={inventoryStyles.fill}>
        <Text style={inventoryStyles.strong}>{warehouse.name}</Text>
        <Text style={[inventoryStyles.small, styles.code]}>{warehouse.code || warehouse.warehouse_type}</Text>
      </View>
      {warehouse.is_default && <Badge label="Default" status="approved" />}
    </View>
    <View style={[inventoryStyles.pair, inventoryStyles.ruled]}>
      <Tally roomy label="Products" value={warehouse.product_count} />
      <Tally roomy label="Stock Value" value={formatCurrency(warehouse.total_stock_value)} />
    </View>
  </Card>
);

interface AlertRowProps {
  product: ListedProduct;
  onOpen: (productId: string) => void;
  /**
   * Left out when the user may not adjust stock; the button then isn't drawn.
   */
  onRestock?: (productId: string) => void;
}

/**
 * The button stands beside the pressable part, not inside it, so adding stock doesn't open the
 * product as well. A stock of 5 with a threshold of 5 reads "Only 5 left (min: 5)".
 */
export const AlertRow = memo(
  ({ product: { id, name, total_stock, low_stock_threshold }, onOpen, onRestock }: AlertRowProps) => {
    const isOut = total_stock === 0;
    // One tone colours the card's edge, the icon and the text, so they can't disagree.
    const { color, soft } = STOCK_TONES[isOut ? 'out' : 'low'];
    return (
      <Card style={[styles.card, styles.alert, { borderLeftColor: color }]}>
        <Pressable accessibilityRole="button" onPress={() => onOpen(id)} style={styles.subject}>
          <IconTile round icon={isOut ? 'warning' : 'alert-circle'} color={color} background={soft} />
          <View style={inventoryStyles.fill}>
            <Text numberOfLines={1} style={inventoryStyles.strong}>
              {name}
            </Text>
            <Text style={[inventoryStyles.plain, { color }]}>
              {isOut ? 'Out of Stock' : `Only ${total_stock} left (min: ${low_stock_threshold ?? 0})`}
            </Text>
          </View>
        </Pressable>
        {onRestock && (
          <IconButton icon="add" label={`Add stock of ${name}`} look="soft" onPress={() => onRestock(id)} />
        )}
      </Card>
    );
  },
);

/**
 * The alert style drops the card's own padding and the subject brings 12 of its own, so the
 * pressable area reaches the card's edge. It must come after card in the style array to win.
 */
const styles = StyleSheet.create({
  card: { gap: 10, marginHorizontal: 16, marginBottom: 8 },
  code: { textTransform: 'capitalize' },
  alert: { ...inventoryStyles.row, padding: 0, paddingRight: 12, borderLeftWidth: 3 },
  subject: { ...inventoryStyles.row, ...inventoryStyles.fill, padding: 12 },
});
