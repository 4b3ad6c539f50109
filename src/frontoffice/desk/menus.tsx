/*
 * Supplies the rows for the two drop-down menus of the reception's header and leaves their drawing
 * and placing to OptionMenu. Visibility, position and closing pass through untouched from the
 * screen. A choice goes directly into the team or queue state, and the mark on the selected row is
 * read back from there.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Dot } from '@/ui/cards/Dot';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import type { Team } from '../assign/useTeam';
import type { QueueStatus } from '../queue/queueFilter';
import type { Queue } from '../queue/useQueue';

const { brand, semantic, text } = theme.colors;

export function DepartmentMenu({ team, ...menu }: MenuPlace & { team: Team }) {
  // The added first row has a null id, so choosing it passes null to team.choose. Until the
  // departments have loaded it is the only row.
  const rows = [{ id: null, name: 'All Departments', parent_id: null }, ...(team.departments.data ?? [])];
  // Nesting has one level: a department with a parent is indented and gets the arrow, however deep
  // it lies.
  return (
    <OptionMenu
      {...menu}
      options={rows.map(({ id, name, parent_id }) => ({
        key: id,
        label: name,
        nested: !!parent_id,
        icon: parent_id ? (
          <Ionicons name="return-down-forward" size={14} color={text.muted} />
        ) : (
          <Dot color={brand.primary} size={10} />
        ),
      }))}
      selected={team.departmentId}
      onSelect={team.choose}
    />
  );
}

/**
 * Pairs in an array, because their order is the order of the rows.
 */
const STATUS_DOTS: [QueueStatus, string][] = [
  ['all', brand.primary],
  ['active', semantic.success],
  ['pending', semantic.warning],
  ['completed', text.muted],
];

export function StatusMenu({ queue, ...menu }: MenuPlace & { queue: Queue }) {
  // The labels come from queue.statusLabel, as does the header's subtitle, so the menu and the
  // header word a status alike.
  return (
    <OptionMenu
      {...menu}
      options={STATUS_DOTS.map(([key, color]) => ({
        key,
        label: queue.statusLabel(key),
        icon: <Dot color={color} size={10} />,
      }))}
      selected={queue.filter.status}
      onSelect={(status) => queue.narrow({ status })}
    />
  );
}
