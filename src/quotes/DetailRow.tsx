import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { theme } from '@/ui/theme';

interface DetailRowProps {
  first: boolean;
  icon?: boolean;
  title: string;
  amount: number;
  onPress?: () => void;
  /** Set when other rows of the list open something and end in a chevron. Leaves the same room here, so that the amounts line up. */
  amongOpening?: boolean;
  children: ReactNode;
}

/** A title with its amount above further facts; a row that opens something ends in a chevron. */
export const DetailRow = ({
  first,
  icon,
  title,
  amount,
  onPress,
  amongOpening,
  children,
}: DetailRowProps) => (
  <Pressable
    accessibilityRole={onPress ? 'button' : undefined}
    disabled={!onPress}
    onPress={onPress}
    style={({ pressed }) => [styles.row, !first && styles.ruled, pressed && styles.pressed]}
  >
    {icon && <Ionicons name="document-text-outline" size={18} color={theme.colors.text.secondary} />}
    <View style={styles.texts}>
      <View style={styles.head}>
        <Text numberOfLines={2} style={styles.name}>
          {title}
        </Text>
        <Text style={styles.amount}>{formatCurrency(amount)}</Text>
      </View>
      {children}
    </View>
    {onPress ? (
      <Ionicons name="chevron-forward" size={16} color={theme.colors.text.muted} />
    ) : (
      amongOpening && <View style={styles.noChevron} />
    )}
  </Pressable>
);

const strong = {
  fontSize: theme.fontSize.sm,
  fontWeight: theme.fontWeight.semibold,
  color: theme.colors.text.primary,
} as const;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  ruled: { paddingTop: theme.spacing.sm, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
  texts: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', gap: 8 },
  noChevron: { width: 16 },
  name: { ...strong, flex: 1 },
  amount: { ...strong, fontVariant: ['tabular-nums'] },
  pressed: { opacity: 0.6 },
});
