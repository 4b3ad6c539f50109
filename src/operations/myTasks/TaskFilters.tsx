/*
 * Draws a sideways-scrolling row of filter pills and a card of totals, both from one set of counts
 * that the parent passes in. Neither component keeps state: the parent holds the chosen filter,
 * and a tap on a pill reports the new one through onSelect. The pills follow the table of looks,
 * so a status added there gains a pill, whereas the totals have a fixed list of their own.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Dot } from '@/ui/cards/Dot';
import { chosenState } from '@/ui/chosenState';
import { FILTER_LOOKS, type TaskFilter } from './taskLook';

type Counts = Record<TaskFilter, number>;

interface TaskFiltersProps {
  counts: Counts;
  selected: TaskFilter;
  onSelect: (filter: TaskFilter) => void;
}

/** Filters My Tasks by status. */
export function TaskFilters({ counts, selected, onSelect }: TaskFiltersProps) {
  // String keys come back in the order in which they were inserted, so the order of entries in
  // FILTER_LOOKS is the order of the pills: All, To Do, In Progress, Done. The cast is needed
  // because Object.keys is typed as string[].
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.pills}>
      {(Object.keys(FILTER_LOOKS) as TaskFilter[]).map((filter) => {
        const { label, color, background, icon } = FILTER_LOOKS[filter];
        const chosen = filter === selected;
        // A chosen pill is filled with its status colour, so icon, label and count turn white. On
        // the others the icon and count take the status colour, and the label keeps its grey.
        const ink = chosen ? '#FFFFFF' : color;
        return (
          <Pressable
            key={filter}
            accessibilityRole="button"
            accessibilityLabel={`${label}, ${counts[filter]}`}
            {...chosenState(chosen)}
            onPress={() => onSelect(filter)}
            style={[styles.pill, chosen && { backgroundColor: color }]}
          >
            <Feather name={icon} size={14} color={ink} />
            <Text style={[styles.label, chosen && { color: ink }]}>{label}</Text>
            <View style={[styles.bubble, !chosen && { backgroundColor: background }]}>
              <Text style={[styles.count, { color: ink }]}>{counts[filter]}</Text>
            </View>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

/**
 * Each entry holds the key to look up in the counts, the word after the number and the dot's
 * colour. With "as const" the keys stay literal types, which lets counts[status] type-check.
 */
const SUMMARY = [
  ['todo', 'pending', '#006039'],
  ['in_progress', 'active', '#C5A572'],
  ['done', 'done', '#10B981'],
] as const;

/**
 * Counts of 3, 1 and 5 read "3 pending", "1 active" and "5 done". The divider is a left border, so
 * the first figure goes without.
 */
export function TaskSummary({ counts }: { counts: Counts }) {
  return (
    <View style={styles.summary}>
      {SUMMARY.map(([status, word, color], index) => (
        <View key={status} style={[styles.figure, index > 0 && styles.divider]}>
          <Dot color={color} />
          <Text style={styles.label}>
            {counts[status]} {word}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 38,
    paddingHorizontal: 12,
    borderRadius: 19,
    backgroundColor: '#FFFFFF',
  },
  label: { fontSize: 13, fontWeight: '600', color: '#374151' },
  bubble: {
    minWidth: 22,
    alignItems: 'center',
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 11,
    backgroundColor: '#FFFFFF40',
  },
  count: { fontSize: 12, fontWeight: '700' },
  summary: {
    flexDirection: 'row',
    marginHorizontal: 16,
    marginBottom: 12,
    paddingVertical: 12,
    borderRadius: 14,
    backgroundColor: '#FFFFFF',
  },
  figure: {
    flexGrow: 1,
    flexShrink: 1,
    paddingHorizontal: 6,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  divider: { borderLeftWidth: 1, borderLeftColor: '#E5E7EB' },
});
