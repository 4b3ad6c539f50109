/*
 * Renders the facts of a scanned product in three blocks: head, prices and particulars. Each takes
 * the same product and rights, and a fact appears only if its right, where it has one, allows it
 * and the product has a value for it. The name, SKU, barcode, stock badge and MRP depend on no
 * right. Nothing is read or changed here, so the blocks can be placed independently.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { QrScanResult } from '@/inventory/codes/resolveCode';
import { inventoryStyles, STOCK_TONES } from '@/inventory/inventoryStyles';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { Tally } from '@/ui/cards/Tally';
import { Badge, Card } from '@/ui/kit';
import { colors } from '@/ui/theme';
import type { SheetRights } from './sheetRights';

interface FactsProps {
  product: QrScanResult;
  rights: SheetRights;
}

export function ProductHead({ product, rights }: FactsProps) {
  const { sku, barcode, category, subcategory, inventory } = product;
  // A missing right or value leaves something falsy in the array, which flatMap drops. "Sofas"
  // with the subcategory "Corner" becomes "Sofas › Corner". The Set used when rendering removes
  // repeats, because the chip's text is also its key: if material and finish are both "Oak", one
  // badge appears.
  const chips = [
    rights.showCategory && category && (subcategory ? `${category} › ${subcategory}` : category),
    rights.showMaterial && product.material,
    rights.showFinish && product.finish,
    rights.showStyle && product.style,
    rights.showSize && product.sizeName,
  ].flatMap((chip) => chip || []);
  // Without the right to quantities the badge still tells whether the product is in stock, just
  // not how many there are. A product without inventory counts as out of stock.
  const inStock = rights.showQuantityDetails ? `${inventory?.availableQuantity ?? 0} in stock` : 'In stock';
  const tone = STOCK_TONES[inventory?.inStock ? 'ok' : 'out'];
  return (
    <View style={styles.head}>
      {rights.showImages && <ProductPicture url={product.imageUrl} size={96} />}
      <View style={[inventoryStyles.fill, styles.lines]}>
        <Text accessibilityRole="header" numberOfLines={2} style={inventoryStyles.name}>
          {product.name}
        </Text>
        {rights.showBrand && !!product.brand && <Text style={inventoryStyles.plain}>{product.brand}</Text>}
        {!!sku && <IconFact icon="pricetag-outline">{sku}</IconFact>}
        {!!barcode && barcode !== sku && <IconFact icon="barcode-outline">{barcode}</IconFact>}
        <View style={inventoryStyles.wrap}>
          {[...new Set(chips)].map((chip) => (
            <Badge key={chip} label={chip} />
          ))}
        </View>
        <Badge
          label={inventory?.inStock ? inStock : 'Out of stock'}
          color={tone.color}
          backgroundColor={tone.soft}
        />
      </View>
    </View>
  );
}

export function PriceCard({ product: { mrp, costPrice, margin, hsnCode, taxRate }, rights }: FactsProps) {
  // A cost that is missing or 0 counts as unknown and hides the margin too, since that would give
  // the cost away or mean nothing without it. A margin of 0 is a real figure and shows as "0.0%",
  // hence the check for a number instead of for a truthy value.
  const showsCost = rights.showCostPrice && (costPrice ?? 0) > 0;
  return (
    <Card style={styles.prices}>
      <View style={[inventoryStyles.pair, styles.figures]}>
        <Tally roomy label="MRP" value={formatCurrency(mrp)} color={colors.brand.primaryDark} />
        {showsCost && <Tally roomy label="Cost" value={formatCurrency(costPrice)} />}
        {showsCost && rights.showMargin && typeof margin === 'number' && (
          <Tally roomy label="Margin" value={`${margin.toFixed(1)}%`} />
        )}
      </View>
      {rights.showHsnTax && !!hsnCode && (
        <Text
          style={[inventoryStyles.small, styles.centred]}
        >{`HSN: ${hsnCode} | Tax: ${taxRate ?? 0}%`}</Text>
      )}
    </Card>
  );
}

/** Where the goods are, who supplies them, and what they are. */
export function Particulars({ product: { inventory, supplierName, description }, rights }: FactsProps) {
  // Spreading false adds nothing, so a missing right leaves out its tiles. The final filter keeps
  // 0 but drops null, undefined and empty text: "Available 0" is worth showing. A reservation of 0
  // is turned into null beforehand to drop it. With 0 available, 4 on hand and 4 reserved, three
  // tiles appear; with 4, 4 and 0, only the first two.
  const tiles = Object.entries({
    ...(rights.showQuantityDetails && {
      Available: inventory?.availableQuantity,
      'On Hand': inventory?.quantity,
      Reserved: (inventory?.reservedQuantity ?? 0) > 0 ? inventory?.reservedQuantity : null,
    }),
    ...(rights.showWarehouseLocation && { Warehouse: inventory?.warehouse }),
    ...(rights.showBinLocation && { Bin: inventory?.location }),
  }).flatMap(([label, value]) => (value || value === 0 ? [{ label, value }] : []));
  // The label serves as the key and also picks the wider tile, so renaming "Warehouse" above means
  // changing the comparison here. Without tiles the "Inventory" heading goes as well.
  return (
    <>
      {tiles.length > 0 && (
        <View style={styles.lines}>
          <Text style={inventoryStyles.strong}>Inventory</Text>
          <View style={inventoryStyles.wrap}>
            {tiles.map(({ label, value }) => (
              <View key={label} style={[styles.tile, label === 'Warehouse' && styles.wide]}>
                <Tally label={label} value={value} />
              </View>
            ))}
          </View>
        </View>
      )}
      {rights.showSupplier && !!supplierName && (
        <View style={inventoryStyles.row}>
          <Text style={inventoryStyles.plain}>Supplier</Text>
          <Text style={inventoryStyles.strong}>{supplierName}</Text>
        </View>
      )}
      {rights.showDescription && !!description && (
        <View style={styles.lines}>
          <Text style={inventoryStyles.strong}>Description</Text>
          <Text numberOfLines={3} style={inventoryStyles.plain}>
            {description}
          </Text>
        </View>
      )}
    </>
  );
}

/**
 * A tile starts at 30% of the width and a warehouse at 60%, which leaves a tenth for gaps when the
 * two share a row; flexGrow then fills up the rest.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 12 },
  lines: { gap: 5 },
  prices: { gap: 8, padding: 12, backgroundColor: colors.neutral.surface },
  figures: { columnGap: 12 },
  centred: { textAlign: 'center' },
  tile: {
    flexDirection: 'row',
    flexGrow: 1,
    flexBasis: '30%',
    padding: 10,
    borderRadius: 10,
    backgroundColor: colors.neutral.card,
  },
  wide: { flexBasis: '60%' },
});
