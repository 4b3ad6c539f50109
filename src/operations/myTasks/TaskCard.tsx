/*
 * Draws a task as a card that can be pressed, with its status, priority, title and, where given,
 * description, due date and assignee. The looks for status and priority come from `taskLook`, and
 * the card itself decides only whether the due date counts as overdue. It holds no state; a press
 * is handed to the parent.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Avatar } from '@/ui/cards/Avatar';
import { LookBadge } from '@/ui/cards/LookBadge';
import { theme } from '@/ui/theme';
import { formatDueDate, isPast } from '@/ui/time/dates';
import type { Task } from '../tasks/records';
import { priorityColor, statusLook } from './taskLook';

const DUE = { icon: 'calendar', color: '#6B7280', background: '#F3F4F6' } as const;
/**
 * Applies to a past due date only while the task isn't done; a finished task keeps the grey look
 * however late it was.
 */
const OVERDUE = { icon: 'calendar', color: '#EF4444', background: '#FEE2E2' } as const;

export function TaskCard({ task, onPress }: { task: Task; onPress: () => void }) {
  const { title, description, status, priority, due_date, assignee } = task;
  // One colour for both the bar at the left edge and the priority's text, so the two always agree.
  const color = priorityColor(priority);
  // Trimming comes first, or a leading space would make the first part empty: "  Mary Ann " gives
  // "Mary". A missing or blank name gives "Unknown", which is seen only if there is an assignee,
  // since the avatar isn't drawn without one.
  const firstName = assignee?.name?.trim().split(/\s+/)[0] || 'Unknown';
  // The footer is left out when there is neither a due date nor an assignee; otherwise its top
  // border would be drawn above an empty row. A missing priority leaves its text empty, but the
  // row stays.
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={[styles.bar, { backgroundColor: color }]} />
      <View style={styles.row}>
        <LookBadge look={statusLook(status)} />
        <Text style={[styles.priority, { color }]}>{priority?.toUpperCase()}</Text>
      </View>
      <Text numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      {description ? (
        <Text numberOfLines={2} style={styles.description}>
          {description}
        </Text>
      ) : null}
      {due_date || assignee ? (
        <View style={[styles.row, styles.footer]}>
          {due_date ? (
            <LookBadge
              look={isPast(due_date) && status !== 'done' ? OVERDUE : DUE}
              label={formatDueDate(due_date)}
            />
          ) : null}
          {assignee && (
            <View style={styles.assignee}>
              <Avatar
                name={firstName}
                letters={1}
                size={22}
                tone={{ color: '#FFFFFF', background: '#006039' }}
              />
              <Text numberOfLines={1} style={styles.description}>
                {firstName}
              </Text>
            </View>
          )}
        </View>
      ) : null}
    </Pressable>
  );
}

/**
 * The bar is placed over the card's left edge, and `overflow: 'hidden'` clips it to the rounded
 * corners. It takes 4 of the 18 points of left padding, which leaves 14, the same as on the other
 * sides; change the two together.
 */
const styles = StyleSheet.create({
  card: {
    gap: 6,
    marginHorizontal: 16,
    marginBottom: 10,
    padding: 14,
    paddingLeft: 18,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#FFFFFF',
  },
  pressed: { opacity: 0.85 },
  bar: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  priority: { fontSize: 11, fontWeight: '700', letterSpacing: 0.6 },
  title: { fontSize: 15, lineHeight: 21, fontWeight: '600', color: theme.colors.text.primary },
  description: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: '#6B7280' },
  footer: { marginTop: 4, paddingTop: 10, borderTopWidth: 1, borderTopColor: '#F3F4F6' },
  assignee: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 6 },
});
