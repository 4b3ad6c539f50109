/*
 * Draws one expense of the list as a card: category tile and number on top, then description and
 * supplier where there are any, the amount, and the date with the account. It takes an
 * ExpenseListItem, whose fallbacks for missing values were settled when the row was transformed,
 * and looks up colours, icons and labels in shared tables. Nothing here holds state or reacts to
 * presses.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { IconTile } from '@/ui/cards/IconTile';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { cardStyle } from '../cardStyle';
import { Paperclip } from '../Paperclip';
import type { PaymentMethodId } from '../record/methods';
import { STATUS_LOOKS } from '../transactionLooks';
import { VOID_STATUSES } from '../transactionRows';
import { categoryVisual } from './categoryVisual';
import type { ExpenseListItem } from './expenseRows';

/**
 * A tuple rather than an object keeps the table below to one short line per method; the order is
 * label, then icon.
 */
type MethodLook = [label: string, icon: FeatherName];

/** Those that the entry form offers, and others that stored expenses have. */
const METHODS: Record<PaymentMethodId, MethodLook> & Partial<Record<string, MethodLook>> = {
  cash: ['Cash', 'dollar-sign'],
  bank_transfer: ['Bank', 'home'],
  cheque: ['Cheque', 'file-text'],
  upi: ['UPI', 'smartphone'],
  card: ['Card', 'credit-card'],
  neft: ['NEFT', 'repeat'],
  rtgs: ['RTGS', 'repeat'],
  imps: ['IMPS', 'repeat'],
  online: ['Online', 'globe'],
  bajaj_emi: ['EMI', 'calendar'],
};

function MethodChip({ method }: { method: string }) {
  // Stored methods are plain strings, so a key missing from the table must not break the
  // destructuring: it gets "Other" with the dots icon.
  const [label, icon] = METHODS[method] ?? ['Other', 'more-horizontal'];
  return <LookBadge look={{ label, icon, color: '#475569', background: '#F1F5F9' }} />;
}

/**
 * Thanks to memo, a card renders again only when it gets another item object, so an item must be
 * replaced and not changed in place. A completed expense gets no status badge, since the badge
 * marks the exceptions. The attachment count is compared with 0 because a bare 0 before && would
 * be rendered as text outside a Text, which React Native rejects.
 */
export const ExpenseCard = memo(({ item }: { item: ExpenseListItem }) => {
  const { icon, color, bgColor } = categoryVisual(item.category_name);
  return (
    <Card style={styles.card}>
      <View style={cardStyle.row}>
        <IconTile icon={`feather:${icon}`} color={color} background={bgColor} />
        <View style={cardStyle.fill}>
          <Text style={cardStyle.title}>{item.transaction_number}</Text>
          <Text numberOfLines={1} style={[cardStyle.hint, styles.category, { color }]}>
            {item.category_name}
          </Text>
        </View>
        {item.status !== 'completed' && <LookBadge look={STATUS_LOOKS[item.status]} />}
      </View>
      {item.description ? (
        <Text numberOfLines={2} style={cardStyle.text}>
          {item.description}
        </Text>
      ) : null}
      {item.supplier_name && <IconFact icon="feather:briefcase">{item.supplier_name}</IconFact>}
      <View style={cardStyle.row}>
        <Text
          style={[cardStyle.amount, styles.amount, VOID_STATUSES.includes(item.status) && cardStyle.void]}
        >
          {formatCurrency(item.amount)}
        </Text>
        {item.attachment_count > 0 && <Paperclip color="#10B981" background="#D1FAE5" />}
        {item.payment_method ? <MethodChip method={item.payment_method} /> : null}
      </View>
      <View style={[cardStyle.row, cardStyle.ruled]}>
        <IconFact icon="feather:calendar">
          {item.transaction_date ? formatShortDate(item.transaction_date) : '—'}
        </IconFact>
        <Text numberOfLines={1} style={[cardStyle.hint, styles.account]}>
          {item.account_name}
        </Text>
      </View>
    </Card>
  );
});

/**
 * The amount takes the free width, which pushes the paperclip and the method chip to the right
 * edge.
 */
const styles = StyleSheet.create({
  card: { gap: 8, padding: 14 },
  category: { fontWeight: '600' },
  amount: { flex: 1, color: '#DC2626' },
  account: { flex: 1, textAlign: 'right' },
});
