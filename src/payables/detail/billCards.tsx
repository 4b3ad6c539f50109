import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { BLUE, GREEN, RED } from '@/ui/cards/inks';
import type { VendorBillDetail } from '../bills/billReads';
import { matchLook } from '../list/billLooks';

type OfBill = { bill: VendorBillDetail };

export function LineItems({ bill: { items, currency } }: OfBill) {
  if (!items.length) return null;
  return (
    <DetailCard title={`Line Items (${items.length})`}>
      {items.map((item) => (
        <View key={item.id}>
          <View style={cardStyles.spread}>
            <Text numberOfLines={2} style={cardStyles.text}>
              {item.description}
            </Text>
            <Text style={cardStyles.strong}>{formatCurrency(item.line_total, currency)}</Text>
          </View>
          <Text style={cardStyles.small}>
            {item.quantity} × {formatCurrency(item.unit_price, currency)}
            {item.sku ? ` • ${item.sku}` : ''}
          </Text>
        </View>
      ))}
    </DetailCard>
  );
}

export function LinkedDocuments({ bill, onClose }: OfBill & { onClose: () => void }) {
  const navigation = useAppNavigation();
  const documentId = bill.document_id;
  return (
    <DetailCard title="Linked Documents">
      {bill.po_number ? <IconFact icon="feather:file-text">PO: {bill.po_number}</IconFact> : null}
      {bill.grn_number ? <IconFact icon="feather:package">GRN: {bill.grn_number}</IconFact> : null}
      {documentId ? (
        <Pressable
          accessibilityRole="button"
          hitSlop={10}
          style={cardStyles.spread}
          onPress={() => {
            onClose();
            navigation.navigate('DocumentReview', { documentId });
          }}
        >
          <IconFact icon="feather:image" color={BLUE}>
            View Scanned Invoice
          </IconFact>
          <Feather name="external-link" size={14} color={BLUE} />
        </Pressable>
      ) : null}
    </DetailCard>
  );
}

export function Matching({ bill }: OfBill) {
  const look = matchLook(bill);
  const details = bill.match_details;
  if (!look) return null;
  const verdict = (label: string, agrees: boolean) => (
    <IconFact icon={agrees ? 'feather:check' : 'feather:x'} color={agrees ? GREEN : RED}>
      {label}: {agrees ? 'Matched' : 'Mismatch'}
    </IconFact>
  );
  return (
    <DetailCard title="3-Way Matching">
      <View style={[styles.match, { borderColor: look.color }]}>
        <View style={cardStyles.row}>
          <Feather name={look.icon} size={24} color={look.color} />
          <View>
            <Text style={cardStyles.strong}>{look.title}</Text>
            <Text style={cardStyles.small}>PO ↔ GRN ↔ Invoice</Text>
          </View>
        </View>
        {details && (
          <>
            {verdict('Quantity', details.quantity_match)}
            {verdict('Price', details.price_match)}
            {verdict('Total', details.total_match)}
            {details.discrepancies.map(({ field, bill_value, po_value, variance }) => (
              <View key={field} style={styles.discrepancy}>
                <IconFact icon="feather:alert-triangle" color="#B45309">
                  {field}: Bill {bill_value} vs PO {po_value} (Δ {variance})
                </IconFact>
              </View>
            ))}
          </>
        )}
      </View>
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  match: { gap: 8, padding: 12, borderWidth: 1, borderRadius: 10 },
  discrepancy: { padding: 8, borderRadius: 8, backgroundColor: '#FEF3C7' },
});
