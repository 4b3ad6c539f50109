/*
 * Building blocks for detail screens: a titled card, a customer row with a call button, a row with
 * a label and an amount, and a card for notes. They hold no state and draw what their props say;
 * optional parts vanish when their value is missing. `NotesCard` is itself built on `DetailCard`,
 * so changes to the card's head or spacing reach it too.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { openLink } from '@/platform/openLink';
import { Card } from '@/ui/kit';
import { formatCurrency } from '@/ui/money';
import { theme } from '@/ui/theme';

interface DetailCardProps {
  /**
   * Also announced as a header, which lets screen reader users jump from card to card.
   */
  title: string;
  /** A button at the end of the title's row. */
  action?: ReactNode;
  children: ReactNode;
}

/** A titled card on the screens of a quote or an order. */
export function DetailCard({ title, action, children }: DetailCardProps) {
  return (
    <Card elevated style={styles.card}>
      <View style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {action}
      </View>
      {children}
    </Card>
  );
}

interface PartyRowProps {
  /**
   * Put in upper case but not shortened, so the caller passes a single letter.
   */
  initial: string;
  name: string;
  detail?: string | null;
  phone?: string | null;
  /** What a screen reader says for the call button. */
  callLabel: string;
  /**
   * Without it the name area is disabled and isn't announced as a button.
   */
  onPress?: () => void;
}

/** The customer, with a button that calls them. */
export function PartyRow({ initial, name, detail, phone, callLabel, onPress }: PartyRowProps) {
  // The name area and the call button are siblings, not nested, so a tap on the call button
  // doesn't also run `onPress`. A null or empty `phone` leaves the call button out, and an empty
  // `detail` leaves out the second line.
  return (
    <View style={styles.party}>
      <Pressable
        accessibilityRole={onPress ? 'button' : undefined}
        disabled={!onPress}
        onPress={onPress}
        style={({ pressed }) => [styles.partyText, pressed && styles.pressed]}
      >
        <View style={styles.avatar}>
          <Text style={styles.initial}>{initial.toUpperCase()}</Text>
        </View>
        <View style={styles.names}>
          <Text style={styles.name}>{name}</Text>
          {detail ? <Text style={styles.muted}>{detail}</Text> : null}
        </View>
      </Pressable>
      {phone ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={callLabel}
          hitSlop={4}
          onPress={() => void openLink('Call', `tel:${phone}`)}
          style={({ pressed }) => [styles.call, pressed && styles.pressed]}
        >
          <Ionicons name="call" size={18} color={theme.colors.brand.primary} />
        </Pressable>
      ) : null}
    </View>
  );
}

interface AmountRowProps {
  label: string;
  amount: number;
  /**
   * Colours the amount only; the label keeps its own style.
   */
  color?: string;
  /** Stands before the amount, currency and all. */
  sign?: string;
  /** The row that everything adds up to. */
  total?: boolean;
}

/**
 * `sign` is put in front of the formatted text and doesn't change the number: with '-' and 50, the
 * minus stands before the currency of a positive 50. A negative amount would bring its own sign as
 * well, so pass one or the other.
 */
export function AmountRow({ label, amount, color, sign = '', total = false }: AmountRowProps) {
  // Later styles win: `total` enlarges the amount, and `color`, coming last, overrides the text
  // colour in either kind of row.
  return (
    <View style={[styles.amountRow, total && styles.totalRow]}>
      <Text style={total ? styles.totalLabel : styles.muted}>{label}</Text>
      <Text style={[styles.amount, total && styles.total, color ? { color } : null]}>
        {sign + formatCurrency(amount)}
      </Text>
    </View>
  );
}

export function NotesCard({ notes }: { notes: string | null }) {
  // Null and an empty text both leave out the whole card, title included.
  if (!notes) return null;
  return (
    <DetailCard title="Notes">
      <Text style={styles.notes}>{notes}</Text>
    </DetailCard>
  );
}

/**
 * Avatar and call button are circles because their radius of 22 is half of their 44. With a
 * `hitSlop` of 4 on each side the call button reacts on 52 by 52. `tabular-nums` gives digits
 * equal width, so amounts in successive rows line up.
 */
const styles = StyleSheet.create({
  notes: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
  card: { gap: theme.spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  party: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  partyText: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  avatar: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  initial: { fontSize: 18, fontWeight: theme.fontWeight.bold, color: theme.colors.brand.primaryDark },
  names: { flex: 1, gap: 2 },
  name: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  muted: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  call: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  amountRow: { flexDirection: 'row', justifyContent: 'space-between', gap: theme.spacing.sm },
  amount: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
  totalRow: {
    alignItems: 'center',
    paddingTop: theme.spacing.sm,
    borderTopWidth: 1,
    borderTopColor: theme.colors.neutral.border,
  },
  totalLabel: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  total: { fontSize: 18, fontWeight: theme.fontWeight.bold },
  pressed: { opacity: 0.7 },
});
