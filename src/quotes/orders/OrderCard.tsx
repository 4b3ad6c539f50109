import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { orderStatusLook } from '@/customers/purchases/orderStatusLook';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import type { OrderMarks } from './orderMarks';
import type { SalesOrderListRow } from './orderRecords';

export type MarkedOrder = SalesOrderListRow & OrderMarks & { customer_name: string };

interface OrderCardProps {
  order: MarkedOrder;
  onPress: (order: MarkedOrder) => void;
}

const RED = '#DC2626';
const AMBER = '#D97706';
const OVERDUE = { icon: 'alert-circle', label: 'OVERDUE', color: RED, background: '#FEE2E2' } as const;
const STALLED = { icon: 'pause-circle', color: AMBER, background: '#FEF3C7' } as const;
const SELLER = { icon: 'user', color: '#7C3AED', background: '#EDE9FE' } as const;
const WRITER = { icon: 'user-plus', color: '#2563EB', background: '#DBEAFE' } as const;

/** One order of the list; a late one is marked at its edges. */
export const OrderCard = memo(function OrderCard({ order, onPress }: OrderCardProps) {
  const { order_number, customer_name, expected_delivery_date, is_overdue, is_stalled } = order;
  const mark = is_overdue ? RED : is_stalled ? AMBER : null;
  const open = () => onPress(order);
  return (
    // Not a button for screen readers, which would read the whole card as one: there the number opens the order.
    <Pressable accessible={false} onPress={open} style={({ pressed }) => pressed && styles.pressed}>
      <Card elevated style={[styles.card, mark && { borderLeftWidth: 4, borderLeftColor: mark }]}>
        {mark && <View style={[styles.bar, { backgroundColor: mark }]} />}
        <View style={styles.row}>
          <View style={styles.names}>
            <View style={styles.numberRow}>
              <Text accessibilityRole="button" onPress={open} style={styles.number}>
                {order_number}
              </Text>
              {is_overdue ? (
                <LookBadge look={OVERDUE} />
              ) : (
                is_stalled && <LookBadge look={STALLED} label={`${order.days_pending}d`} />
              )}
            </View>
            <Pressable
              accessibilityRole="link"
              hitSlop={6}
              onPress={() => showAlert('Customer', `View ${customer_name}`)}
              style={styles.customerLink}
            >
              <Text numberOfLines={2} style={styles.customer}>
                {customer_name}
              </Text>
            </Pressable>
          </View>
          <LookBadge look={orderStatusLook(order.status)} />
        </View>
        <View style={styles.facts}>
          <IconFact icon="feather:calendar">{formatShortDate(order.order_date)}</IconFact>
          <IconFact icon="feather:package">{`${order.items_count ?? 0} items`}</IconFact>
          {expected_delivery_date && (
            <IconFact icon="feather:truck">{formatShortDate(expected_delivery_date)}</IconFact>
          )}
        </View>
        <View style={styles.footer}>
          <Text style={styles.total}>{formatCurrency(order.grand_total ?? 0)}</Text>
          {order.status === 'confirmed' && (
            <View style={styles.buttons}>
              <Button
                size="sm"
                style={styles.button}
                variant="secondary"
                icon="feather:file-text"
                title="Invoice"
                onPress={() => showAlert('Create Invoice', `Generate invoice for ${order_number}`)}
              />
              <Button
                size="sm"
                style={styles.button}
                icon="feather:truck"
                title="Deliver"
                onPress={() => showAlert('Create Delivery', `Create delivery for ${order_number}`)}
              />
            </View>
          )}
        </View>
        <People order={order} />
      </Card>
    </Pressable>
  );
});

/** Who is responsible and who wrote the order; one badge when they are the same. */
function People({ order: { sales_rep, created_by_user } }: { order: MarkedOrder }) {
  if (!sales_rep && !created_by_user) return null;
  const other = created_by_user?.id !== sales_rep?.id ? created_by_user : null;
  return (
    <View style={styles.facts}>
      {sales_rep && <LookBadge look={SELLER} label={sales_rep.name ?? ''} />}
      {other && <LookBadge look={WRITER} label={other.name ?? ''} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    marginTop: 12,
    marginHorizontal: 16,
    padding: 14,
    overflow: 'hidden',
    // What a late order's mark goes back to: Android draws nothing in a clipped card whose edge has lost its width.
    borderLeftWidth: theme.card.borderWidth,
  },
  bar: { position: 'absolute', top: 0, left: 0, right: 0, height: 3 },
  row: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  names: { flex: 1, gap: 4 },
  numberRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  number: { fontSize: 13, fontWeight: theme.fontWeight.medium, color: theme.colors.text.secondary },
  customerLink: { alignSelf: 'flex-start', maxWidth: '100%' },
  customer: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
    textDecorationLine: 'underline',
  },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 6 },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  total: { fontSize: 18, fontWeight: theme.fontWeight.bold, color: theme.colors.text.primary },
  button: { paddingHorizontal: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  pressed: { opacity: 0.6 },
});
