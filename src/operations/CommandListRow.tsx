import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import type { IconName } from '@/ui/iconName';
import { dotted } from '@/ui/words';

interface CommandListRowProps {
  icon: IconName;
  iconBg: string;
  iconFg: string;
  title: string;
  subtitle?: string;
  meta?: string;
  metaTone?: 'default' | 'urgent';
  /** Draws a lock. The row can still be pressed, to see what is behind it. */
  disabled?: boolean;
  showDivider?: boolean;
  onPress: () => void;
  onLongPress?: () => void;
}

/** A group of work, or a tool. */
export function CommandListRow({
  icon,
  iconBg,
  iconFg,
  title,
  subtitle,
  meta,
  metaTone,
  disabled,
  showDivider = true,
  ...presses
}: CommandListRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityValue={{ text: dotted(subtitle, meta) }}
      {...presses}
      style={({ pressed }) => [styles.row, showDivider && styles.divider, pressed && styles.pressed]}
    >
      <IconTile icon={icon} color={iconFg} background={iconBg} />
      <View style={styles.body}>
        <View style={styles.titleLine}>
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {disabled && <Ionicons name="lock-closed" size={12} color="#64748B" />}
        </View>
        {subtitle ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {meta ? (
        <Text numberOfLines={1} style={[styles.meta, metaTone === 'urgent' && styles.urgent]}>
          {meta}
        </Text>
      ) : null}
      <Ionicons name="chevron-forward" size={16} color="#94A3B8" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, backgroundColor: '#FFFFFF' },
  divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: '#E2E8F0' },
  pressed: { backgroundColor: '#F1F5F9' },
  body: { flex: 1, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '600', color: '#0B1220' },
  subtitle: { fontSize: 12, color: '#64748B' },
  meta: { fontSize: 12, fontWeight: '600', color: '#64748B' },
  urgent: { color: '#B91C1C' },
});
