import { memo } from 'react';
import { PixelRatio, StyleSheet, Text, View } from 'react-native';
import { IconFact } from '@/ui/cards/IconFact';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { Badge, Card, Currency } from '@/ui/kit';
import { colors, theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { inventoryStyles, STOCK_TONES } from '../inventoryStyles';
import type { ListedProduct } from '../records';
import { stockState } from '../stock/stockTotals';
import { isProductIncomplete } from './productList';

/** Rows grow with the size of letters that is set on the phone, or their lines would overlap. */
const GROWTH = Math.max(1, PixelRatio.getFontScale());
/** The height of a row with the gap below it. All rows are equally high, so that the list knows where each one is without measuring it. */
export const PRODUCT_ROW_HEIGHT = 102 * GROWTH;
const GAP = 4;
const PICTURE_SIZE = 56;

const { semantic } = colors;

interface ProductRowProps {
  product: ListedProduct;
  isInKit: boolean;
  onOpen: (productId: string) => void;
}

export const ProductRow = memo(({ product, isInKit, onOpen }: ProductRowProps) => {
  const { created_at, updated_at } = product;
  const isIncomplete = isProductIncomplete(product);
  const tone = STOCK_TONES[stockState(product.total_stock, product.low_stock_threshold)];
  return (
    <Card style={[styles.card, isIncomplete && styles.incomplete]} onPress={() => onOpen(product.id)}>
      <View style={styles.picture}>
        <ProductPicture
          url={product.image_url}
          size={PICTURE_SIZE}
          icon="image-outline"
          color={semantic.warning}
          fill={isIncomplete ? semantic.warningSoft : undefined}
        />
        {/* Beside the name it would leave a narrow phone half of that. */}
        {isIncomplete && <Text style={styles.mark}>Needs Details</Text>}
      </View>
      <View style={inventoryStyles.fill}>
        <View style={styles.line}>
          <Text numberOfLines={1} style={inventoryStyles.strong}>
            {product.name}
          </Text>
          {product.is_kit && <Text style={[styles.mark, styles.kit]}>Kit</Text>}
          {isInKit && <Text style={[styles.mark, styles.inKit]}>In Kit</Text>}
        </View>
        <View style={styles.line}>
          <Text numberOfLines={1} style={[inventoryStyles.small, styles.sku]}>
            {product.sku || 'No SKU'}
          </Text>
          <Text style={[styles.figure, styles.stock, { color: tone.color, backgroundColor: tone.soft }]}>
            {product.total_stock}
          </Text>
        </View>
        <View style={styles.line}>
          {!!product.category && <Badge label={product.category} style={styles.category} />}
          <View style={styles.figure}>
            <Currency size="sm" amount={product.selling_price ?? 0} />
          </View>
        </View>
        {!!product.supplier_name && (
          <View style={styles.line}>
            <IconFact lines={1} icon="business-outline">
              {product.supplier_name}
            </IconFact>
          </View>
        )}
        <View style={styles.line}>
          <IconFact lines={1} icon="calendar-outline">
            {formatPattern(created_at, 'dd MMM yy')}
          </IconFact>
          {!!updated_at && updated_at !== created_at && (
            <IconFact lines={1} icon="pencil-outline">
              {formatPattern(updated_at, 'dd MMM yy')}
            </IconFact>
          )}
        </View>
      </View>
    </Card>
  );
});

const styles = StyleSheet.create({
  card: {
    ...inventoryStyles.row,
    height: PRODUCT_ROW_HEIGHT - GAP,
    marginHorizontal: 16,
    marginBottom: GAP,
    paddingVertical: 0,
    paddingHorizontal: 8,
    overflow: 'hidden',
    // What an incomplete product's mark goes back to: Android draws nothing in a clipped card whose edge has lost its width.
    borderLeftWidth: theme.card.borderWidth,
  },
  incomplete: { borderLeftWidth: 3, borderLeftColor: semantic.warning },
  picture: { width: PICTURE_SIZE, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 5, height: 17.5 * GROWTH },
  mark: {
    flexShrink: 0,
    paddingHorizontal: 5,
    paddingVertical: 1,
    borderRadius: 5,
    fontSize: 10,
    fontWeight: '600',
    textAlign: 'center',
    color: '#92400E',
    backgroundColor: semantic.warningSoft,
  },
  kit: { color: semantic.info, backgroundColor: semantic.infoSoft },
  inKit: { color: colors.executive.accent, backgroundColor: '#EDE9FE' },
  // A SKU is up to 26 letters long, and two products may differ only in the last one, so it must not be cut.
  sku: { fontSize: 11 },
  category: { flexShrink: 1, alignSelf: 'center', paddingVertical: 0, paddingHorizontal: 5 },
  figure: { flexShrink: 0, marginLeft: 'auto' },
  stock: {
    minWidth: 28,
    paddingHorizontal: 6,
    borderRadius: 9,
    fontSize: 13,
    lineHeight: 17,
    fontWeight: '700',
    textAlign: 'center',
  },
});
