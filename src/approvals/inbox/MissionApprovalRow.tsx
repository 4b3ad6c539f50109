import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import type { Decision } from '@/approvals/approvalRecords';
import { DecisionButtons } from '@/approvals/requests/DecisionButtons';
import { formatCurrency } from '@/ui/amounts/money';
import { Dot } from '@/ui/cards/Dot';
import { theme } from '@/ui/theme';
import { dueText } from '@/ui/time/dueText';
import { dotted } from '@/ui/words';
import { lookOfBand } from './bands';

interface MissionApprovalRowProps {
  item: WorkItem;
  running: Decision | null;
  error?: string;
  onOpen: (item: WorkItem) => void;
  onDecide: (item: WorkItem, decision: Decision) => void;
}

/** An approval from the assistant's work queue in the inbox, with buttons to decide it there. */
export function MissionApprovalRow({ item, running, error, onOpen, onDecide }: MissionApprovalRowProps) {
  const band = lookOfBand(item.band);
  const due = dueText(item.due_at);
  const { reference, counterparty, amount, currency } = item.commercial ?? {};
  const subject = dotted(reference, counterparty);
  const price = typeof amount === 'number' && formatCurrency(amount, currency);
  return (
    <View style={styles.card}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={item.title}
        accessibilityValue={{ text: dotted(band.label, subject, price, due?.text) }}
        onPress={() => onOpen(item)}
        style={({ pressed }) => [styles.facts, pressed && styles.pressed]}
      >
        <View style={styles.line}>
          <Dot color={band.color} />
          <Text style={styles.title}>{item.title}</Text>
          <Text style={[styles.band, { color: band.color, backgroundColor: band.chip }]}>{band.label}</Text>
        </View>
        {(subject || price) && (
          <View style={styles.line}>
            <Text style={styles.subject}>{subject}</Text>
            {price && <Text style={styles.amount}>{price}</Text>}
          </View>
        )}
        {due && <Text style={[styles.due, due.overdue && styles.overdue]}>{due.text}</Text>}
      </Pressable>
      {item.executable ? (
        <DecisionButtons running={running} onDecide={(decision) => onDecide(item, decision)} />
      ) : (
        <View style={styles.line}>
          <Ionicons name="lock-closed-outline" size={14} color={theme.colors.text.secondary} />
          <Text numberOfLines={2} style={styles.denied}>
            {item.authorization?.denied_reason || 'You cannot action this yet'}
          </Text>
        </View>
      )}
      {error ? <Text style={styles.error}>{error}</Text> : null}
    </View>
  );
}

const { colors, fontSize, fontWeight, spacing } = theme;
const styles = StyleSheet.create({
  card: {
    gap: spacing.sm,
    marginHorizontal: spacing.md,
    marginBottom: spacing.xs,
    padding: 14,
    borderRadius: theme.card.radius,
    borderWidth: 1,
    borderColor: theme.card.borderColor,
    backgroundColor: colors.neutral.white,
  },
  pressed: { opacity: 0.7 },
  facts: { gap: spacing.xxs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  title: { flex: 1, fontSize: 15, fontWeight: fontWeight.semibold, color: colors.text.primary },
  band: {
    overflow: 'hidden',
    paddingHorizontal: spacing.xs,
    paddingVertical: 3,
    borderRadius: theme.radius.sm,
    fontSize: 11,
    fontWeight: fontWeight.semibold,
  },
  subject: { flex: 1, fontSize: fontSize.sm, color: colors.text.secondary },
  amount: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold, color: colors.text.primary },
  due: { fontSize: fontSize.xs, color: colors.text.secondary },
  overdue: { fontWeight: fontWeight.bold, color: colors.semantic.danger },
  denied: { flex: 1, fontSize: fontSize.sm, color: colors.text.secondary },
  error: { fontSize: fontSize.sm, lineHeight: 18, color: colors.semantic.danger },
});
