/*
 * Lays out a row of shortcut tiles to the finance lists. A constant table pairs each route with
 * its look and, for some, with the name of a statistic; on render the table is cut down to the
 * routes the user may view, and the named statistic is looked up in `stats` for the badge. A tile
 * without a figure still works as a link.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { IconTile } from '@/ui/cards/IconTile';
import { Card } from '@/ui/kit';
import { cardStyle } from '../cardStyle';
import { look, MONEY_OUT } from '../transactionLooks';
import type { FinanceScreenStats } from './financeStats';

/** `badge` names the figure that counts what waits behind the tile. */
const FINANCE_QUICK_ACTIONS = [
  {
    route: 'Payments',
    badge: 'pending_payments_count',
    ...look('Payments', '#10B981', '#D1FAE5', 'credit-card'),
  },
  {
    route: 'Expenses',
    badge: 'pending_expenses_count',
    ...look('Expenses', '#EF4444', '#FEE2E2', 'shopping-bag'),
  },
  {
    route: 'Invoices',
    badge: 'invoices_overdue_count',
    ...look('Invoices', '#3B82F6', '#DBEAFE', 'file-text'),
  },
  { route: 'Transactions', badge: null, ...look('Ledger', '#8B5CF6', '#EDE9FE', 'book') },
  { route: 'CashierSettlement', badge: null, ...look('COD', '#F59E0B', '#FEF3C7', 'truck') },
] as const;

/**
 * `as const` on the table keeps routes and badge names as literal types, so a name that is missing
 * from the statistics fails to compile at the lookup below.
 */
export function QuickActions({ stats }: { stats: FinanceScreenStats | null }) {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  return (
    <Card style={styles.card}>
      {FINANCE_QUICK_ACTIONS.filter(({ route }) => canView(route)).map(({ route, badge, label, ...tile }) => {
        // Falls to 0, and so to no badge, in three cases: the tile has no `badge`, the statistics
        // are not there, or the figure itself is 0. A count of 99 is shown as it is, 100 becomes
        // "99+".
        const count = (badge && stats?.[badge]) || 0;
        return (
          <Pressable
            key={route}
            accessibilityRole="button"
            accessibilityLabel={label}
            onPress={() => navigation.navigate(route)}
            style={styles.action}
          >
            <View>
              <IconTile {...tile} size={46} icon={`feather:${tile.icon}`} />
              {count > 0 && <Text style={styles.badge}>{count > 99 ? '99+' : count}</Text>}
            </View>
            <Text numberOfLines={1} style={[cardStyle.hint, styles.label]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </Card>
  );
}

/**
 * The tiles grow and shrink evenly, so those left after the access filter fill the row. For the
 * badge, a least width of 20 with a radius of 10 makes a circle around one digit and a capsule
 * around "99+".
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', paddingHorizontal: 6 },
  action: { flexGrow: 1, flexShrink: 1, alignItems: 'center', gap: 6 },
  label: { fontSize: 11.5 },
  badge: {
    position: 'absolute',
    top: -6,
    right: -8,
    minWidth: 20,
    paddingHorizontal: 5,
    borderRadius: 10,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 20,
    fontWeight: '700',
    textAlign: 'center',
    color: '#FFFFFF',
    backgroundColor: MONEY_OUT,
  },
});
