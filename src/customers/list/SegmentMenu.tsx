import Feather from '@expo/vector-icons/Feather';
import { useMemo } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import type { Look } from '@/ui/cards/LookBadge';
import { chosenState } from '@/ui/chosenState';
import { HeaderMenu } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { listSegment, SEGMENT_LOOKS } from '../segments';
import type { ListedCustomer } from '../service/customerList';
import type { SegmentFilter } from './useCustomerList';

const FILTERS = Object.entries({
  all: { label: 'All', icon: 'users', color: '#374151', background: '#F3F4F6' },
  ...SEGMENT_LOOKS,
}) as [SegmentFilter, Look][];

interface SegmentMenuProps {
  visible: boolean;
  top: number;
  /** The counts cover these rows. */
  rows: readonly ListedCustomer[];
  selected: SegmentFilter;
  onSelect: (segment: SegmentFilter) => void;
  onClose: () => void;
}

export function SegmentMenu({ rows, selected, onSelect, ...menu }: SegmentMenuProps) {
  const segments = useMemo(() => rows.map(listSegment), [rows]);
  return (
    <HeaderMenu {...menu}>
      <Text accessibilityRole="header" style={styles.title}>
        Filter by Segment
      </Text>
      {FILTERS.map(([filter, { label, icon, color, background }]) => {
        const chosen = filter === selected;
        const ink = chosen && { color, fontWeight: theme.fontWeight.bold };
        const count = segments.filter((segment) => filter === 'all' || segment === filter).length;
        return (
          <Pressable
            key={filter}
            accessibilityRole="button"
            accessibilityLabel={`${label}, ${count}`}
            {...chosenState(chosen)}
            onPress={() => {
              onSelect(filter);
              menu.onClose();
            }}
            style={[styles.row, chosen && { backgroundColor: background }]}
          >
            <Feather name={icon} size={16} color={chosen ? color : theme.colors.text.muted} />
            <Text style={[styles.label, ink]}>{label}</Text>
            <Text style={[styles.count, ink]}>{count}</Text>
            {chosen && <Feather name="check" size={16} color={color} />}
          </Pressable>
        );
      })}
    </HeaderMenu>
  );
}

const styles = StyleSheet.create({
  title: {
    padding: 14,
    paddingBottom: 8,
    fontSize: 13,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44, paddingHorizontal: 14 },
  label: { flex: 1, fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  count: { fontSize: 13, color: theme.colors.text.secondary },
});
