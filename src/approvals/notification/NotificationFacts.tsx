/*
 * Draws the labelled facts of a notice as two cards, one for the record it is about and one for
 * who submitted it. A missing value is handed on to Fact as null or undefined instead of being
 * filtered here. Dates go through formatMoment, which the screen's heading uses as well, so both
 * write a moment the same way.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import type { Requester } from '@/approvals/requester';
import { formatCurrency } from '@/ui/amounts/money';
import { Fact } from '@/ui/cards/Fact';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { dayOf } from '@/ui/time/dates';

/**
 * Shared by both branches of formatMoment, so the day reads the same with or without an hour.
 */
const DAY = 'EEEE, MMMM d, yyyy';

/** "Monday, March 2, 2026 at 09:05 AM"; a date without a time is that day wherever the phone is. */
export const formatMoment = (moment: string) =>
  dayOf(moment)
    ? formatPattern(moment, DAY)
    : `${formatPattern(moment, DAY)} at ${formatPattern(moment, 'hh:mm a')}`;

/**
 * The type rules out a missing context, so the caller has to test for it first.
 */
export function NotificationFacts({ context }: { context: NonNullable<InboxItem['context']> }) {
  // The amount is tested for being a number, not for being truthy, so 0 is still formatted as
  // money. An absent due date becomes null and does not reach formatMoment.
  const { amount, dueDate } = context;
  return (
    <Card style={styles.card}>
      <Text style={styles.heading}>Details</Text>
      <Fact icon="feather:hash" label="Reference" value={context.entityNumber} />
      <Fact
        icon="feather:dollar-sign"
        label="Amount"
        value={typeof amount === 'number' ? formatCurrency(amount, context.currency) : null}
      />
      <Fact icon="feather:user" label="Customer" value={context.customerName} />
      <Fact icon="feather:truck" label="Supplier" value={context.supplierName} />
      <Fact icon="feather:calendar" label="Due Date" value={dueDate ? formatMoment(dueDate) : null} />
      <Fact icon="feather:activity" label="Status" value={context.status} />
    </Card>
  );
}

/**
 * The screen shows this card when the notice is a workflow approval and also names its submitter.
 */
export function RequesterFacts({ requester }: { requester: Requester }) {
  return (
    <Card style={[styles.card, styles.workflow]}>
      <View style={styles.titleRow}>
        <Feather name="git-branch" size={16} color={theme.colors.executive.accent} />
        <Text style={styles.title}>Workflow Approval</Text>
      </View>
      <Fact icon="feather:user" label="Submitted by" value={requester.name} />
      <Fact icon="feather:mail" label="Email" value={requester.email} />
    </Card>
  );
}

const { colors, fontSize, fontWeight, spacing } = theme;
/**
 * In RequesterFacts the workflow style is laid over card, so it adds the accent edge and keeps the
 * gap.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  workflow: { borderLeftWidth: 4, borderLeftColor: colors.executive.accent },
  heading: {
    fontSize: fontSize.xs,
    fontWeight: fontWeight.semibold,
    letterSpacing: 0.6,
    textTransform: 'uppercase',
    color: colors.text.secondary,
  },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, color: colors.text.primary },
});
