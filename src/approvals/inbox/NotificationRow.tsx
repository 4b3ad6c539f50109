import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { formatRelativeTime } from '@/ui/time/dates';
import { dotted } from '@/ui/words';
import type { InboxItem } from './inboxRecords';

interface TileLook {
  icon: IconName;
  tile: string;
  color: string;
}

const green = { tile: '#ECFDF5', color: '#0F766E' };
const plain: TileLook = { icon: 'notifications-outline', tile: '#F1F5F9', color: '#475569' };
const TILES: Readonly<Record<string, TileLook>> = {
  approval: { icon: 'checkmark-circle-outline', ...green },
  task: { icon: 'clipboard-outline', ...green },
  followup: { icon: 'call-outline', tile: '#F0FDF4', color: '#166534' },
  customer_assigned: { icon: 'person-outline', ...green },
  alert: { icon: 'warning-outline', tile: '#FFFBEB', color: '#B45309' },
};

interface NotificationRowProps {
  item: InboxItem;
  onPress: (item: InboxItem) => void;
}

export function NotificationRow({ item, onPress }: NotificationRowProps) {
  const { icon, tile, color } = TILES[item.type] ?? plain;
  const { amount, currency } = item.context ?? {};
  const price = typeof amount === 'number' && formatCurrency(amount, currency);
  const age = formatRelativeTime(item.createdAt);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={item.title}
      accessibilityValue={{ text: dotted(item.description, price, age) }}
      onPress={() => onPress(item)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.tile, { backgroundColor: tile }]}>
        <Ionicons name={icon} size={20} color={color} />
        {!item.isRead && <View style={styles.dot} />}
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text style={[styles.title, !item.isRead && styles.unread]}>{item.title}</Text>
          <Text style={styles.time}>{age}</Text>
        </View>
        {item.description ? (
          <Text numberOfLines={2} style={styles.description}>
            {item.description}
          </Text>
        ) : null}
        {price && <Text style={styles.amount}>{price}</Text>}
      </View>
    </Pressable>
  );
}

const { colors, fontSize, fontWeight, spacing } = theme;
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: spacing.sm,
    marginHorizontal: spacing.md,
    marginBottom: spacing.xs,
    padding: spacing.sm,
    borderRadius: theme.card.radius,
    borderWidth: 1,
    borderColor: theme.card.borderColor,
    backgroundColor: colors.neutral.white,
  },
  pressed: { opacity: 0.7 },
  tile: {
    width: 38,
    height: 38,
    borderRadius: theme.radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.xs },
  title: { flex: 1, fontSize: 15, fontWeight: fontWeight.medium, color: colors.text.primary },
  unread: { fontWeight: fontWeight.bold },
  time: { fontSize: fontSize.xs, color: colors.text.secondary },
  description: { fontSize: fontSize.sm, lineHeight: 19, color: colors.text.secondary },
  amount: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold, color: colors.text.primary },
  dot: {
    position: 'absolute',
    top: -4,
    right: -4,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: colors.neutral.white,
    backgroundColor: colors.brand.primary,
  },
});
