/*
 * Draws one work item as a large card with its title, first reason, due time or priority, and a
 * start bar. The whole card is a single button, and the start bar is only drawn inside it, so a
 * press anywhere calls onPress.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { bandMeta, isUrgent } from '@/app/assistant/bands';
import { IconTile } from '@/ui/cards/IconTile';
import { GROUP_PALETTE, groupIconOf } from '../items/workGroups';
import { dueLabel, isOverdue, refusalOf } from '../items/workItems';

/**
 * Taken once from the first palette entry, so the icon's colours do not depend on the item's
 * group; only the icon itself does.
 */
const [{ bg, fg }] = GROUP_PALETTE;

/** The item that the assistant service ranks as most urgent, shown large above the queue. */
export function HeroCard({ item, onPress }: { item: WorkItem; onPress: () => void }) {
  // Only the first reason is shown. An empty list gives undefined, and the line is left out.
  const [reason] = item.why;
  // The due label wins. Without one, an urgent item names its band instead, so a band labelled
  // "High" reads "High priority"; an item that is neither due nor urgent gets no line.
  const meta = dueLabel(item.due_at) ?? (isUrgent(item) ? `${bandMeta(item.band).label} priority` : null);
  // The press does not depend on item.executable: an item that cannot be executed still opens, and
  // the card shows a lock with the reason for the refusal.
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.top}>
        <IconTile icon={groupIconOf(item)} size={48} color={fg} background={bg} />
        <View style={styles.texts}>
          <Text style={styles.title}>{item.title}</Text>
          {reason ? (
            <Text numberOfLines={2} style={styles.reason}>
              {reason}
            </Text>
          ) : null}
          {meta ? <Text style={[styles.meta, isOverdue(item) && styles.overdue]}>{meta}</Text> : null}
          {!item.executable && (
            <Text numberOfLines={2} style={styles.meta}>
              <Ionicons name="lock-closed" size={12} /> {refusalOf(item)}
            </Text>
          )}
        </View>
      </View>
      <View style={styles.start}>
        <Text style={styles.startText}>START NOW</Text>
        <Ionicons name="arrow-forward" size={16} color="#FFFFFF" />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 14,
    padding: 16,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: '#FFFFFF24',
    backgroundColor: '#0B1220',
  },
  pressed: { opacity: 0.85 },
  top: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 4 },
  title: { fontSize: 17, lineHeight: 22, fontWeight: '700', color: '#FFFFFF' },
  reason: { fontSize: 13, lineHeight: 18, color: '#CBD5E1' },
  meta: { fontSize: 12, fontWeight: '600', color: '#FCD34D' },
  overdue: { color: '#F87171' },
  start: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: 44,
    borderRadius: 12,
    backgroundColor: '#15803D',
  },
  startText: { fontSize: 13, fontWeight: '700', letterSpacing: 1, color: '#FFFFFF' },
});
