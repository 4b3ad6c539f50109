/*
 * Supplies the small parts shared by the supplier cards: icon buttons, a button across the foot, a
 * wrapping row and a text for days. Both kinds of button run their handler through `useSingleRun`,
 * which also yields the busy flag they display. A handler should therefore return its promise, or
 * the button cannot tell when the work is done.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { touch } from '@/ui/buttons/touch';
import { cardStyles } from '@/ui/cards/cardStyles';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';

const { colors } = theme;

interface ActionProps {
  label: string;
  color?: string;
  /** When it answers a promise, further presses are ignored until that settles. */
  onPress: () => unknown;
}

/**
 * The async wrapper turns a plain return value into a promise too, and a thrown error into a
 * rejection, so handlers of either kind can be passed.
 */
export function IconAction({ onPress, ...button }: ActionProps & { icon: IconName }) {
  const [run, busy] = useSingleRun(async () => onPress());
  return <IconButton {...button} busy={busy} onPress={run} />;
}

/**
 * The caller's properties are spread last, so a given `color` replaces the danger colour.
 */
export const DeleteAction = (action: ActionProps) => (
  <IconAction icon="trash-outline" color={colors.semantic.danger} {...action} />
);

/** A button across the foot of a card. */
export function FootAction({ label, color = colors.brand.primary, onPress }: ActionProps) {
  const [run, busy] = useSingleRun(async () => onPress());
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      onPress={run}
      style={({ pressed }) => [cardStyles.ruled, styles.foot, pressed && touch.pressed]}
    >
      {busy ? <ActivityIndicator color={color} /> : <Text style={[styles.value, { color }]}>{label}</Text>}
    </Pressable>
  );
}

/**
 * Lays its children out in a row that wraps when they do not fit.
 */
export const Terms = ({ children }: { children: ReactNode }) => <View style={styles.terms}>{children}</View>;

/**
 * Only null gives the dash: 0 is a real value and reads "0 days", and 30 reads "30 days".
 */
export const daysText = (days: number | null) => (days === null ? '—' : `${days} days`);

const styles = StyleSheet.create({
  foot: { minHeight: 40, marginBottom: -6, alignItems: 'center', justifyContent: 'center' },
  terms: { flexDirection: 'row', flexWrap: 'wrap', columnGap: theme.spacing.xs, rowGap: theme.spacing.xs },
  value: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.semibold, color: colors.text.primary },
});
