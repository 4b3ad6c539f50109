/*
 * Draws one payment as a card in a list: number and badges on top, then who it was with, then a
 * line of facts, and at the foot the reference and the amount. Looks for subtype, method, status
 * and direction are fetched from shared tables by the item's own values. The amount is a component
 * of its own, which the detail sheet uses as well.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { cardStyle } from '../cardStyle';
import { Paperclip } from '../Paperclip';
import { STATUS_LOOKS } from '../transactionLooks';
import { VOID_STATUSES } from '../transactionRows';
import { DIRECTION_LOOKS, methodLook, signedAmount, subtypeLook } from './paymentLooks';
import type { PaymentListItem } from './paymentRows';

interface PaymentCardProps {
  item: PaymentListItem;
  onOpen: (item: PaymentListItem) => void;
}

/**
 * `memo` skips a render only while `item` and `onOpen` are the same references. A parent that
 * makes a new `onOpen` function on each render loses that gain for every card.
 */
export const PaymentCard = memo(({ item, onOpen }: PaymentCardProps) => {
  // The subtype's look serves twice: its short label is on the badge, and its full label is the
  // last resort for the second line, when the item has neither a name nor a description.
  const subtype = subtypeLook(item.subtype);
  const method = methodLook(item.payment_method);
  return (
    <Card onPress={() => onOpen(item)} style={styles.card}>
      <View style={styles.head}>
        <View style={cardStyle.fill}>
          <View style={styles.wrapping}>
            <Text style={cardStyle.title}>{item.transaction_number}</Text>
            <LookBadge look={subtype} label={subtype.shortLabel} />
            {item.has_attachment && <Paperclip color="#6B7280" background="#F3F4F6" />}
          </View>
          <Text numberOfLines={1} style={cardStyle.text}>
            {item.entity_name || item.description || subtype.label}
          </Text>
        </View>
        <LookBadge look={STATUS_LOOKS[item.status]} />
      </View>
      <View style={[styles.wrapping, styles.facts]}>
        <IconFact icon="feather:calendar">
          {item.payment_date ? formatShortDate(item.payment_date) : '—'}
        </IconFact>
        <IconFact icon={`feather:${method.icon}`} iconColor={method.color}>
          {method.label}
        </IconFact>
        {item.invoice_number && <IconFact icon="feather:file-text">{item.invoice_number}</IconFact>}
        {item.account_name && <IconFact icon="feather:briefcase">{item.account_name}</IconFact>}
      </View>
      <View style={[cardStyle.row, cardStyle.ruled]}>
        <Text style={[cardStyle.hint, cardStyle.fill]}>
          {item.reference_number ? `Ref: ${item.reference_number}` : ''}
        </Text>
        <SignedAmount item={item} />
      </View>
    </Card>
  );
});

/**
 * The order of the styles matters, since later ones win: the style for void statuses comes last
 * and can override the colour of the direction. `large` is for the detail sheet, where the amount
 * stands alone.
 */
export const SignedAmount = ({ item, large }: { item: PaymentListItem; large?: boolean }) => (
  <Text
    style={[
      cardStyle.amount,
      { color: DIRECTION_LOOKS[item.direction].color },
      large && styles.large,
      VOID_STATUSES.includes(item.status) && cardStyle.void,
    ]}
  >
    {signedAmount(item)}
  </Text>
);

/**
 * `wrapping` is shared by the head and the facts, and `facts` follows it there to widen its column
 * gap from 6 to 12.
 */
const styles = StyleSheet.create({
  card: { gap: 10, padding: 14 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 4 },
  facts: { columnGap: 12 },
  large: { fontSize: 28 },
});
