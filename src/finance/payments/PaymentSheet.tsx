/*
 * Shows one payment in a bottom sheet, with the amount and its badges above a list of labelled
 * facts. It works from the item it is given and makes no request, so it can tell no more than the
 * list row holds.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { LookBadge } from '@/ui/cards/LookBadge';
import { formatDateTime, formatShortDate } from '@/ui/time/dates';
import { cardStyle } from '../cardStyle';
import { STATUS_LOOKS } from '../transactionLooks';
import { SignedAmount } from './PaymentCard';
import { methodLook, subtypeLook } from './paymentLooks';
import type { PaymentListItem } from './paymentRows';

/** All that the list knows of one transaction. */
export function PaymentSheet({ item, onClose }: { item: PaymentListItem; onClose: () => void }) {
  // The keys serve as labels and later as React keys, and their order here is the order on screen.
  // Empty facts are filtered out, so an item without notes has no "Notes" line. The party is
  // called "Supplier" only for the entity type `vendor`, and "Customer" for any other value.
  const facts = Object.entries({
    Date: item.payment_date && formatShortDate(item.payment_date),
    Method: methodLook(item.payment_method).label,
    Account: item.account_name,
    [item.entity_type === 'vendor' ? 'Supplier' : 'Customer']: item.entity_name,
    Invoice: item.invoice_number,
    Reference: item.reference_number,
    Description: item.description,
    Notes: item.notes,
    Recorded: item.created_at && formatDateTime(item.created_at),
  }).filter(([, value]) => value);
  return (
    <BottomSheet onClose={onClose}>
      <SheetHead title={item.transaction_number} onClose={onClose} />
      <ScrollView style={styles.body}>
        <View style={styles.amount}>
          <SignedAmount item={item} large />
          <View style={cardStyle.row}>
            <LookBadge look={STATUS_LOOKS[item.status]} />
            <LookBadge look={subtypeLook(item.subtype)} />
          </View>
        </View>
        {facts.map(([label, value]) => (
          <View key={label} style={[styles.fact, cardStyle.ruled]}>
            <Text style={[cardStyle.hint, styles.label]}>{label}</Text>
            <Text selectable style={[cardStyle.text, styles.value]}>
              {value}
            </Text>
          </View>
        ))}
      </ScrollView>
    </BottomSheet>
  );
}

/**
 * `flexGrow: 0` keeps the scroll area from stretching beyond its content, so a few facts make a
 * low sheet. The fixed label width lines the labels up, and each value takes the rest of its row.
 */
const styles = StyleSheet.create({
  body: { flexGrow: 0 },
  amount: { alignItems: 'center', gap: 8, paddingBottom: 16 },
  fact: { flexDirection: 'row', gap: 12, paddingBottom: 10 },
  label: { width: 84, fontSize: 14 },
  value: { flex: 1, textAlign: 'right' },
});
