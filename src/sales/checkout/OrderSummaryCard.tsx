/*
 * Lists what is being quoted and how its total comes about, with the tax choice between the tax
 * and the grand total. The amounts arrive finished from `useCheckout`, and nothing is added up
 * here. Choosing a tax mode or typing a rate calls a setter in `tax`, and the new figures come
 * back as props.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { Badge, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { BucketItem } from '../cart/bucketItems';
import type { TaxMode } from './checkoutTax';
import type { Checkout } from './useCheckout';

/** The cart's lines and totals, and the choice of the tax. */
export function OrderSummaryCard({ items, totals, tax, grandTotal }: Checkout) {
  // The badge counts lines, not pieces. A discount of 0 leaves out its row, while the tax row
  // stays even at 0, so that the effect of the choice below it can be seen.
  return (
    <DetailCard title="Order Summary" action={<Badge label={`${items.length} items`} />}>
      {items.map((item) => (
        <Line key={item.id} item={item} />
      ))}
      <View style={styles.rule} />
      <Figure label="Subtotal" amount={totals.subtotal} />
      {totals.discount > 0 && (
        <Figure label="Discount" less amount={totals.discount} color={theme.colors.semantic.success} />
      )}
      <Figure label={`Tax ${tax.suffix}`} amount={tax.amount} />
      <TaxChoice tax={tax} />
      <View style={[styles.row, styles.grand]}>
        <Text style={styles.total}>Grand Total</Text>
        <Currency amount={grandTotal} size="lg" />
      </View>
    </DetailCard>
  );
}

/**
 * `finalPrice` is shown as it stands and isn't multiplied by the quantity beside it.
 */
function Line({ item }: { item: BucketItem }) {
  return (
    <View style={styles.row}>
      <View style={styles.names}>
        <Text numberOfLines={2} style={styles.name}>
          {item.productName}
        </Text>
        <Text style={styles.sku}>{item.sku}</Text>
      </View>
      <Text style={styles.quantity}>{`×${item.quantity}`}</Text>
      <Currency amount={item.finalPrice} size="sm" />
    </View>
  );
}

/**
 * The type ties each value to `TaxMode`, so a mode that `useCheckout` doesn't know fails to
 * compile.
 */
const TAX_MODES: { label: string; value: TaxMode }[] = [
  { label: 'Auto', value: 'auto' },
  { label: '0%', value: 'zero' },
  { label: 'Custom', value: 'custom' },
];

/**
 * The rate field exists only in custom mode. Its text is held in `tax` as typed, not as a number,
 * so a half-typed rate such as "5." can stay in the field while `tax.error` says what is wrong, if
 * anything.
 */
function TaxChoice({ tax }: Pick<Checkout, 'tax'>) {
  return (
    <>
      <Segments options={TAX_MODES} selected={tax.mode} onSelect={tax.setMode} />
      {tax.mode === 'custom' && (
        <TextField
          accessibilityLabel="Tax rate"
          placeholder="Tax %"
          inputMode="decimal"
          suffix="%"
          value={tax.customText}
          onChangeText={tax.setCustomText}
          error={tax.error}
        />
      )}
    </>
  );
}

/**
 * `names` takes the width that quantity and price leave over, so long product names wrap within
 * it. `grand` may wrap, which puts a very wide total below its label.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: theme.spacing.sm },
  grand: { flexWrap: 'wrap', rowGap: 2 },
  names: { flex: 1 },
  name: { fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  sku: { fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
  quantity: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  rule: { height: 1, backgroundColor: theme.colors.neutral.border },
  total: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
});
