/*
 * Lists the latest receipts and payments in one card, or a notice when there are none. The items
 * arrive already shaped by `transformRecentTransaction`, so this component only picks looks by
 * direction and status and formats the amount and the date. Every press, on a row or on the link
 * in the heading, runs the same `onOpen`.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { TextLink } from '@/ui/buttons/TextLink';
import { IconTile } from '@/ui/cards/IconTile';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { onGround } from '@/ui/ink';
import { Badge, Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { formatShortDate } from '@/ui/time/dates';
import { dotted } from '@/ui/words';
import { cardStyle } from '../cardStyle';
import { MONEY_IN, PAID_OUT, RECEIVED, STATUS_LOOKS } from '../transactionLooks';
import type { RecentTransactionItem } from './recentTransactions';

/**
 * The badge for each status, with changes to the shared looks. Entries after the spread replace
 * those in it: a completed row gets null and so no badge, a reversed one takes the colours of
 * money paid out, and an amended one takes the shared look of reversed under its own label.
 */
const PILLS = {
  ...STATUS_LOOKS,
  completed: null,
  reversed: { ...PAID_OUT, label: 'Reversed' },
  amended: { ...STATUS_LOOKS.reversed, label: 'Amended' },
};

/**
 * `onOpen` gets no item, so a row leads to the same place as "View All" and not to its own
 * transaction.
 */
export const RecentActivity = ({ items, onOpen }: { items: RecentTransactionItem[]; onOpen: () => void }) => (
  <>
    <SectionHeading title="Recent Activity">
      <TextLink title="View All" color={onGround.accent} onPress={onOpen} />
    </SectionHeading>
    <Card style={styles.card}>
      {items.length === 0 && <Notice icon="file-tray-outline" title="No transactions yet" />}
      {items.map((item, index) => {
        // Direction decides the icon, the colour and the sign together. The sign is put in front
        // of the formatted amount, so the item is expected to carry a positive figure: 250 going
        // out reads as a minus followed by the formatted 250.
        const isIn = item.direction === 'in';
        // Looked up by status, so a new status needs an entry in `PILLS` or in the shared looks.
        // Null means that no badge is drawn.
        const pill = PILLS[item.status];
        return (
          <Pressable
            key={item.id}
            accessibilityRole="button"
            onPress={onOpen}
            style={[cardStyle.row, styles.row, index > 0 && cardStyle.ruled]}
          >
            <IconTile
              {...(isIn ? RECEIVED : PAID_OUT)}
              size={34}
              round
              icon={`feather:${(isIn ? RECEIVED : PAID_OUT).icon}`}
            />
            <View style={cardStyle.fill}>
              <View style={cardStyle.row}>
                <Text numberOfLines={3} style={[cardStyle.title, styles.small, styles.title]}>
                  {item.title}
                </Text>
                <Text
                  style={[cardStyle.amount, styles.small, isIn && { color: MONEY_IN }]}
                >{`${isIn ? '+' : '−'}${formatCurrency(item.amount)}`}</Text>
              </View>
              <View style={styles.under}>
                <Text style={cardStyle.hint}>
                  {dotted(item.transaction_number, item.date && formatShortDate(item.date))}
                </Text>
                {pill && (
                  <Badge
                    label={pill.label}
                    color={pill.color}
                    backgroundColor={pill.background}
                    style={styles.pill}
                  />
                )}
              </View>
            </View>
          </Pressable>
        );
      })}
    </Card>
  </>
);

/**
 * `flex: 1` with `minWidth: 0` lets a long title shrink and wrap, up to its three lines, instead
 * of pushing the amount out of the row.
 */
const styles = StyleSheet.create({
  card: { paddingVertical: 4, paddingHorizontal: 12 },
  row: { paddingVertical: 10 },
  small: { fontSize: 14 },
  title: { flex: 1, minWidth: 0 },
  under: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 3,
  },
  pill: { paddingVertical: 1 },
});
