import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import type { Requester } from '@/approvals/requester';
import { formatCurrency } from '@/ui/amounts/money';
import type { FeatherName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { dayOf } from '@/ui/time/dates';

const DAY = 'EEEE, MMMM d, yyyy';

/** "Monday, March 2, 2026 at 09:05 AM"; a date without a time is that day wherever the phone is. */
export const formatMoment = (moment: string) =>
  dayOf(moment)
    ? formatPattern(moment, DAY)
    : `${formatPattern(moment, DAY)} at ${formatPattern(moment, 'hh:mm a')}`;

export function NotificationFacts({ context }: { context: NonNullable<InboxItem['context']> }) {
  const { amount, dueDate } = context;
  return (
    <Card style={styles.card}>
      <Text style={styles.heading}>Details</Text>
      <Fact icon="hash" label="Reference" value={context.entityNumber} />
      <Fact
        icon="dollar-sign"
        label="Amount"
        value={typeof amount === 'number' ? formatCurrency(amount, context.currency) : null}
      />
      <Fact icon="user" label="Customer" value={context.customerName} />
      <Fact icon="truck" label="Supplier" value={context.supplierName} />
      <Fact icon="calendar" label="Due Date" value={dueDate ? formatMoment(dueDate) : null} />
      <Fact icon="activity" label="Status" value={context.status} />
    </Card>
  );
}

export function RequesterFacts({ requester }: { requester: Requester }) {
  return (
    <Card style={[styles.card, styles.workflow]}>
      <View style={styles.titleRow}>
        <Feather name="git-branch" size={16} color={theme.colors.executive.accent} />
        <Text style={styles.title}>Workflow Approval</Text>
      </View>
      <Fact icon="user" label="Submitted by" value={requester.name} />
      <Fact icon="mail" label="Email" value={requester.email} />
    </Card>
  );
}

interface FactProps {
  icon: FeatherName;
  label: string;
  value?: string | null;
}

function Fact({ icon, label, value }: FactProps) {
  if (!value) return null;
  return (
    <View style={styles.fact}>
      <Feather name={icon} size={16} color={theme.colors.text.muted} />
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  );
}

const { colors, fontSize, fontWeight, spacing } = theme;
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
  fact: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.xs },
  label: { width: 92, fontSize: fontSize.sm, color: colors.text.secondary },
  value: {
    flex: 1,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.medium,
    textAlign: 'right',
    color: colors.text.primary,
  },
});
