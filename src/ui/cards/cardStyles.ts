import { StyleSheet } from 'react-native';
import { theme } from '../theme';

const { colors, fontSize, fontWeight, spacing } = theme;

/** How the inside of a card, or a form of several cards, is laid out and written. */
export const cardStyles = StyleSheet.create({
  /** The content of a scrolled screen: cards one below the other. */
  page: { flexGrow: 1, gap: spacing.sm, padding: spacing.md },
  /** A card in a list that has no margins of its own. */
  listed: { gap: 10, marginHorizontal: spacing.md, marginBottom: spacing.sm },
  /** The field that searches such a list. */
  search: { marginHorizontal: spacing.md, marginTop: spacing.sm },
  stack: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  spread: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.xs },
  /** A number and its badge, which moves below rather than break the number. */
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 4,
  },
  /** Short facts that go on in the next line where one is full. */
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm, rowGap: 6 },
  /** Two fields side by side … */
  pair: { flexDirection: 'row', gap: spacing.sm },
  /** … or, where they would be cut, one under the other. */
  widePair: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  fill: { flex: 1 },
  grow: { flexGrow: 1 },
  shrink: { flexShrink: 1 },
  /** The lines of text beside an icon or a badge. */
  texts: { flex: 1, gap: 2 },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: colors.neutral.border },
  title: { flexShrink: 1, fontSize: 15, fontWeight: fontWeight.bold, color: colors.text.primary },
  text: { flexShrink: 1, fontSize: fontSize.sm, lineHeight: 20, color: colors.text.primary },
  strong: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold, color: colors.text.primary },
  detail: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.text.secondary },
  small: { fontSize: fontSize.xs, color: colors.text.secondary },
  /** Above a field that has no label of its own. */
  label: { fontSize: fontSize.sm, fontWeight: fontWeight.medium, color: colors.text.secondary },
  caption: {
    fontSize: fontSize.xs,
    fontWeight: fontWeight.bold,
    letterSpacing: 0.6,
    color: colors.text.secondary,
  },
});
