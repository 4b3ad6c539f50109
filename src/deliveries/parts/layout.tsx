import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

export const layout = StyleSheet.create({
  fill: { flex: 1 },
  grow: { flexGrow: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  between: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  /** Like `between`, but where the two don't fit the second goes below, whole. */
  apart: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 8,
    rowGap: 2,
  },
  stack: { gap: 8 },
  centred: { alignItems: 'center', gap: 4 },
  /** Cards one below the other, clear of the screen's edges. */
  cards: { gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  listCard: { gap: 8, marginHorizontal: 16, marginBottom: 12 },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
  box: { gap: 6, padding: 12, borderRadius: 12, backgroundColor: theme.colors.neutral.card },
  chosen: { borderColor: theme.colors.semantic.info, backgroundColor: '#F5F9FF' },
});

const { semantic } = theme.colors;

/** The colours of a badge, by what it says. */
export const TONES = {
  good: { color: '#15803D', background: semantic.successSoft },
  due: { color: '#B45309', background: semantic.warningSoft },
  bad: { color: semantic.danger, background: semantic.dangerSoft },
  info: { color: semantic.info, background: semantic.infoSoft },
  plain: { color: theme.colors.text.secondary, background: theme.colors.neutral.card },
};
