/*
 * Draws the full pages shown while the app can't go on: a notice with a message and buttons, and a
 * wait with a spinner. Both hold no state and share one page style, so a change to that style
 * moves both. What a button does is left to the caller.
 */
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';

interface Action {
  label: string;
  onPress: () => void;
  /**
   * Drawn without a fill and in the secondary text colour, for the lesser of two choices. Its
   * style follows the button's own in the array, so its transparent background and zero top margin
   * win.
   */
  quiet?: boolean;
}

/** A plain page for what keeps the app from starting. */
export function StartupNotice(props: {
  symbol: string;
  title: string;
  /**
   * Null, undefined and empty entries are dropped before the rest are joined by line breaks, so
   * ['Signed in', null, 'Timed out'] gives two lines. A caller can pass an optional error straight
   * in.
   */
  lines: (string | null | undefined)[];
  hint?: string;
  /**
   * The label also serves as the React key, so two actions on one page need different labels.
   */
  actions: Action[];
}) {
  return (
    <View style={styles.page}>
      <Text style={styles.symbol}>{props.symbol}</Text>
      <Text style={styles.title} accessibilityRole="header">
        {props.title}
      </Text>
      <Text style={styles.message}>{props.lines.filter(Boolean).join('\n')}</Text>
      {props.hint && <Text style={styles.hint}>{props.hint}</Text>}
      {props.actions.map(({ label, onPress, quiet }) => (
        <Pressable
          key={label}
          accessibilityRole="button"
          style={({ pressed }) => [styles.button, quiet && styles.quiet, pressed && styles.pressed]}
          onPress={onPress}
        >
          <Text style={[styles.label, quiet && styles.quietLabel]}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

export function StartupWait({ text }: { text: string }) {
  return (
    <View style={styles.page}>
      <ActivityIndicator size="large" color={theme.colors.brand.primary} />
      <Text style={styles.message}>{text}</Text>
    </View>
  );
}

const { colors, typography, spacing, radius } = theme;

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing.xxl,
    gap: spacing.sm,
    backgroundColor: colors.neutral.surface,
  },
  symbol: { fontSize: 48 },
  title: {
    fontSize: typography.size.xl,
    fontWeight: typography.weight.bold,
    color: colors.text.primary,
    textAlign: 'center',
  },
  message: {
    fontSize: typography.size.base,
    lineHeight: 22,
    color: colors.text.secondary,
    textAlign: 'center',
  },
  hint: { fontSize: typography.size.sm, color: colors.text.muted, textAlign: 'center' },
  button: {
    marginTop: spacing.sm,
    minWidth: 200,
    alignItems: 'center',
    paddingVertical: 14,
    paddingHorizontal: spacing.xl,
    borderRadius: radius.md,
    backgroundColor: colors.brand.primary,
  },
  pressed: { opacity: 0.7 },
  label: { color: colors.neutral.white, fontSize: typography.size.base, fontWeight: '600' },
  quiet: { marginTop: 0, backgroundColor: 'transparent' },
  quietLabel: { color: colors.text.secondary },
});
