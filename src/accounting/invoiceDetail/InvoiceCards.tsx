/*
 * Draws three of the cards on an invoice's page from one ShownInvoice: the customer, the make-up
 * of the total, and the payments that came in. The cards fetch nothing themselves. The row
 * supplies the total, the paid amount and the balance, while the order and the quote add figures
 * only when they exist. What a user starts here happens elsewhere: calls and chats open outside
 * the card, and collecting goes to RecordPayment with what receiptFor makes of the row.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { IconButton } from '@/ui/buttons/IconButton';
import { DetailCard, Figure, Remark } from '@/ui/cards/DetailCard';
import { IconTile } from '@/ui/cards/IconTile';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import { dotted, withCode } from '@/ui/words';
import { openChat } from '../invoices/customerChat';
import { GREEN, RED } from '../invoices/invoiceLook';
import { normalizeOtherCharges } from '../invoices/otherCharges';
import { PaymentBar } from '../invoices/PaymentBar';
import { isCollectable, receiptFor } from '../invoices/receivable';
import type { InvoicePayment } from './invoiceDetail';
import type { ShownInvoice } from './useInvoiceDetail';

/**
 * Each card takes the whole ShownInvoice and picks the parts it needs, so the screen passes the
 * same prop to all of them.
 */
interface ShownProps {
  shown: ShownInvoice;
}

/**
 * Both buttons depend on a phone number; without one the card comes down to the name and a remark.
 */
export function CustomerCard({ shown: { row } }: ShownProps) {
  const { customer_name, customer_phone: phone } = row;
  return (
    <DetailCard title="Customer">
      <View style={styles.customer}>
        <View style={styles.names}>
          <Text style={styles.name}>{customer_name}</Text>
          {phone ? <Text style={styles.phone}>{phone}</Text> : <Remark>No phone on file</Remark>}
        </View>
        {phone && (
          <>
            <IconButton
              look="soft"
              label={`Call ${customer_name}`}
              icon="call"
              onPress={() => void openLink('Call', phoneLink(phone))}
            />
            <IconButton
              look="soft"
              label={`Chat with ${customer_name}`}
              icon="logo-whatsapp"
              color="#25D366"
              onPress={() => void openChat(phone)}
            />
          </>
        )}
      </View>
    </DetailCard>
  );
}

/** How the invoice's total comes about, and what is left of it. The amounts are the stored ones. */
export function ValueCard({ shown: { invoice, order, quote, row } }: ShownProps) {
  // The quote and order totals stand first for comparison and aren't parts of the sum, which
  // starts at the subtotal. Discounts, freight, insurance and waived amounts appear only above 0,
  // while tax and paid stay even at 0. Lines taken from the order vanish when there is none. The
  // balance turns green at 0 and also below it, when more was paid than was due.
  return (
    <DetailCard title="Value">
      {quote && <Figure label={withCode('Quote', quote.quote_number)} amount={quote.grand_total} />}
      {order && <Figure label={withCode('Order', order.order_number)} amount={order.grand_total} />}
      <Figure label="Subtotal" amount={invoice.subtotal} />
      {invoice.discount_amount > 0 && (
        <Figure label="Discount" less amount={invoice.discount_amount} color={RED} />
      )}
      {order && order.waived_amount > 0 && (
        <Figure label="Special Discount" less amount={order.waived_amount} color={RED} />
      )}
      <Figure label="Tax" amount={invoice.tax_amount} />
      {order && order.freight_charges > 0 && <Figure label="Freight" amount={order.freight_charges} />}
      {order && order.insurance_charges > 0 && <Figure label="Insurance" amount={order.insurance_charges} />}
      {normalizeOtherCharges(order?.order_other_charges).map(({ label, amount }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two charges may have the same name.
        <Figure key={index} label={label} amount={amount} />
      ))}
      <Figure label="Invoice Total" amount={row.total} sum />
      <Figure label="Paid" amount={row.paid_amount} color={GREEN} />
      {invoice.waived_amount > 0 && <Figure label="Waived" amount={invoice.waived_amount} />}
      <Figure
        label="Balance Due"
        amount={row.balance_due}
        color={row.balance_due <= 0 ? GREEN : undefined}
        strong
      />
      <PaymentBar progress={row.paymentProgress} />
      <Text style={styles.progress}>{row.paymentProgress}% paid</Text>
    </DetailCard>
  );
}

/**
 * Lists the payments received for the invoice or its order, such as cash on delivery, and offers to collect the rest. Receipts that were
 * recorded on the Payments screen aren't in that list, so their sum is named below it: nobody should ask the customer for that money again.
 */
export function PaymentsCard({ shown: { row, payments } }: ShownProps) {
  const { navigate } = useAppNavigation();
  // What was paid beyond the listed payments: with 1000 paid and 600 listed, 400 is left and the
  // remark begins with "Another". Rounding removes float leftovers: 0.8 - (0.7 + 0.1) is slightly
  // above 0 and would otherwise bring up the remark for nothing. A negative rest shows no remark.
  const booked = roundToCents(row.paid_amount - sumBy(payments, ({ amount }) => Number(amount)));
  // An open balance alone isn't enough; isCollectable must agree too, or the card has no button.
  const canCollect = row.balance_due > 0 && isCollectable(row);
  return (
    <DetailCard
      title="Payments"
      action={
        canCollect && (
          <Button title="Collect" size="sm" onPress={() => navigate('RecordPayment', receiptFor(row))} />
        )
      }
    >
      {payments.map((payment) => (
        <Payment key={payment.id} payment={payment} />
      ))}
      {booked > 0 && (
        <Remark>
          {payments.length ? 'Another ' : ''}
          {formatCurrency(booked)} received. The receipts are on the Payments screen.
        </Remark>
      )}
      {!payments.length && row.paid_amount <= 0 && <Remark>No payments recorded yet</Remark>}
    </DetailCard>
  );
}

/**
 * One payment as a row: method and reference above, date and status below, the amount at the
 * right. The status "completed" is left out as the normal case, so only a payment in another state
 * names it.
 */
function Payment({ payment }: { payment: InvoicePayment }) {
  const { payment_method, reference_number, payment_date, status } = payment;
  // Turns "bank_transfer" into "bank transfer", which the method style then shows as "Bank
  // Transfer". A null or empty method reads "payment".
  const method = payment_method?.replaceAll('_', ' ') || 'payment';
  return (
    <View style={styles.payment}>
      <IconTile
        icon="feather:credit-card"
        size={36}
        color={theme.colors.text.secondary}
        background={theme.colors.neutral.card}
      />
      <View style={styles.names}>
        <Text style={styles.method}>{dotted(method, reference_number)}</Text>
        <Text style={styles.phone}>
          {dotted(payment_date ? formatShortDate(payment_date) : '—', status === 'completed' ? null : status)}
        </Text>
      </View>
      <Text style={styles.received}>{formatCurrency(Number(payment.amount))}</Text>
    </View>
  );
}

/**
 * The payment rows share names and phone with the customer card, so a change to either style shows
 * in both places. The flex in names takes up the free width and keeps the buttons and amounts at
 * the right edge.
 */
const styles = StyleSheet.create({
  customer: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  names: { flex: 1, gap: 2 },
  name: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  phone: { fontSize: 13, color: theme.colors.text.secondary },
  progress: { marginTop: -4, fontSize: 12, color: theme.colors.text.secondary },
  payment: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  method: { fontSize: theme.fontSize.sm, color: theme.colors.text.primary, textTransform: 'capitalize' },
  received: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: GREEN,
    fontVariant: ['tabular-nums'],
  },
});
