/*
 * Draws the discount card, where percent, amount and final price are three ways to enter the same
 * discount. It keeps no state: typing goes to discount.type, leaving a field to discount.leave,
 * and the texts and the amount come back through entry. Below the fields stand the error, a
 * warning about the margin and the resulting price.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { inventoryStyles } from '@/inventory/inventoryStyles';
import { currencyMark, formatCurrency, roundToCents } from '@/ui/amounts/money';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { Card, Currency } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { colors } from '@/ui/theme';
import { type Field, plainMoney } from './discountEntry';
import type { Discount } from './useDiscount';

export function DiscountSection({ discount }: { discount: Discount }) {
  const { sellingPrice, mrp, entry, error, limits } = discount;
  // A maxPercent of null shows no limit, whereas 0 does show "Max 0%". A floorPrice of 0 hides the
  // minimum price.
  const { basePrice, baseLabel, floorPrice, maxPercent } = limits;
  const hasPrice = basePrice > 0;
  const isDiscounted = hasPrice && entry.amount > 0;
  // Builds the props that the three fields share. They are spread into the field, so a prop that
  // is to differ must come after the spread, as the final price's placeholder does to show the
  // base price instead of 0.
  const field = (name: Field, maxLength: number) =>
    ({
      inputMode: 'decimal',
      returnKeyType: 'done',
      placeholder: '0',
      maxLength,
      containerStyle: inventoryStyles.fill,
      value: entry.texts[name],
      onChangeText: (text: string) => discount.type(name, text),
      // Clears a lone 0 on focus, so that typing 5 gives "5" and not "05".
      onFocus: () => entry.texts[name] === '0' && discount.type(name, ''),
      onBlur: () => discount.leave(name),
    }) as const;
  // Without a base price there is nothing to take an amount from, so the two money fields are
  // locked and lose their currency mark.
  const money = { editable: hasPrice, prefix: hasPrice ? currencyMark() : undefined };

  // The warning compares what is left of the MRP with the selling price. With an MRP of 1250 and a
  // selling price of 1000, an amount of 250 leaves 1000 and shows it, while 249.99 leaves 1000.01
  // and doesn't. Rounding to cents first keeps floating-point remainders from tipping the
  // comparison. An error hides the "Save" text, but not the resulting price.
  return (
    <Card style={styles.card}>
      <View style={inventoryStyles.row}>
        <Ionicons name="pricetag-outline" size={16} color={colors.brand.primary} />
        <Text style={[inventoryStyles.strong, inventoryStyles.fill]}>Discount</Text>
        {maxPercent !== null && (
          <Text style={inventoryStyles.plain}>{`Max ${roundToCents(maxPercent)}%`}</Text>
        )}
      </View>
      {discount.offersBase && (
        <Segments
          options={[
            { label: `SP ${plainMoney(sellingPrice)}`, value: 'selling' },
            { label: `MRP ${plainMoney(mrp)}`, value: 'mrp' },
          ]}
          selected={discount.priceBase}
          onSelect={discount.chooseBase}
        />
      )}
      <View style={inventoryStyles.row}>
        <TextField accessibilityLabel="Discount percent" suffix="%" {...field('percent', 5)} />
        <TextField accessibilityLabel="Discount amount" {...money} {...field('amount', 8)} />
      </View>
      <View style={[inventoryStyles.row, styles.final]}>
        <TextField label="Final Price" {...money} {...field('final', 10)} placeholder={String(basePrice)} />
        <Text style={styles.saving}>{isDiscounted && !error ? `Save ${plainMoney(entry.amount)}` : ''}</Text>
      </View>
      {error && <Banner tone="danger" text={error} />}
      {isDiscounted && mrp > 0 && sellingPrice > 0 && roundToCents(mrp - entry.amount) <= sellingPrice && (
        <Banner tone="warning" text="Bonus exhausted — full discount from your margin" />
      )}
      {isDiscounted && (
        <View style={styles.outcome}>
          <View style={inventoryStyles.wrap}>
            <Text style={inventoryStyles.plain}>{baseLabel}</Text>
            <Text style={[inventoryStyles.plain, styles.struck]}>{formatCurrency(basePrice)}</Text>
            <Ionicons name="arrow-forward" size={14} color={colors.text.secondary} />
            <Currency amount={roundToCents(basePrice - entry.amount)} color={colors.brand.primaryDark} />
          </View>
          {floorPrice > 0 && (
            <Text style={inventoryStyles.small}>{`Min price: ${plainMoney(floorPrice)}`}</Text>
          )}
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 12 },
  final: { alignItems: 'flex-end' },
  saving: { flex: 1, paddingBottom: 15, fontSize: 14, fontWeight: '600', color: colors.brand.primaryDark },
  outcome: { alignItems: 'center', gap: 2 },
  struck: { textDecorationLine: 'line-through' },
});
