import Feather from '@expo/vector-icons/Feather';
import { useMemo } from 'react';
import type { Look } from '@/ui/cards/LookBadge';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { listSegment, SEGMENT_LOOKS } from '../segments';
import type { ListedCustomer } from '../service/customerList';
import type { SegmentFilter } from './useCustomerList';

const FILTERS = Object.entries({
  all: { label: 'All', icon: 'users', color: '#374151', background: '#F3F4F6' },
  ...SEGMENT_LOOKS,
}) as [SegmentFilter, Look][];

interface SegmentMenuProps extends MenuPlace {
  /** The customers that the menu counts by segment. */
  rows: readonly ListedCustomer[];
  selected: SegmentFilter;
  onSelect: (segment: SegmentFilter) => void;
}

export function SegmentMenu({ rows, ...menu }: SegmentMenuProps) {
  const segments = useMemo(() => rows.map(listSegment), [rows]);
  return (
    <OptionMenu
      {...menu}
      title="Filter by Segment"
      options={FILTERS.map(([key, { label, icon, color, background }]) => ({
        key,
        label,
        color,
        background,
        icon: (
          <Feather name={icon} size={16} color={key === menu.selected ? color : theme.colors.text.muted} />
        ),
        figure: segments.filter((segment) => key === 'all' || segment === key).length,
      }))}
    />
  );
}
