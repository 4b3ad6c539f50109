/*
 * Holds the shared looks of the delivery screens: `layout` for arranging and framing, `texts` for
 * type, and `TONES` for colour pairs. Most colours come from the theme, so a change there reaches
 * these styles. `TONES` is a plain object because `background` is no React Native style property;
 * its two colours are to be picked out one by one. In `texts`, the entries with only a colour or
 * an alignment are meant to be laid over a sized one, as in `[texts.body, texts.bad]`, where the
 * later style wins.
 */
import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

/**
 * Read once when the module loads, so the styles below keep the colours the theme had then.
 */
const { text, semantic } = theme.colors;

/**
 * `chosen` sets a border colour but no width, so its border shows only on something that already
 * has one; `box` has none of its own.
 */
export const layout = StyleSheet.create({
  fill: { flex: 1 },
  grow: { flexGrow: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  between: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  /** Like `between`, but where the two don't fit side by side, the second goes below. */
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
  /** A column of cards with the screen's margins. */
  cards: { gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  listCard: { gap: 8, marginHorizontal: 16, marginBottom: 12 },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
  box: { gap: 6, padding: 12, borderRadius: 12, backgroundColor: theme.colors.neutral.card },
  chosen: { borderColor: semantic.info, backgroundColor: '#F5F9FF' },
});

/** The colours of badges and icons, by meaning. */
export const TONES = {
  good: { color: '#15803D', background: semantic.successSoft },
  due: { color: '#B45309', background: semantic.warningSoft },
  bad: { color: semantic.danger, background: semantic.dangerSoft },
  info: { color: semantic.info, background: semantic.infoSoft },
  plain: { color: text.secondary, background: theme.colors.neutral.card },
};

/** The text styles of the delivery screens. */
export const texts = StyleSheet.create({
  heading: { fontSize: 18, lineHeight: 24, fontWeight: '700', color: text.primary },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: text.primary },
  strong: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: text.primary },
  body: { fontSize: 14, lineHeight: 20, color: text.secondary },
  small: { fontSize: 12, lineHeight: 16, color: text.secondary },
  figure: {
    fontSize: 24,
    lineHeight: 30,
    fontWeight: '700',
    color: text.primary,
    fontVariant: ['tabular-nums'],
  },
  good: { color: semantic.success },
  due: { color: semantic.warning },
  bad: { color: semantic.danger },
  link: { color: theme.colors.brand.primaryDark },
  centred: { textAlign: 'center' },
});
