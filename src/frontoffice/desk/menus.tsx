import Ionicons from '@expo/vector-icons/Ionicons';
import { HeaderMenu, MenuRow } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import type { Team } from '../assign/useTeam';
import type { QueueStatus } from '../queue/queueFilter';
import type { Queue } from '../queue/useQueue';

const { brand, semantic, text } = theme.colors;

interface MenuProps {
  visible: boolean;
  top: number;
  onClose: () => void;
}

const dot = (color: string) => <Ionicons name="ellipse" size={9} color={color} />;
const SELECTED = {
  color: brand.primaryDark,
  check: <Ionicons name="checkmark" size={18} color={brand.primary} />,
};

export function DepartmentMenu({ team, ...menu }: MenuProps & { team: Team }) {
  const rows = [{ id: null, name: 'All Departments', parent_id: null }, ...(team.departments.data ?? [])];
  return (
    <HeaderMenu {...menu}>
      {rows.map(({ id, name, parent_id }) => (
        <MenuRow
          key={id ?? 'all'}
          {...SELECTED}
          label={name}
          nested={!!parent_id}
          icon={
            parent_id ? (
              <Ionicons name="return-down-forward" size={14} color={text.muted} />
            ) : (
              dot(brand.primary)
            )
          }
          selected={id === team.departmentId}
          onPress={() => {
            team.choose(id);
            menu.onClose();
          }}
        />
      ))}
    </HeaderMenu>
  );
}

const STATUS_DOTS: [QueueStatus, string][] = [
  ['all', brand.primary],
  ['active', semantic.success],
  ['pending', semantic.warning],
  ['completed', text.muted],
];

export function StatusMenu({ queue, ...menu }: MenuProps & { queue: Queue }) {
  return (
    <HeaderMenu {...menu}>
      {STATUS_DOTS.map(([status, color]) => (
        <MenuRow
          key={status}
          {...SELECTED}
          label={queue.statusLabel(status)}
          icon={dot(color)}
          selected={status === queue.filter.status}
          onPress={() => {
            queue.narrow({ status });
            menu.onClose();
          }}
        />
      ))}
    </HeaderMenu>
  );
}
