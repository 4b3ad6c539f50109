/** No screen uses this file yet. */

import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { badgeOfBand } from '@/approvals/inbox/bands';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { InboxActionButton } from '@/approvals/notification/InboxActionButton';
import { formatCurrency } from '@/ui/amounts/money';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { formatRelativeTime } from '@/ui/time/dates';
import { capitalised } from '@/ui/words';
import { PRIORITY_LOOKS } from '../approvalLook';
import { InboxCardSwipe } from './InboxCardSwipe';
import { dueLine, overdueLine } from './inboxCardTexts';

/**
 * Types without an entry here, such as `notification`, get the `inbox` icon on their badge.
 */
const TYPE_ICONS: Readonly<Record<string, FeatherName>> = {
  approval: 'check-circle',
  task: 'check-square',
  alert: 'alert-circle',
  followup: 'phone',
};

interface InboxItemCardProps {
  item: InboxItem;
  /**
   * Receives the whole entry and the `type` of the pressed action, so one handler can serve all
   * cards and buttons.
   */
  onActionPress: (item: InboxItem, type: string) => void;
  /**
   * Without this handler a press on the card does nothing. The same holds for the two swipe
   * handlers below, though their swipe actions are still drawn.
   */
  onCardPress?: (item: InboxItem) => void;
  onArchive?: (item: InboxItem) => void;
  /**
   * Called for read entries too, when the swipe action says "Unread"; the handler has to look at
   * `isRead` to know the direction.
   */
  onMarkRead?: (item: InboxItem) => void;
}

/** An inbox entry with its facts and buttons, which can be swiped. It changes nothing itself. */
export function InboxItemCard({
  item,
  onActionPress,
  onCardPress,
  onArchive,
  onMarkRead,
}: InboxItemCardProps) {
  // An unknown priority looks like a low one. The colour also marks the card's left edge, which
  // keeps it when the unread style turns the other edges blue.
  const priority = PRIORITY_LOOKS[item.priority] ?? PRIORITY_LOOKS.low;
  const { runtime } = item;
  // Stays empty without a runtime, and the band badge is then left out.
  const band = runtime && badgeOfBand(runtime.band);
  // Worked out once per render from the current time, so the line does not advance until the card
  // renders again.
  const overdue = overdueLine(item);
  // At most three actions are drawn, in the order given, and their `type` is the key, so types
  // must not repeat within an entry. The lock line needs `executable` to be exactly false; a
  // missing runtime says nothing about the role. It only explains: the action buttons stay
  // pressable, and a press still reaches `onActionPress`.
  return (
    <InboxCardSwipe
      isRead={item.isRead}
      onToggleRead={() => onMarkRead?.(item)}
      onArchive={() => onArchive?.(item)}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={item.title}
        onPress={() => onCardPress?.(item)}
        style={[styles.card, !item.isRead && styles.unread, { borderLeftColor: priority.color }]}
      >
        <View style={styles.wrap}>
          <LookBadge look={priority} />
          <LookBadge
            look={{
              label: capitalised(item.type),
              icon: TYPE_ICONS[item.type] ?? 'inbox',
              color: '#475569',
              background: '#F1F5F9',
            }}
          />
          {item.isWorkflowApproval && (
            <LookBadge
              look={{ label: 'Workflow', icon: 'git-branch', color: '#7C3AED', background: '#EDE9FE' }}
            />
          )}
          {band && (
            <LookBadge
              look={{ label: capitalised(runtime.band), color: band.color, background: band.chip }}
            />
          )}
          <Text style={styles.time}>{formatRelativeTime(item.createdAt)}</Text>
        </View>
        <Text style={styles.title}>{item.title}</Text>
        {item.description ? <Text style={styles.text}>{item.description}</Text> : null}
        <CardFacts item={item} />
        {overdue && <Reason icon="clock" text={overdue} color={theme.colors.semantic.danger} lines={1} />}
        {runtime?.executable === false && (
          <Reason
            icon="lock"
            text={runtime.deniedReason || 'Your role cannot complete this item yet'}
            color={theme.colors.text.secondary}
            lines={2}
          />
        )}
        {item.actions.length > 0 && (
          <View style={styles.actions}>
            {item.actions.slice(0, 3).map((action) => (
              <InboxActionButton
                key={action.type}
                small
                action={action}
                onPress={(type) => onActionPress(item, type)}
              />
            ))}
          </View>
        )}
      </Pressable>
    </InboxCardSwipe>
  );
}

/**
 * Builds a fixed list of possible facts and draws those that have a text, so the order on the card
 * stays the same whichever are missing.
 */
function CardFacts({ item: { context, submittedBy, isWorkflowApproval } }: Pick<InboxItemCardProps, 'item'>) {
  // Without a context the submitter is not shown either, although that name comes from the entry
  // itself.
  if (!context) return null;
  const { customerName, amount, currency, dueDate } = context;
  // The icon name also serves as the key of the fact, so a new fact needs an icon not yet used
  // here. An amount of 0 counts as missing, like null. The submitter appears on workflow approvals
  // only.
  const all: [FeatherName, string | null | undefined][] = [
    ['user', isWorkflowApproval && submittedBy ? `From: ${submittedBy.name}` : null],
    ['users', customerName],
    ['dollar-sign', amount ? formatCurrency(amount, currency) : null],
    ['calendar', dueDate ? dueLine(dueDate) : null],
  ];
  const facts = all.filter(([, text]) => text);
  // An empty row would still take up one of the card's gaps, so nothing is drawn.
  if (facts.length === 0) return null;
  return (
    <View style={styles.wrap}>
      {facts.map(([icon, text]) => (
        <View key={icon} style={styles.fact}>
          <Feather name={icon} size={12} color={theme.colors.text.secondary} />
          <Text style={styles.text}>{text}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The shared form of the overdue line and the lock line: an icon beside a text in the same colour.
 */
function Reason({
  icon,
  text,
  color,
  lines,
}: {
  icon: FeatherName;
  text: string;
  color: string;
  /**
   * Longest height in text lines; anything beyond it is cut off. The overdue line gets 1, the
   * denied reason 2.
   */
  lines: number;
}) {
  return (
    <View style={styles.fact}>
      <Feather name={icon} size={13} color={color} />
      <Text numberOfLines={lines} style={[styles.reason, { color }]}>
        {text}
      </Text>
    </View>
  );
}

const { colors, fontSize, fontWeight, spacing } = theme;
/**
 * In `time` the automatic margin pushes the age of the entry to the right end of the badge row. In
 * `reason` the flex makes the text fill the width beside its icon, so that it wraps or is cut
 * inside the card.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.xs,
    padding: 14,
    borderRadius: theme.card.radius,
    borderWidth: 1,
    borderLeftWidth: 4,
    borderColor: theme.card.borderColor,
    backgroundColor: colors.neutral.white,
  },
  unread: { borderColor: '#3B82F6' },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  time: { marginLeft: 'auto', fontSize: fontSize.xs, color: colors.text.secondary },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, color: colors.text.primary },
  text: { fontSize: fontSize.sm, lineHeight: 19, color: colors.text.secondary },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  reason: { flex: 1, fontSize: fontSize.sm, fontWeight: fontWeight.medium },
  actions: { flexDirection: 'row', gap: spacing.xs, marginTop: spacing.xxs },
});
