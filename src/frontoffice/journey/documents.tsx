import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { Panel } from '@/ui/cards/Panel';
import { Tallies } from '@/ui/cards/Tally';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';
import { dateText } from '../sessions/wording';
import { type JourneyInvoice, type JourneyOrder, type JourneyQuote, paymentSummary } from './journey';
import { orderState, quoteTotal } from './journeyEvents';

const { success, info, danger, warning } = theme.colors.semantic;
const { muted, secondary } = theme.colors.text;

const QUOTE_COLORS = new Map(
  Object.entries({ draft: muted, sent: info, accepted: success, rejected: danger, expired: warning }),
);
const PAYMENT_COLORS = new Map(
  Object.entries({ paid: success, partial: warning, unpaid: danger, overdue: danger }),
);

interface DocumentCardProps {
  title: string;
  status: string;
  color?: string;
  day: string | null;
  amounts: string;
  children?: ReactNode;
}

const DocumentCard = ({ title, status, color = secondary, day, amounts, children }: DocumentCardProps) => (
  <Card style={common.card}>
    <View style={common.spread}>
      <Text style={common.name}>{title}</Text>
      <Badge label={status} color={color} backgroundColor={`${color}20`} />
    </View>
    {day ? <IconFact icon="calendar-outline">{dateText(day)}</IconFact> : null}
    <IconFact icon="pricetag-outline">{amounts}</IconFact>
    {children}
  </Card>
);

export const Quotes = ({ quotes }: { quotes: JourneyQuote[] }) =>
  quotes.map((quote) => (
    <DocumentCard
      key={quote.id}
      title={quote.quote_number || 'Draft Quote'}
      status={quote.status}
      color={QUOTE_COLORS.get(quote.status)}
      day={quote.quote_date}
      amounts={quoteTotal(quote)}
    >
      {quote.status === 'converted' && (
        <IconFact icon="checkmark-circle" color={success}>
          Converted to order
        </IconFact>
      )}
    </DocumentCard>
  ));

export const Orders = ({ orders }: { orders: JourneyOrder[] }) =>
  orders.map((order) => (
    <DocumentCard
      key={order.id}
      title={order.order_number}
      status={orderState(order)}
      color={PAYMENT_COLORS.get(orderState(order))}
      day={order.order_date}
      amounts={`Total: ${formatCurrency(order.grand_total)}`}
    />
  ));

export function Payments({ invoices }: { invoices: JourneyInvoice[] }) {
  const { invoiced, paid, balance } = paymentSummary(invoices);
  return (
    <>
      <Panel style={common.card} caption="Payment Summary">
        <Tallies
          of={[
            { label: 'INVOICED', value: formatCurrency(invoiced) },
            { label: 'PAID', value: formatCurrency(paid), color: success },
            { label: 'BALANCE', value: formatCurrency(balance), color: balance > 0 ? danger : undefined },
          ]}
        />
      </Panel>
      {invoices.map(({ id, invoice_number, invoice_date, status, total, paid_amount, balance_due }) => (
        <DocumentCard
          key={id}
          title={invoice_number || 'Invoice'}
          status={status}
          color={PAYMENT_COLORS.get(status)}
          day={invoice_date}
          amounts={`Total: ${formatCurrency(total)} · Paid: ${formatCurrency(paid_amount)} · Due: ${formatCurrency(balance_due)}`}
        />
      ))}
    </>
  );
}
