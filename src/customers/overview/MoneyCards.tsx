import { Text } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { Remark } from '@/ui/cards/DetailCard';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Currency } from '@/ui/kit';
import { formatDayWithYear } from '@/ui/time/dates';
import { keyInWords } from '@/ui/words';
import { paymentStatusLook } from '../purchases/orderStatusLook';
import { BarChart, Spark } from './charts';
import type { Customer360Data } from './customer360';
import { Entry, RailDot, RowsSection, text } from './sections';
import { hasExpired, numberOr, orderPill, quotePill, returnPill } from './wording';

export const RevenueCard = ({ months }: Customer360Data) => (
  <RowsSection title="Revenue — Last 6 Months" icon="bar-chart-2" color="#6366F1" rows={months}>
    {(rows) => (
      <>
        <BarChart months={rows} />
        {rows.every(({ amount }) => !amount) && <Remark>No orders in the last 6 months</Remark>}
      </>
    )}
  </RowsSection>
);

export const OrdersCard = ({ orders }: Customer360Data) => (
  <RowsSection
    title="Recent Orders"
    icon="package"
    color="#3B82F6"
    rows={orders?.slice(0, 6)}
    none="No orders yet"
  >
    {(rows) =>
      rows.map(({ id, order_number, status, created_at, grand_total, payment_status }, index) => (
        <Entry
          key={id}
          leading={<RailDot color={orderPill(status).color} line={index < rows.length - 1} />}
          title={order_number}
          lines={[
            formatDayWithYear(created_at),
            formatCurrency(grand_total) +
              (payment_status === 'paid' ? '' : `  ·  ${paymentWord(payment_status)}`),
          ]}
        >
          <LookBadge look={orderPill(status)} />
        </Entry>
      ))
    }
  </RowsSection>
);

const paymentWord = (status: string | null) =>
  status === 'partial' ? 'Partial' : paymentStatusLook(status).label;

export const PaymentsCard = ({ receipts }: Customer360Data) => (
  <RowsSection
    title="Payment History"
    icon="credit-card"
    color="#10B981"
    rows={receipts?.slice(0, 5)}
    aside={receipts && receipts.length > 1 && <Spark values={receipts} />}
  >
    {(rows) =>
      rows.map(({ id, transaction_number, transaction_date, amount, payment_method }) => (
        <Entry
          key={id}
          leading={<RailDot color="#10B981" />}
          title={numberOr(transaction_number, 'TXN', id)}
          lines={[formatDayWithYear(transaction_date)]}
        >
          <Currency size="sm" amount={amount ?? 0} />
          <LookBadge
            look={{ label: keyInWords(payment_method || 'cash'), color: '#475569', background: '#F1F5F9' }}
          />
        </Entry>
      ))
    }
  </RowsSection>
);

export function QuotesCard({ quotes }: Customer360Data) {
  const today = tenantToday();
  return (
    <RowsSection title="Quotes" icon="file-text" color="#8B5CF6" rows={quotes}>
      {(rows) =>
        rows.map((quote) => (
          <Entry
            key={quote.id}
            title={numberOr(quote.quote_number, 'Q', quote.id)}
            lines={[formatDayWithYear(quote.created_at)]}
            below={
              quote.valid_until ? (
                <Text style={[text.small, hasExpired(quote, today) && { color: '#EF4444' }]}>
                  Valid until {formatDayWithYear(quote.valid_until)}
                </Text>
              ) : null
            }
          >
            <Currency size="sm" amount={quote.final_price ?? 0} />
            <LookBadge look={quotePill(quote, today)} />
            {quote.sent_via ? <Text style={text.small}>via {quote.sent_via}</Text> : null}
          </Entry>
        ))
      }
    </RowsSection>
  );
}

export const ReturnsCard = ({ returns }: Customer360Data) => (
  <RowsSection title="Returns" icon="rotate-ccw" color="#EF4444" rows={returns}>
    {(rows) =>
      rows.map(({ id, return_number, return_date, reason, return_value, status, return_type }) => (
        <Entry
          key={id}
          title={numberOr(return_number, 'RET', id)}
          lines={[formatDayWithYear(return_date), reason]}
        >
          <Currency size="sm" amount={return_value} />
          <LookBadge look={returnPill(status || 'pending')} />
          {return_type ? <Text style={text.small}>{keyInWords(return_type)}</Text> : null}
        </Entry>
      ))
    }
  </RowsSection>
);
