import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '../amounts/money';
import { Glyph, type GlyphName } from '../Glyph';
import { Card } from '../kit';
import { theme } from '../theme';

interface DetailCardProps {
  title: string;
  icon?: GlyphName;
  /** Stands at the right of the title. */
  action?: ReactNode;
  children: ReactNode;
}

/** A titled card on the screen of one record. */
export function DetailCard({ title, icon, action, children }: DetailCardProps) {
  return (
    <Card elevated style={styles.card}>
      <View style={styles.head}>
        {icon && (
          <View style={styles.icon}>
            <Glyph name={icon} size={18} color={theme.colors.brand.primary} />
          </View>
        )}
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {action}
      </View>
      {children}
    </Card>
  );
}

interface FigureProps {
  label: string;
  amount: number;
  /** Shows a minus sign before the amount, for one that is subtracted. */
  less?: boolean;
  color?: string;
  /** Follows the amount, such as its share in percent. */
  note?: string;
  /** Draws a line above, for the sum of the rows before. */
  sum?: boolean;
  strong?: boolean;
}

/** A label with its amount at the right edge. */
export function Figure({ label, amount, less, color, note = '', sum, strong }: FigureProps) {
  return (
    <View style={[styles.figure, sum && styles.sum]}>
      <Text style={[styles.label, (sum || strong) && styles.strongLabel]}>{label}</Text>
      <Text style={[styles.amount, (sum || strong) && styles.strong, color ? { color } : null]}>
        {less ? '-' : ''}
        {formatCurrency(amount)}
        {note}
      </Text>
    </View>
  );
}

/** A line of text in place of rows when there are none. */
export const Remark = ({ children }: { children: ReactNode }) => (
  <Text style={styles.remark}>{children}</Text>
);

const styles = StyleSheet.create({
  card: { gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 24 },
  icon: { marginRight: 8 },
  title: {
    flexShrink: 1,
    marginRight: 'auto',
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  figure: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  sum: { paddingTop: 10, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
  label: { flexShrink: 1, fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  strongLabel: { fontWeight: theme.fontWeight.semibold, color: theme.colors.text.primary },
  amount: {
    flexShrink: 0,
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
  strong: { fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.bold },
  remark: { fontSize: theme.fontSize.sm, fontStyle: 'italic', color: theme.colors.text.secondary },
});
