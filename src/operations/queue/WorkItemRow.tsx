/*
 * Draws one work item as a pressable row: a stripe in the band's colour, the title, rank and due
 * time, then commercial details, reasons and any refusal where the item has them. The row keeps no
 * state; its parent decides whether it is expanded and handles both kinds of press. Expanding
 * lifts the line limits and adds the capability, the matched rule and the status.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { bandMeta } from '@/app/assistant/bands';
import { formatCurrency } from '@/ui/amounts/money';
import { dotted } from '@/ui/words';
import { BandBadge } from '../items/BandBadge';
import { dueLabel, isOverdue, reasonsOf, refusalOf, sourceMeta } from '../items/workItems';

interface WorkItemRowProps {
  item: WorkItem;
  /** Nothing is cut short, and the row tells how it was ranked. */
  expanded: boolean;
  /**
   * The list passes false for the last row of a card, where the rounded edge already ends it.
   */
  showDivider: boolean;
  onPress: () => void;
  onLongPress: () => void;
}

/**
 * The rest object carries onPress and onLongPress to the Pressable. A prop added to the interface
 * but not taken out here would be passed on there too.
 */
export function WorkItemRow({ item, expanded, showDivider, ...presses }: WorkItemRowProps) {
  const source = sourceMeta(item.source);
  const due = dueLabel(item.due_at);
  // Undefined means no limit for numberOfLines. The limit covers the reasons and the refusal; the
  // title is shown in full in both states.
  const lines = expanded ? undefined : 1;
  return (
    <Pressable
      accessibilityRole="button"
      {...presses}
      style={({ pressed }) => [styles.row, showDivider && styles.divider, pressed && styles.pressed]}
    >
      <View style={[styles.stripe, { backgroundColor: bandMeta(item.band).fg }]} />
      <View style={styles.line}>
        <Ionicons name={source.icon} size={16} color="#475569" />
        {/* Titles of one kind differ only at their end, in the document's number. */}
        <Text style={styles.title}>{item.title}</Text>
        <BandBadge band={item.band} />
      </View>
      <View style={styles.line}>
        <Text style={styles.small}>#{item.rank}</Text>
        {due ? <Text style={[styles.small, isOverdue(item) && styles.overdue]}>{due}</Text> : null}
        <Text style={styles.small}>{source.label}</Text>
      </View>
      {item.commercial && <Commercial {...item.commercial} />}
      {item.why.length > 0 && (
        <Text numberOfLines={lines} style={styles.small}>
          {reasonsOf(item)}
        </Text>
      )}
      {!item.executable && (
        <Text numberOfLines={lines} style={[styles.small, styles.refusal]}>
          <Ionicons name="lock-closed" size={11} /> {refusalOf(item)}
        </Text>
      )}
      {expanded && (
        <View style={styles.more}>
          {item.capability ? <Text style={styles.small}>Capability: {item.capability}</Text> : null}
          {item.matched_rule ? <Text style={styles.small}>Ranked by rule: {item.matched_rule}</Text> : null}
          <Text style={styles.small}>
            {item.linked_entity_type || item.source} · {item.status}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * Takes the fields of the item's commercial record as props, because the row spreads that record.
 */
function Commercial({ reference, counterparty, amount, currency }: NonNullable<WorkItem['commercial']>) {
  const names = dotted(reference, counterparty);
  // Loose equality catches both null and undefined, while an amount of 0 is still shown. Only a
  // record with neither names nor an amount draws nothing.
  if (!names && amount == null) return null;
  // The names stretch over the free width even when empty, which keeps the amount at the right
  // edge.
  return (
    <View style={styles.line}>
      <Text style={styles.names}>{names}</Text>
      {amount != null && <Text style={styles.amount}>{formatCurrency(amount, currency)}</Text>}
    </View>
  );
}

/**
 * The stripe lies outside the layout flow, 4 wide inside the left padding of 16, so 12 remain
 * between it and the text. The styles for overdue and refusal come later in their arrays than
 * "small" and so override its grey.
 */
const styles = StyleSheet.create({
  row: { gap: 4, padding: 12, paddingLeft: 16, backgroundColor: '#FFFFFF' },
  divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: '#E2E8F0' },
  pressed: { backgroundColor: '#F1F5F9' },
  stripe: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontSize: 14, fontWeight: '600', color: '#0B1220' },
  small: { fontSize: 12, lineHeight: 17, color: '#64748B' },
  overdue: { fontWeight: '600', color: '#B91C1C' },
  refusal: { color: '#B45309' },
  names: { flex: 1, fontSize: 13, color: '#334155' },
  amount: { fontSize: 13, fontWeight: '700', color: '#0B1220' },
  more: { marginTop: 4, padding: 8, borderRadius: 8, backgroundColor: '#F8FAFC' },
});
