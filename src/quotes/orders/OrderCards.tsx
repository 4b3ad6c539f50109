import { StyleSheet, Text, View } from 'react-native';
import { normalizeOtherCharges } from '@/accounting/invoices/otherCharges';
import type { InvoiceRecord } from '@/accounting/records';
import { orderStatusLook, paymentStatusLook } from '@/customers/purchases/orderStatusLook';
import { DetailRow } from '@/quotes/DetailRow';
import { orderDay } from '@/quotes/dayText';
import { PartyRow } from '@/quotes/PartyRow';
import { formatCurrency } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { Badge, Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { counted, dotted } from '@/ui/words';
import type { SalesOrderItemRecord, SalesOrderRecord } from './orderRecords';

interface OrderProps {
  order: SalesOrderRecord;
}

export function OrderSummaryCard({ order }: OrderProps) {
  const { label, color, background } = orderStatusLook(order.status);
  return (
    <Card elevated style={styles.summary}>
      <Text style={styles.grand}>{formatCurrency(order.grand_total ?? 0)}</Text>
      <View style={styles.badges}>
        <Badge label={label} color={color} backgroundColor={background} />
        <Badge {...paymentStatusLook(order.payment_status)} />
      </View>
    </Card>
  );
}

export function OrderCustomerCard({ order: { customer }, onOpen }: OrderProps & { onOpen?: () => void }) {
  const name = customer?.name?.trim();
  return (
    <DetailCard title="Customer">
      <PartyRow
        initial={name?.charAt(0) || '?'}
        name={name || 'No customer on this order'}
        detail={dotted(customer?.phone, customer?.city) || '—'}
        phone={customer?.phone}
        callLabel={`Call ${name ?? ''}`.trim()}
        onPress={onOpen}
      />
    </DetailCard>
  );
}

interface OrderItemsCardProps extends OrderProps {
  /** Missing where the user may not open products. */
  onOpen?: (productId: string) => void;
}

export function OrderItemsCard({ order: { items = [] }, onOpen }: OrderItemsCardProps) {
  return (
    <DetailCard title={items.length ? `Items · ${items.length}` : 'Items'}>
      {!items.length && (
        <Text style={styles.muted}>
          No line items on this order. This is a complete answer, not a loading state.
        </Text>
      )}
      {items.map((item, index) => {
        const { product_id } = item;
        const open = onOpen && product_id ? () => onOpen(product_id) : undefined;
        return (
          <DetailRow
            key={item.id}
            first={index === 0}
            title={item.name}
            amount={item.final_price ?? 0}
            onPress={open}
            amongOpening={!!onOpen}
          >
            <LineFacts item={item} />
          </DetailRow>
        );
      })}
    </DetailCard>
  );
}

function LineFacts({ item }: { item: SalesOrderItemRecord }) {
  // Stays on one line.
  const price = `${item.quantity} × ${formatCurrency(item.unit_price ?? 0)}`.replaceAll(' ', '\u00a0');
  return (
    <>
      <Text style={styles.muted}>{dotted(item.sku, price)}</Text>
      {item.quantity_delivered > 0 && (
        <Text style={styles.delivered}>
          {item.quantity_delivered} of {item.quantity} delivered
        </Text>
      )}
    </>
  );
}

export function OrderTotalsCard({ order, invoices }: OrderProps & { invoices: readonly InvoiceRecord[] }) {
  const rows: [label: string, amount: number | null][] = [
    ['Items total', order.original_price],
    ['Discount', -order.discount_amount],
    ['Special Discount', -order.waived_amount],
    ['Tax', order.tax_amount],
    ['Freight', order.freight_charges],
    ['Insurance', order.insurance_charges],
    ...normalizeOtherCharges(order.order_other_charges).map(({ label, amount }): [string, number] => [
      label,
      amount,
    ]),
  ];
  const sum = (column: 'paid_amount' | 'balance_due') => sumBy(invoices, (invoice) => invoice[column]);
  const outstanding = sum('balance_due');
  return (
    <DetailCard title="Totals">
      {rows.map(
        ([label, amount], index) =>
          // biome-ignore lint/suspicious/noArrayIndexKey: two charges can have one label.
          !!amount && <Figure key={index} label={label} amount={amount} />,
      )}
      <Figure label="Order total" amount={order.grand_total ?? 0} sum />
      {invoices.length > 0 && (
        <Figure
          label={`Paid · across ${counted(invoices.length, 'invoice')}`}
          amount={sum('paid_amount')}
          color={theme.colors.semantic.success}
        />
      )}
      {outstanding > 0 && (
        <Figure label="Outstanding" amount={outstanding} color={theme.colors.semantic.danger} />
      )}
    </DetailCard>
  );
}

interface InvoicesCardProps {
  invoices: readonly InvoiceRecord[];
  failed: boolean;
  onRetry: () => void;
  /** Missing where the user may not open invoices. */
  onOpen?: (invoiceId: string) => void;
}

export function InvoicesCard({ invoices, failed, onRetry, onOpen }: InvoicesCardProps) {
  if (failed) {
    return (
      <DetailCard title="Invoices">
        <Text style={styles.muted}>The invoices of this order could not be loaded.</Text>
        <Button title="Retry" size="sm" variant="secondary" onPress={onRetry} style={styles.retry} />
      </DetailCard>
    );
  }
  if (!invoices.length) return null;
  return (
    <DetailCard title="Invoices">
      {invoices.map(({ id, invoice_number, invoice_date, status, total }, index) => (
        <DetailRow
          key={id}
          first={index === 0}
          icon
          title={invoice_number}
          amount={total ?? 0}
          onPress={onOpen && (() => onOpen(id))}
        >
          <Text style={styles.muted}>{dotted(orderDay(invoice_date), status)}</Text>
        </DetailRow>
      ))}
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  summary: { gap: 10 },
  grand: { fontSize: 28, fontWeight: theme.fontWeight.bold, color: theme.colors.text.primary },
  badges: { flexDirection: 'row', gap: 8 },
  muted: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  delivered: { fontSize: 13, color: theme.colors.semantic.success },
  retry: { alignSelf: 'flex-start' },
});
