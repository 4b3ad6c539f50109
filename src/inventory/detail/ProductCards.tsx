import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { markupOn, percentText } from '@/ui/amounts/percent';
import { DetailCard } from '@/ui/cards/DetailCard';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { Tally } from '@/ui/cards/Tally';
import { Badge, Card } from '@/ui/kit';
import { colors } from '@/ui/theme';
import { productQrImage } from '../codes/productQr';
import { inventoryStyles, STOCK_TONES } from '../inventoryStyles';
import type { ProductWithStock } from '../records';
import type { ProductTransactionSummary } from '../stock/figures';
import { stockState } from '../stock/stockTotals';

type Props = { product: ProductWithStock };

const { semantic } = colors;

export function HeroCard({ product }: Props) {
  const state = stockState(product.total_stock, product.low_stock_threshold);
  const band = { out: 'OUT OF STOCK', low: 'LOW STOCK', ok: `${product.total_stock} in stock` }[state];
  return (
    <Card elevated style={styles.hero}>
      <View style={styles.picture}>
        <ProductPicture url={product.image_url} size={104} />
        <Text
          style={[styles.band, { color: STOCK_TONES[state].color, backgroundColor: STOCK_TONES[state].soft }]}
        >
          {band}
        </Text>
      </View>
      <View style={[inventoryStyles.fill, styles.lines]}>
        <Text accessibilityRole="header" style={inventoryStyles.name}>
          {product.name}
        </Text>
        {!!product.brand && <Text style={inventoryStyles.plain}>{product.brand}</Text>}
        <View style={inventoryStyles.wrap}>
          <Badge label={product.category || 'Uncategorized'} />
          {product.is_kit && (
            <Badge
              label="KIT"
              leading={<Ionicons name="layers-outline" size={12} color={semantic.info} />}
              color={semantic.info}
              backgroundColor={semantic.infoSoft}
            />
          )}
          <Text style={inventoryStyles.small}>{`SKU: ${product.sku || 'N/A'}`}</Text>
        </View>
        {!!product.barcode && <Text style={inventoryStyles.small}>{`Barcode: ${product.barcode}`}</Text>}
      </View>
    </Card>
  );
}

export const QrCard = ({ product }: Props) => (
  <DetailCard title="QR Code">
    <Image
      accessibilityLabel={`QR code of ${product.name}`}
      source={{ uri: productQrImage(product) }}
      style={styles.code}
    />
    <Text style={[inventoryStyles.small, styles.hint]}>Scan to add to sales</Text>
  </DetailCard>
);

const Price = (figure: ComponentProps<typeof Tally>) => (
  <View style={[inventoryStyles.row, inventoryStyles.half]}>
    <Tally roomy {...figure} />
  </View>
);

/** What the card calls "Margin" is the markup on the cost. */
export function PricingCard({ product }: Props) {
  const cost = product.cost_price ?? 0;
  const selling = product.selling_price ?? 0;
  return (
    <DetailCard title="Pricing">
      <View style={inventoryStyles.pair}>
        <Price label="Cost Price" value={formatCurrency(cost)} />
        <Price
          label="Selling Price"
          value={formatCurrency(product.selling_price)}
          color={colors.brand.primary}
        />
        <Price label="MRP" value={formatCurrency(product.mrp)} />
        <Price
          label="Margin"
          value={`${cost > 0 ? percentText(markupOn(cost, selling)) : 0}%`}
          color={selling < cost ? semantic.danger : semantic.success}
        />
      </View>
      {(product.tax_rate ?? 0) > 0 && (
        <View style={[inventoryStyles.row, inventoryStyles.ruled]}>
          <Text
            style={[inventoryStyles.plain, inventoryStyles.fill]}
          >{`Tax Rate: ${product.tax_rate}%`}</Text>
          {!!product.hsn_code && <Text style={inventoryStyles.plain}>{`HSN: ${product.hsn_code}`}</Text>}
        </View>
      )}
    </DetailCard>
  );
}

export function HistoryCard({ counts }: { counts: ProductTransactionSummary }) {
  if (!Object.values(counts).some(Boolean)) return null;
  return (
    <DetailCard title="Transaction History">
      <View style={inventoryStyles.row}>
        <Tally icon="document-text-outline" label="Quoted" value={counts.quoted} />
        <Tally icon="cart-outline" label="Ordered" value={counts.ordered} />
        <Tally icon="receipt-outline" label="Invoiced" value={counts.invoiced} />
        <Tally icon="arrow-undo-outline" label="Returned" value={counts.returned} />
      </View>
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  picture: { borderRadius: 12, overflow: 'hidden' },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingVertical: 4,
    fontSize: 10,
    fontWeight: '700',
    textAlign: 'center',
    textTransform: 'uppercase',
  },
  lines: { gap: 5 },
  code: { width: 150, height: 150, alignSelf: 'center' },
  hint: { textAlign: 'center' },
});
