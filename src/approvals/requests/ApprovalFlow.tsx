/*
 * Draws the levels of a request as a vertical timeline. `ApprovalFlow` turns the steps into
 * `Level` rows and marks the last one, so that the track ends there. A level shows its approval
 * count, then a `DecisionLine` for each action, then the comments, and a due date while it's
 * pending. It all follows from the steps passed in; no state is kept here.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { lookOfStatus } from '@/approvals/approvalLook';
import type { ApprovalActionRecord } from '@/approvals/approvalRecords';
import { IconTile } from '@/ui/cards/IconTile';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatDueDate, formatRelativeTime, isPast } from '@/ui/time/dates';
import type { ApprovalWorkflowStep } from './approvalDetail';

/**
 * Both colours come from the look of a status, so the decision lines match the tiles of approved
 * and rejected levels. They are read once, when the module loads.
 */
const { color: green } = lookOfStatus('approved');
const { color: red } = lookOfStatus('rejected');

/** The levels that the request has reached, one under the other, with what was decided on each. */
export function ApprovalFlow({ steps }: { steps: ApprovalWorkflowStep[] }) {
  // The steps are drawn in the order given, so the caller must sort them by level, as `toDetail`
  // does. Of three steps, indexes 0 and 1 get a line below their tile and index 2 gets none.
  return (
    <Card>
      <Text accessibilityRole="header" style={styles.heading}>
        Approval Flow
      </Text>
      {steps.map((step, index) => (
        <Level key={step.id} step={step} last={index === steps.length - 1} />
      ))}
    </Card>
  );
}

/**
 * The row stretches both columns to the same height, and `flex: 1` lets the line fill what the
 * tile leaves free. The space between levels is padding inside the facts and not a margin, so the
 * line runs through it down to the next tile.
 */
function Level({ step, last }: { step: ApprovalWorkflowStep; last: boolean }) {
  const { color, icon } = lookOfStatus(step.status);
  // Green marks a passage that is done; a level with any other status, rejected included, gets the
  // grey line.
  const line = step.status === 'approved' ? green : '#E5E7EB';
  // Leaves out null and empty comments, so no empty bubble is drawn. The bubbles come after all
  // the decision lines of the level, which is why each names its author again.
  const comments = step.actions.filter(({ comment }) => comment);
  // The keys join actor and timestamp, so two actions of one person on a level need different
  // timestamps. The due line appears only on a pending level that has a date: a date gone by is
  // given as relative time, a coming one through `formatDueDate`.
  return (
    <View style={styles.level}>
      <View style={styles.track}>
        <IconTile round icon={icon} size={32} color="#FFFFFF" background={color} />
        {!last && <View style={[styles.line, { backgroundColor: line }]} />}
      </View>
      <View style={[styles.facts, !last && styles.spaced]}>
        <Text style={styles.number}>Level {step.level}</Text>
        <Text style={styles.name}>{step.levelName}</Text>
        <Text style={styles.count}>
          {step.currentApprovals} / {step.requiredApprovals} approvals
        </Text>
        {step.actions.map((action) => (
          <DecisionLine key={action.actor + action.timestamp} action={action} />
        ))}
        {comments.map(({ actor, actorName, comment, timestamp }) => (
          <View key={actor + timestamp} style={styles.bubble}>
            <Text style={styles.author}>{actorName || 'User'}:</Text>
            <Text style={styles.comment}>{comment}</Text>
          </View>
        ))}
        {step.status === 'pending' && step.dueAt ? (
          <Text style={styles.due}>
            Due {isPast(step.dueAt) ? formatRelativeTime(step.dueAt) : formatDueDate(step.dueAt)}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

/**
 * Only 'approve' counts as approved; an action with any other value is drawn in red as rejected,
 * so a new kind of action needs its own case here.
 */
function DecisionLine({ action }: { action: ApprovalActionRecord }) {
  const approved = action.action === 'approve';
  return (
    <View style={styles.decision}>
      <Ionicons
        name={approved ? 'checkmark-circle' : 'close-circle'}
        size={16}
        color={approved ? green : red}
      />
      <Text style={styles.decisionText}>
        {action.actorName || 'User'} {approved ? 'approved' : 'rejected'}
      </Text>
      <Text style={styles.when}>{formatRelativeTime(action.timestamp)}</Text>
    </View>
  );
}

/**
 * These constants may stand below the components that use them, since a component reads `styles`
 * only when it renders, after the module has run to its end.
 */
const { colors, fontSize, fontWeight, spacing } = theme;
const styles = StyleSheet.create({
  heading: {
    marginBottom: spacing.md,
    fontSize: fontSize.base,
    fontWeight: fontWeight.semibold,
    color: colors.text.primary,
  },
  level: { flexDirection: 'row', gap: spacing.sm },
  track: { alignItems: 'center' },
  line: { flex: 1, width: 2 },
  facts: { flex: 1, gap: 2 },
  spaced: { paddingBottom: spacing.lg },
  number: {
    fontSize: 11,
    fontWeight: fontWeight.semibold,
    letterSpacing: 0.6,
    textTransform: 'uppercase',
    color: colors.text.secondary,
  },
  name: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, color: colors.text.primary },
  count: { fontSize: fontSize.sm, color: colors.text.secondary },
  decision: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: spacing.xxs },
  decisionText: { flex: 1, fontSize: fontSize.sm, color: colors.text.primary },
  when: { fontSize: fontSize.xs, color: colors.text.secondary },
  bubble: {
    marginTop: spacing.xxs,
    padding: spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: colors.neutral.card,
  },
  author: { fontSize: fontSize.xs, fontWeight: fontWeight.semibold, color: colors.text.secondary },
  comment: { fontSize: fontSize.sm, lineHeight: 20, color: colors.text.primary },
  due: { marginTop: spacing.xxs, fontSize: fontSize.xs, color: colors.semantic.warning },
});
