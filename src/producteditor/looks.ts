import { StyleSheet } from 'react-native';
import { colors, fontSize, spacing } from '@/ui/theme';

const { semantic, text } = colors;

/** The colours of a cost modifier above 1, and below. */
export const DEARER = { color: semantic.warning, backgroundColor: semantic.warningSoft };
export const CHEAPER = { color: semantic.success, backgroundColor: semantic.successSoft };

export const looks = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  /** Goes on in a second line on a narrow phone. */
  wrapping: { flexWrap: 'wrap' },
  /** Fields side by side, of which one may grow an error line. */
  pair: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm },
  fill: { flex: 1, minWidth: 0 },
  stack: { gap: 6 },
  value: { fontSize: fontSize.base, color: text.primary },
  muted: { color: text.muted },
  label: { fontSize: fontSize.sm, fontWeight: '500', color: text.secondary },
  small: { fontSize: fontSize.xs, lineHeight: 16, color: text.secondary },
  italic: { fontStyle: 'italic' },
  pressed: { opacity: 0.7 },
});
