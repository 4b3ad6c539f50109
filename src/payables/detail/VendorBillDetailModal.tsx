import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { FullSheet } from '@/ui/asking/FullSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { AMBER, GREEN, RED } from '@/ui/cards/inks';
import { Labelled } from '@/ui/cards/Labelled';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import type { VendorBillDetail } from '../bills/billReads';
import { balanceOf, isLate, isPayable, statusOn } from '../list/billList';
import { statusLook } from '../list/billLooks';
import { Decision, Payment } from './billActions';
import { LineItems, LinkedDocuments, Matching } from './billCards';

interface VendorBillDetailModalProps {
  bill: VendorBillDetail;
  visible: boolean;
  onClose: () => void;
  onRefresh: () => void;
}

/** One bill in full, with what can be done about it. */
export function VendorBillDetailModal({ visible, ...props }: VendorBillDetailModalProps) {
  const { bill, onClose } = props;
  const status = statusOn(tenantToday(), bill);
  const { label, color, background } = statusLook(status);
  const money = (amount: number) => formatCurrency(amount, bill.currency);
  return (
    <FullSheet
      {...{ visible, onClose }}
      title={bill.bill_number}
      badge={<LookBadge look={{ label, color, background }} />}
    >
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={cardStyles.page}>
        <Card elevated style={styles.amounts}>
          <Text style={cardStyles.detail}>Total Amount</Text>
          <Text style={styles.total}>{money(bill.total_amount)}</Text>
          {bill.amount_paid > 0 && (
            <View style={[cardStyles.wrap, styles.paid]}>
              <Text style={[cardStyles.strong, { color: GREEN }]}>Paid: {money(bill.amount_paid)}</Text>
              <Text style={[cardStyles.strong, { color: AMBER }]}>Balance: {money(balanceOf(bill))}</Text>
            </View>
          )}
        </Card>
        <DetailCard title="Vendor Details">
          <IconFact icon="feather:truck">{bill.supplier_name || 'Unknown'}</IconFact>
          {bill.supplier_invoice_number ? (
            <IconFact icon="feather:file-text">Inv: {bill.supplier_invoice_number}</IconFact>
          ) : null}
        </DetailCard>
        <DetailCard title="Dates">
          <View style={cardStyles.row}>
            <Labelled label="Bill Date" value={formatShortDate(bill.bill_date)} />
            {bill.due_date ? (
              <Labelled
                label="Due Date"
                value={formatShortDate(bill.due_date)}
                color={isLate(tenantToday(), bill) ? RED : undefined}
              />
            ) : null}
          </View>
        </DetailCard>
        <LineItems bill={bill} />
        <LinkedDocuments bill={bill} onClose={onClose} />
        <Matching bill={bill} />
      </ScrollView>
      <BottomActionBar>
        {status === 'pending_approval' ? <Decision {...props} /> : isPayable(bill) && <Payment {...props} />}
      </BottomActionBar>
    </FullSheet>
  );
}

const styles = StyleSheet.create({
  amounts: { alignItems: 'center', gap: 4 },
  total: { ...theme.typography.display.small, color: theme.colors.text.primary },
  paid: { justifyContent: 'center' },
});
