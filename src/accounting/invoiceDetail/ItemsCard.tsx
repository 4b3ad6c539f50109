/*
 * Draws what was sold on an invoice: a warning banner, the order's lines with their availability
 * and margin, and the margin of the whole bill. The figures arrive worked out, as one ItemInsight
 * for each line and one summary, so the code here only chooses words, colours and what to leave
 * out. Two tables turn an availability and a cost stage into their looks. Item draws a line and
 * leaves its last row to Margin.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard, Figure, Remark } from '@/ui/cards/DetailCard';
import { type Look, LookBadge } from '@/ui/cards/LookBadge';
import { Badge } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { GREEN, RED } from '../invoices/invoiceLook';
import type { Availability, ItemInsight } from './billMargin';
import type { ShownInvoice } from './useInvoiceDetail';

const ready = { color: GREEN, background: '#D1FAE5' };
const missing = { color: RED, background: '#FEE2E2' };

/**
 * The three states in red are the ones that billMargin lists as needing attention, so keep both in
 * step when a state is added. "unknown" is grey because a missing stock figure is no warning. The
 * Record type makes the compiler ask for an entry for each new state.
 */
const AVAILABILITY_LOOK: Readonly<Record<Availability, Look>> = {
  delivered: { label: 'Delivered', icon: 'check-circle', ...ready },
  received: { label: 'Received', icon: 'package', ...ready },
  in_stock: { label: 'In stock', icon: 'box', ...ready },
  insufficient_stock: { label: 'Not in stock', icon: 'alert-triangle', ...missing },
  not_received: { label: 'Not received', icon: 'truck', ...missing },
  not_procured: { label: 'Not procured', icon: 'alert-octagon', ...missing },
  unknown: { label: 'No stock info', icon: 'help-circle', color: '#6B7280', background: '#F3F4F6' },
};

/**
 * The colour goes from grey over blue to green as the cost gets firmer, from catalogue price to
 * supplier's bill.
 */
const COST_STAGES: Readonly<Record<ItemInsight['costStage'], Pick<Look, 'label' | 'color'>>> = {
  estimate: { label: 'est. cost', color: '#9CA3AF' },
  po: { label: 'PO cost', color: '#3B82F6' },
  billed: { label: 'billed cost', color: GREEN },
};

/**
 * A margin of exactly 0 counts as green; only a loss is red.
 */
const signed = (margin: number) => (margin < 0 ? RED : GREEN);
/**
 * 40 becomes " (40.0%)", and null becomes an empty string, so callers can append the result
 * without a check.
 */
const percent = (share: number | null, gap = ' ') => (share === null ? '' : `${gap}(${share.toFixed(1)}%)`);

/** Warns of lines that can't be delivered yet. */
export function AttentionBanner({ shown: { margin } }: { shown: ShownInvoice }) {
  if (!margin.flaggedItems) return null;
  const text = `${counted(margin.flaggedItems, 'item')} need attention — not received or short on stock`;
  return <Banner tone="danger" text={text} />;
}

/** The lines of the invoice's order: whether they can be delivered, and what they earn. */
export function ItemsCard({ shown: { items, row } }: { shown: ShownInvoice }) {
  return (
    <DetailCard title={`Items (${items.length})`}>
      {items.map((item) => (
        <Item key={item.id} item={item} />
      ))}
      {!items.length && (
        <Remark>
          {row.order_id ? 'No items found on the linked order' : 'No sales order linked to this invoice'}
        </Remark>
      )}
    </DetailCard>
  );
}

/**
 * One line of the order. A flagged line keeps its place in the list and stands out by its
 * background alone.
 */
function Item({ item }: { item: ItemInsight }) {
  const { availability, availableStock } = item;
  const look = AVAILABILITY_LOOK[availability];
  // The number is what is available, not what is lacking: "Not in stock (1)" means that one piece
  // is there. The test is against null, so a stock of 0 is shown as "(0)".
  const stock =
    availability === 'insufficient_stock' && availableStock !== null ? ` (${availableStock})` : '';
  // The flagged style comes second in the array, so its background replaces the one in item.
  return (
    <View style={[styles.item, item.needsAttention && styles.flagged]}>
      <View style={styles.row}>
        <View style={styles.names}>
          <Text numberOfLines={2} style={styles.name}>
            {item.name}
          </Text>
          <View style={styles.sku}>
            {item.isCustom && (
              <Badge label="Custom" color="#7C3AED" backgroundColor="#EDE9FE" style={styles.custom} />
            )}
            {item.sku ? <Text style={styles.muted}>{item.sku}</Text> : null}
          </View>
        </View>
        <LookBadge look={look} label={`${look.label}${stock}`} />
      </View>
      <View style={styles.row}>
        <Text style={styles.muted}>{`${item.quantity} × ${formatCurrency(item.unit_price)}`}</Text>
        <Text style={styles.price}>{formatCurrency(item.final_price)}</Text>
      </View>
      <Margin item={item} />
    </View>
  );
}

function Margin({ item: { margin, marginPct, costStage } }: { item: ItemInsight }) {
  // This check has to come first: a line without any cost still carries the stage "estimate",
  // which would label a cost that doesn't exist. A margin of 0 is known and passes.
  if (margin === null) return <Remark>No cost data — margin unknown</Remark>;
  const { label, color } = COST_STAGES[costStage];
  return (
    <Text style={[styles.margin, { color: signed(margin) }]}>
      {`Margin ${formatCurrency(margin)}${percent(marginPct)}`}
      <Text style={{ color }}>{`  ·  ${label}`}</Text>
    </Text>
  );
}

/** What the bill earns, and how much of that rests on real costs. */
export function BillMarginCard({ shown: { items, margin: bill } }: { shown: ShownInvoice }) {
  // Without lines the card would show nothing but zeros, which could be taken for a real result.
  if (!items.length) return null;
  // The estimate rests on catalogue costs alone and is shown only when it differs from the margin
  // by more than 0.5: 750 against 600 appears, 600.30 against 600 doesn't.
  const { estimateMargin, itemsWithActualCost, itemsMissingCost } = bill;
  // Revenue covers all lines, but cost and margin only those with a known cost, so the three
  // figures needn't add up. With four lines of 500, one of them without a cost, and costs of 900,
  // the card shows 2000, 900 and 600. The last remark tells the reader how many lines were left
  // out.
  return (
    <DetailCard title="Bill Margin">
      <Figure label="Revenue (ex-tax)" amount={bill.revenue} />
      <Figure label="Cost" amount={bill.cost} />
      <Figure
        label="Margin"
        amount={bill.margin}
        color={bill.margin < 0 ? RED : undefined}
        note={percent(bill.marginPct, '  ')}
        sum
      />
      {estimateMargin !== null && Math.abs(estimateMargin - bill.margin) > 0.5 && (
        <Figure
          label="Estimated at sale"
          amount={estimateMargin}
          note={percent(bill.estimateMarginPct, '  ')}
        />
      )}
      {itemsWithActualCost > 0 && (
        <Text style={styles.muted}>
          {`${itemsWithActualCost} of ${counted(items.length, 'item')} costed from PO / vendor bill actuals`}
        </Text>
      )}
      {itemsMissingCost > 0 && (
        <Text style={styles.muted}>
          {`${counted(itemsMissingCost, 'item')} without cost data excluded from margin`}
        </Text>
      )}
    </DetailCard>
  );
}

/**
 * The names style takes the free width, so a long name wraps to its second line instead of pushing
 * the badge out.
 */
const styles = StyleSheet.create({
  item: {
    gap: 6,
    padding: 12,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.surface,
  },
  flagged: { backgroundColor: '#FEF2F2' },
  row: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 8 },
  names: { flex: 1, gap: 3 },
  name: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  sku: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  custom: { paddingVertical: 2 },
  muted: { fontSize: 12, lineHeight: 17, color: theme.colors.text.secondary, fontVariant: ['tabular-nums'] },
  price: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
  margin: { fontSize: 12, fontWeight: theme.fontWeight.medium, fontVariant: ['tabular-nums'] },
});
