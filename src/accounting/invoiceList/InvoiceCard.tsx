import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { Labelled } from '@/ui/cards/Labelled';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatShortDate, isToday } from '@/ui/time/dates';
import { remindCustomer } from '../invoices/customerChat';
import { AGE_LOOK, GREEN, INVOICE_STATUS_LOOK, RED } from '../invoices/invoiceLook';
import type { InvoiceListItem } from '../invoices/invoiceRows';
import { PaymentBar } from '../invoices/PaymentBar';
import { isCollectable } from '../invoices/receivable';

interface InvoiceCardProps {
  invoice: InvoiceListItem;
  onOpen: (invoice: InvoiceListItem) => void;
  onCollect: (invoice: InvoiceListItem) => void;
}

/** One invoice of the list: what it is worth, how much of it is paid, and how late the rest is. */
export const InvoiceCard = memo(function InvoiceCard({ invoice, onOpen, onCollect }: InvoiceCardProps) {
  const { status, total, balance_due } = invoice;
  const isOverdue = status === 'overdue';
  const canCollect = isCollectable(invoice);
  return (
    <Card elevated style={styles.card}>
      {isOverdue && <View style={styles.overdue} />}
      <Pressable
        accessibilityRole="button"
        onPress={() => onOpen(invoice)}
        style={({ pressed }) => [styles.content, pressed && styles.pressed]}
      >
        <View style={styles.head}>
          <View style={styles.names}>
            <View style={styles.number}>
              <Text style={styles.numberText}>{invoice.invoice_number}</Text>
              <TimeBadge invoice={invoice} />
            </View>
            <Text numberOfLines={2} style={styles.customer}>
              {invoice.customer_name}
            </Text>
          </View>
          <LookBadge look={INVOICE_STATUS_LOOK[status]} />
        </View>
        <View style={styles.facts}>
          <Labelled label="Invoice Date" value={shortDay(invoice.invoice_date)} style={styles.fact} />
          <Labelled
            label="Due Date"
            value={shortDay(invoice.due_date)}
            color={isOverdue ? RED : undefined}
            style={styles.fact}
          />
          <Labelled label="Total" value={formatCurrency(total)} style={styles.right} />
        </View>
        {status !== 'draft' && status !== 'cancelled' && <Progress invoice={invoice} />}
        <View style={canCollect && styles.besideActions}>
          <Text style={styles.label}>Balance Due</Text>
          <Text style={[styles.balance, balance_due <= 0 && { color: GREEN }]}>
            {formatCurrency(balance_due)}
          </Text>
        </View>
      </Pressable>
      {canCollect && (
        <View style={styles.actions}>
          <IconButton
            icon="chatbubble-ellipses"
            label="Send reminder"
            color="#25D366"
            background="#E7F9EE"
            onPress={() => remindCustomer(invoice)}
          />
          <IconButton
            look="solid"
            icon="feather:dollar-sign"
            label="Collect payment"
            onPress={() => onCollect(invoice)}
          />
        </View>
      )}
    </Card>
  );
});

const shortDay = (day: string | null) => (day ? formatShortDate(day) : '—');

/** How late an open invoice is, or that it is due today. */
function TimeBadge({ invoice: { status, agingBucket, due_date } }: { invoice: InvoiceListItem }) {
  if (agingBucket !== 'current') {
    const { label, color } = AGE_LOOK[agingBucket];
    return (
      <Badge
        label={label}
        color={color}
        backgroundColor={INVOICE_STATUS_LOOK[status].background}
        style={styles.time}
      />
    );
  }
  if (!due_date || status === 'overdue' || !isCollectable({ status }) || !isToday(due_date)) return null;
  return <Badge label="Due Today" color="#B45309" backgroundColor="#FEF3C7" style={styles.time} />;
}

const Progress = ({ invoice: { paid_amount, total, paymentProgress } }: { invoice: InvoiceListItem }) => (
  <View style={styles.progress}>
    <View style={styles.progressTexts}>
      <Text style={styles.paid}>
        {formatCurrency(paid_amount)} of {formatCurrency(total)} paid
      </Text>
      <Text style={styles.percent}>{paymentProgress}%</Text>
    </View>
    <PaymentBar progress={paymentProgress} />
  </View>
);

const PADDING = 14;
const BUTTON = 40;

const styles = StyleSheet.create({
  card: { marginTop: 12, marginHorizontal: 16, padding: 0 },
  overdue: {
    position: 'absolute',
    left: -1,
    top: 14,
    bottom: 14,
    width: 4,
    borderTopRightRadius: 4,
    borderBottomRightRadius: 4,
    backgroundColor: RED,
  },
  content: { gap: 12, padding: PADDING },
  pressed: { opacity: 0.7 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  names: { flex: 1, gap: 2 },
  number: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4 },
  numberText: {
    fontSize: 13,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
    fontVariant: ['tabular-nums'],
  },
  time: { paddingVertical: 2 },
  customer: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  // A total that has no room beside the dates goes below them.
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 6 },
  fact: { flexGrow: 0, minWidth: '24%' },
  right: { alignItems: 'flex-end' },
  label: { fontSize: 12, color: theme.colors.text.secondary },
  progress: { gap: 6 },
  progressTexts: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  paid: { flex: 1, fontSize: 12, color: theme.colors.text.secondary, fontVariant: ['tabular-nums'] },
  percent: {
    fontSize: 12,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
    fontVariant: ['tabular-nums'],
  },
  // The two round buttons lie over the card.
  besideActions: { minHeight: BUTTON, justifyContent: 'center', paddingRight: 2 * BUTTON + 16 },
  balance: {
    marginTop: 2,
    fontSize: 18,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
  actions: { position: 'absolute', right: PADDING, bottom: PADDING, flexDirection: 'row', gap: 10 },
});
