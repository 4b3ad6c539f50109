import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { compactMoney } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { shortDay } from '@/ui/time/dates';
import { common } from '../cards';
import { FC } from '../form/palette';
import { pretty } from '../overview/formats';
import type { SummaryDetailItem, SummaryDetailRow } from './summaryDetail';

const STATUS_COLORS = {
  '#34D399': ['paid', 'converted', 'accepted', 'qualified'],
  '#FBBF24': ['partial', 'proposal', 'negotiation', 'quoted'],
  '#60A5FA': ['sent', 'contacted', 'new', 'active'],
  '#F87171': ['unpaid', 'overdue', 'lost', 'rejected', 'not_interested', 'cancelled'],
};
const colorOf = (status: string) =>
  Object.entries(STATUS_COLORS).find(([, statuses]) => statuses.includes(status.toLowerCase()))?.[0] ??
  FC.inkFaint;

function dateLabel(date?: string | null): string {
  const day = (date ?? '').slice(0, 10);
  return shortDay(day) === day ? (date ?? '') : shortDay(day);
}

const money = (amount?: number | null) => (amount && amount > 0 ? compactMoney(amount) : null);

/** The links to the record and its customer are missing where the role may not follow them. */
interface RecordRowProps {
  row: SummaryDetailRow;
  expanded: boolean;
  accent: string;
  onToggle: () => void;
  onOpenRecord?: (row: SummaryDetailRow) => void;
  onOpenCustomer?: (customerId: string) => void;
  onOpenProduct: (productId: string) => void;
}

export function RecordRow({
  row,
  expanded,
  accent,
  onToggle,
  onOpenRecord,
  onOpenCustomer,
  onOpenProduct,
}: RecordRowProps) {
  const { title, subtitle, meta, status, items, customer_id } = row;
  return (
    <View style={styles.record}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${title}. ${subtitle}. ${expanded ? 'Collapse' : 'Expand'}.`}
        onPress={onToggle}
        style={common.row}
      >
        <View style={common.fill}>
          <Text style={common.strong}>{title}</Text>
          <Text numberOfLines={expanded ? 4 : 1} style={common.small}>
            {subtitle}
          </Text>
          <View style={styles.meta}>
            {meta ? <Text style={common.small}>{meta}</Text> : null}
            {meta && status ? <Text style={common.small}>·</Text> : null}
            {status ? (
              <Text style={[styles.status, { color: colorOf(status) }]}>{pretty(status)}</Text>
            ) : null}
            <Text style={common.small}>{`· ${dateLabel(row.date)}`}</Text>
          </View>
        </View>
        <View style={styles.amounts}>
          {money(row.amount) && <Text style={common.strong}>{money(row.amount)}</Text>}
          {money(row.balance) && (
            <Text style={[common.small, common.overdue]}>{`${money(row.balance)} due`}</Text>
          )}
        </View>
        <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={16} color={FC.inkFaint} />
      </Pressable>
      {expanded && (
        <>
          {items.map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines have no id, and never move.
            <ProductLine key={index} item={item} onOpen={onOpenProduct} />
          ))}
          {!items.length && <Text style={common.small}>No products recorded on this one.</Text>}
          {items.length > 0 && row.item_overflow > 0 && (
            <Text style={common.small}>{`+${row.item_overflow} more on the full record`}</Text>
          )}
          <View style={common.wrap}>
            {onOpenRecord && (
              <Button
                size="sm"
                variant="secondary"
                color={accent}
                title="Open full record"
                label={`Open the full record for ${title}`}
                icon="arrow-forward"
                onPress={() => onOpenRecord(row)}
              />
            )}
            {customer_id && onOpenCustomer ? (
              <Button
                size="sm"
                variant="secondary"
                color={FC.inkSoft}
                title="Customer"
                label={`Open the customer ${title}`}
                icon="person-outline"
                onPress={() => onOpenCustomer(customer_id)}
              />
            ) : null}
          </View>
        </>
      )}
    </View>
  );
}

function ProductLine({
  item: { product_id, name, quantity, amount },
  onOpen,
}: {
  item: SummaryDetailItem;
  onOpen: (productId: string) => void;
}) {
  const open = product_id ? () => onOpen(product_id) : undefined;
  return (
    <Pressable
      accessibilityRole={open && 'button'}
      accessibilityLabel={open ? `Open ${name}` : name}
      onPress={open}
      style={[common.row, styles.product]}
    >
      <Ionicons name="cube-outline" size={15} color={FC.inkSoft} />
      <Text style={[common.body, common.fill]}>{name}</Text>
      {(quantity ?? 0) > 1 && <Text style={common.small}>{`×${quantity}`}</Text>}
      {money(amount) && <Text style={common.small}>{money(amount)}</Text>}
      {open && <Ionicons name="chevron-forward" size={14} color={FC.inkFaint} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  record: { gap: 8, paddingVertical: 11, borderTopWidth: 1, borderColor: FC.border },
  meta: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 },
  status: { fontSize: 12, fontWeight: '700' },
  amounts: { alignItems: 'flex-end' },
  product: { padding: 9, borderRadius: 10, backgroundColor: FC.page },
});
