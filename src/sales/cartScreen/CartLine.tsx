/*
 * Draws one cart line as a card with its prices, a quantity stepper and a discount field. The card
 * keeps no state: an edit goes to the cart store under the line's id, and the changed figures come
 * back through the props. A discount takes two steps, since each keystroke is handed over as a
 * draft and the handlers from `useTakenText` then have the store apply it. Tapping the name leaves
 * the cart for the scanner screen if the line has a product id.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { currencyMark, plainAmount } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { Stepper } from '@/ui/fields/Stepper';
import { TextField } from '@/ui/fields/TextField';
import { checkTypedNumber } from '@/ui/fields/typedNumber';
import { useTakenText } from '@/ui/fields/useTakenText';
import { Badge, Card, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import type { BucketItem } from '../cart/bucketItems';
import { round2 } from '../cart/lineMoney';
import type { Cart } from './cartStore';

interface CartLineProps {
  /**
   * Total, percentage and approval flag arrive already worked out; the card shows them and derives
   * no money itself.
   */
  item: BucketItem;
  /** The text in the discount field; none until somebody types there. */
  draft?: string;
  cart: Cart;
}

/**
 * `memo` compares the three props by reference, so a draft typed for one line need not redraw the
 * others. An item changed in place, instead of replaced, would leave old figures on the card.
 */
export const CartLine = memo(function CartLine({ item, draft, cart }: CartLineProps) {
  // Cancel has no handler, so the line goes only through the second button.
  const remove = () =>
    showAlert('Remove Item', 'Remove this item from cart?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Remove', style: 'destructive', onPress: () => cart.remove(item.id) },
    ]);

  // The discount field prefers the draft through `??`, so a draft that has been cleared still
  // counts and the applied amount does not jump back while somebody types. `useTakenText` is a
  // hook called inside the JSX, which is why the field must not be put behind a condition; its
  // props are spread last and win over the same names above. The percentage is tested with `> 0`
  // because a bare 0 would itself be rendered, and React Native rejects text outside `Text`.
  return (
    <Card style={styles.card}>
      <View style={styles.row}>
        <ProductName item={item} />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`Remove ${item.productName}`}
          hitSlop={10}
          onPress={remove}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <Text style={styles.remove}>🗑️</Text>
        </Pressable>
      </View>
      <View style={styles.row}>
        <Text style={styles.label}>Unit Price:</Text>
        <Currency amount={item.sellingPrice} size="sm" />
      </View>
      <View style={styles.row}>
        <Text style={styles.label}>Quantity:</Text>
        <Stepper
          value={item.quantity}
          name={`quantity of ${item.productName}`}
          onStep={(step) => cart.changeQuantity(item.id, step)}
        />
      </View>
      <View style={styles.row}>
        <View style={styles.discountLabel}>
          <Text style={styles.label}>{`Discount (${currencyMark()} off total):`}</Text>
          {item.discountPercent > 0 && (
            <Text style={styles.percent}>{`${round2(item.discountPercent)}%`}</Text>
          )}
        </View>
        <TextField
          accessibilityLabel={`Discount on ${item.productName}`}
          containerStyle={styles.discount}
          prefix={currencyMark()}
          inputMode="decimal"
          placeholder="0"
          maxLength={8}
          value={draft ?? written(item.discountAmount)}
          error={checkTypedNumber(draft ?? '').error}
          onChangeText={(text) => cart.typeDiscount(item.id, text)}
          {...useTakenText(() => cart.applyDiscount(item.id))}
        />
      </View>
      {item.requiresApproval && (
        <Badge
          status="pending"
          label={item.maxAllowed ? `Needs approval · limit ${item.maxAllowed}%` : 'Needs approval'}
        />
      )}
      <View style={[styles.row, styles.total]}>
        <Text style={styles.totalLabel}>Total:</Text>
        <Currency amount={item.finalPrice} />
      </View>
    </Card>
  );
});

/** "150" or "150.50" */
const written = (amount: number) =>
  amount > 0 ? (Number.isInteger(amount) ? String(amount) : plainAmount(amount)) : '';

/** Opens a catalogue product as if its code had been scanned. */
function ProductName({ item }: { item: BucketItem }) {
  const navigation = useAppNavigation();
  // Without a product id there is nothing to open, so the press, the button role and the chevron
  // all depend on it.
  const { productId } = item;
  return (
    <Pressable
      accessibilityRole={productId ? 'button' : undefined}
      disabled={!productId}
      onPress={() =>
        productId && navigation.navigate('QRScanner', { qrIdentifier: productId, context: 'sales' })
      }
      style={({ pressed }) => [styles.names, pressed && styles.pressed]}
    >
      <View style={styles.nameRow}>
        <Text style={styles.name}>{item.productName}</Text>
        {productId && <Ionicons name="chevron-forward" size={16} color={theme.colors.text.muted} />}
      </View>
      <Text style={styles.sku}>{dotted(item.sku, item.dimensions, item.specifications)}</Text>
    </Pressable>
  );
}

/**
 * `names` takes the free width and `name` may shrink, so a long product name wraps and leaves the
 * chevron and the remove button in view.
 */
const styles = StyleSheet.create({
  card: { gap: theme.spacing.xs },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: theme.spacing.sm },
  names: { flex: 1 },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: {
    flexShrink: 1,
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  sku: { marginTop: 2, fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
  remove: { fontSize: 18 },
  label: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  discountLabel: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  percent: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.semantic.success,
  },
  discount: { width: 152 },
  total: { paddingTop: theme.spacing.sm, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
  totalLabel: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  pressed: { opacity: 0.6 },
});
