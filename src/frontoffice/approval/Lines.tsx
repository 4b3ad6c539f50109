/*
 * Renders one group of cart lines as cards under a heading. It doesn't sort the lines itself: the
 * caller passes those that belong together, and overLimit only chooses the heading's icon, colour
 * and words and adds a mark to each card. Prices and percentages are shown as the items carry
 * them, with the selling price struck through beside the discount.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { BucketItem } from '@/sales/cart/bucketItems';
import { IconFact } from '@/ui/cards/IconFact';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { onGround } from '@/ui/ink';
import { Badge, Card, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import { common } from '../commonStyles';

const { semantic, text } = theme.colors;

/** The cart's lines on one side of the discount limit. */
export function Lines({ items, overLimit }: { items: readonly BucketItem[]; overLimit?: boolean }) {
  // An empty group drops its heading too, so a cart with every line over the limit shows no
  // "Within Limit" above nothing.
  if (!items.length) return null;
  // A fragment adds no view of its own, so the heading and the cards lie directly in the caller's
  // scroll content.
  return (
    <>
      <View style={common.head}>
        <IconFact
          strong
          icon={overLimit ? 'alert-circle' : 'checkmark-circle'}
          color={overLimit ? onGround.warning : onGround.accent}
        >
          {overLimit ? 'Requires Approval' : 'Within Limit'}
        </IconFact>
      </View>
      {items.map((item) => (
        <Card key={item.id} style={[common.card, common.row]}>
          <ProductPicture url={item.imageUrl} size={48} />
          <View style={styles.texts}>
            <View style={[common.spread, styles.title]}>
              <Text style={common.name}>{item.productName}</Text>
              <Currency amount={item.finalPrice} size="sm" style={styles.amount} />
            </View>
            <Text style={common.small}>{dotted(item.sku, `Qty: ${item.quantity}`)}</Text>
            <View style={common.wrap}>
              <Currency amount={item.sellingPrice} size="sm" color={text.muted} style={styles.struck} />
              <Badge
                label={`${item.discountPercent}% off`}
                color={semantic.warning}
                backgroundColor={semantic.warningSoft}
              />
              {overLimit && (
                <IconFact icon="alert-circle" color={semantic.warning}>
                  Needs Approval
                </IconFact>
              )}
            </View>
          </View>
        </Card>
      ))}
    </>
  );
}

/**
 * Beside a long product name the price may wrap onto a second row, 2 points below. It doesn't
 * shrink, so the figure stays whole.
 */
const styles = StyleSheet.create({
  texts: { flex: 1, gap: 4 },
  title: { flexWrap: 'wrap', rowGap: 2 },
  amount: { flexShrink: 0 },
  struck: { textDecorationLine: 'line-through' },
});
