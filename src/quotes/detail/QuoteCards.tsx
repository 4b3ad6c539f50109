/*
 * The cards and notices that make up the view of a single quote: status, discount approval,
 * customer, items, sums and dates. Each takes what it needs from the quote and only displays it.
 * Discount, line totals and grand total come from the shared rules in `cents`, not from arithmetic
 * here, so that the figures on different cards go by the same rounding.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { quoteStatusLook } from '@/customers/purchases/quoteStatusLook';
import { DetailRow } from '@/quotes/DetailRow';
import { quoteDay } from '@/quotes/dayText';
import { PartyRow } from '@/quotes/PartyRow';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { Labelled } from '@/ui/cards/Labelled';
import { Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import { shownDiscount, shownLineTotals, shownTotal } from '../rules/cents';
import { linesOfQuote } from '../rules/lineArithmetic';
import { taxLabel } from './quoteMessage';

interface QuoteProps {
  quote: QuoteRecord;
}

export function QuoteStatusChip({ status }: { status: string }) {
  const { label, icon, color, background } = quoteStatusLook(status);
  return (
    <View style={[styles.chip, { backgroundColor: background }]}>
      <Ionicons name={icon} size={16} color={color} />
      <Text style={[styles.chipLabel, { color }]}>{label}</Text>
    </View>
  );
}

/**
 * The keys are the approval statuses that call for a banner; `DiscountApprovalBanner` looks its
 * entry up by status.
 */
const APPROVAL_BANNERS = {
  pending_approval: {
    icon: 'hourglass-outline',
    text: 'Discount exceeds the allowed limit — awaiting manager approval',
    tone: 'warning',
  },
  rejected: {
    icon: 'close-circle-outline',
    text: 'The discount was rejected — edit the quote to reduce it',
    tone: 'danger',
  },
} as const;

const UNASKED = 'Discount exceeds the allowed limit — no approver has the request';

/**
 * `unasked` replaces only the text; icon and tone still follow the approval status.
 */
export function DiscountApprovalBanner({ quote, unasked }: QuoteProps & { unasked: boolean }) {
  const status = quote.discount_approval_status;
  // A cancelled quote needs no approval any more, so it shows no banner. The two comparisons also
  // narrow `status` to the keys of `APPROVAL_BANNERS`, which the lookup below relies on.
  if (quote.status === 'cancelled' || (status !== 'pending_approval' && status !== 'rejected')) return null;
  const banner = APPROVAL_BANNERS[status];
  return <Banner {...banner} text={unasked ? UNASKED : banner.text} />;
}

export function QuoteCustomerCard({ quote: { customer_name, customer } }: QuoteProps) {
  // The name written on the quote goes before the one in the customer's record. Empty texts are
  // passed over as well, down to the walk-in label.
  const name = customer_name || customer?.name || 'Walk-in Customer';
  return (
    <DetailCard title="Customer">
      <PartyRow
        initial={customer_name?.charAt(0) || 'W'}
        name={name}
        detail={customer?.phone}
        phone={customer?.phone}
        callLabel={`Call ${name}`}
      />
    </DetailCard>
  );
}

export function QuoteItemsCard({ quote }: QuoteProps) {
  const lines = linesOfQuote(quote);
  // Matched to the lines by position, so both lists must have the same order. A line without a
  // total shows 0.
  const totals = shownLineTotals(quote);
  return (
    <DetailCard title={`Items (${lines.length})`}>
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines have no ids and don't move here.
        <DetailRow key={index} first={index === 0} title={line.name} amount={totals[index] ?? 0}>
          {line.sku ? <Text style={styles.muted}>SKU: {line.sku}</Text> : null}
          <Text style={styles.muted}>
            {formatCurrency(line.unit_price)} × {line.quantity}
          </Text>
        </DetailRow>
      ))}
    </DetailCard>
  );
}

/**
 * Discount, tax and freight appear only when above zero; subtotal and grand total are always
 * there. The discount is the one derived by `shownDiscount`, so a total rounded down from 1364.06
 * to 1350 shows 14.06 even if no discount was entered.
 */
export function QuoteSummaryCard({ quote }: QuoteProps) {
  return (
    <DetailCard title="Summary">
      <Figure label="Subtotal" amount={quote.original_price} />
      {shownDiscount(quote) > 0 && (
        <Figure label="Discount" amount={shownDiscount(quote)} less color={theme.colors.semantic.danger} />
      )}
      {quote.tax_amount > 0 && <Figure label={taxLabel(quote)} amount={quote.tax_amount} />}
      {quote.freight_charges > 0 && <Figure label="Freight" amount={quote.freight_charges} />}
      <Figure label="Grand Total" amount={shownTotal(quote)} sum />
    </DetailCard>
  );
}

export function QuoteDatesCard({ quote }: QuoteProps) {
  // A quote without an end date shows N/A, since there is no date to format.
  return (
    <Card elevated style={styles.dates}>
      <Labelled label="Created" value={quoteDay(quote.created_at)} />
      <Labelled label="Valid Until" value={quote.valid_until ? quoteDay(quote.valid_until) : 'N/A'} />
    </Card>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
  },
  chipLabel: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.semibold },
  muted: { fontSize: 13, color: theme.colors.text.secondary },
  dates: { flexDirection: 'row' },
});
