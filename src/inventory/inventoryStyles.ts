import { StyleSheet } from 'react-native';
import { colors, fontSize, spacing } from '@/ui/theme';
import type { StockState } from './stock/stockTotals';

const { semantic, text } = colors;

export const STOCK_TONES: Record<StockState, { color: string; soft: string }> = {
  ok: { color: semantic.success, soft: semantic.successSoft },
  low: { color: semantic.warning, soft: semantic.warningSoft },
  out: { color: semantic.danger, soft: semantic.dangerSoft },
};

/** Styles that the screens of the inventory and the scanner share. */
export const inventoryStyles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  wrap: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: 6 },
  /** Side by side where there is room, and one under the other on a narrow phone. */
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  half: { flexGrow: 1, minWidth: '45%' },
  fill: { flex: 1, minWidth: 0 },
  cards: { gap: spacing.sm, padding: spacing.md, paddingTop: spacing.xxs },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: colors.neutral.border },
  name: { fontSize: fontSize.lg, fontWeight: '700', color: text.primary },
  strong: { flexShrink: 1, fontSize: 15, fontWeight: '600', color: text.primary },
  plain: { flexShrink: 1, fontSize: fontSize.sm, color: text.secondary },
  small: { flexShrink: 1, fontSize: fontSize.xs, color: text.secondary },
  pressed: { opacity: 0.7 },
});
