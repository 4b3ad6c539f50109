/*
 * Draws the card that sums up a request: its source and number, its status badge, the rule name,
 * the amount, the description, and who submitted it and when. It needs only the `instance` part of
 * the detail, not the steps. Number, amount and description come from the summary, and each is
 * left out by itself when it's missing.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { lookOfStatus, sourceLabel } from '@/approvals/approvalLook';
import { Badge, Card, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatRelativeTime } from '@/ui/time/dates';
import { capitalised } from '@/ui/words';
import type { ApprovalWorkflowDetail } from './approvalDetail';

/** What is asked for, by whom, and where the request stands. */
export function ApprovalSummaryCard({ instance }: Pick<ApprovalWorkflowDetail, 'instance'>) {
  // `toDetail` replaces a null summary with an empty object, so its fields can be read here
  // without a check. The ternaries end in null because React Native can't render a bare 0 or an
  // empty string outside a `Text`, which `&&` could let through.
  const { summary, submittedBy } = instance;
  return (
    <Card elevated style={styles.card}>
      <View style={styles.head}>
        <View style={styles.kind}>
          <Text style={styles.source}>{sourceLabel(instance.sourceType)}</Text>
          {summary.entityNumber ? <Text style={styles.number}>#{summary.entityNumber}</Text> : null}
        </View>
        <StatusBadge status={instance.status} />
      </View>
      <Text style={styles.rule}>{instance.ruleName}</Text>
      {summary.amount ? <Currency amount={summary.amount} currency={summary.currency} size="lg" /> : null}
      {summary.description ? <Text style={styles.description}>{summary.description}</Text> : null}
      <Text style={styles.submitted}>
        Submitted by {submittedBy.name} • {formatRelativeTime(instance.submittedAt)}
      </Text>
    </Card>
  );
}

/**
 * Uses the same look as the levels in `ApprovalFlow`, so a status has one colour and icon in both
 * places.
 */
function StatusBadge({ status }: { status: string }) {
  const { color, icon } = lookOfStatus(status);
  // Adding '20' to a six-digit hex colour gives it an alpha of 0x20 out of 0xFF, about 13 %:
  // '#112233' becomes '#11223320'. This works only while the look gives colours in that form, not
  // as names or `rgb()`.
  return (
    <Badge
      label={capitalised(status)}
      leading={<Ionicons name={icon} size={12} color={color} />}
      color={color}
      backgroundColor={`${color}20`}
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: theme.spacing.xs },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: theme.spacing.xs },
  kind: { flex: 1 },
  source: {
    fontSize: theme.fontSize.xs,
    fontWeight: theme.fontWeight.semibold,
    letterSpacing: 0.6,
    textTransform: 'uppercase',
    color: theme.colors.text.secondary,
  },
  number: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
  },
  rule: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  description: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
  submitted: { fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
});
