import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

const { text, semantic } = theme.colors;

/** The type of the delivery screens, on white. */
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
