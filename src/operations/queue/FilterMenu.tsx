/*
 * Fills the shared option menu with the queue's filters and sends the choice back to the queue,
 * which holds the selected filter.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';
import { filterOptions } from '../items/workItems';
import type { WorkQueue } from './useWorkQueue';

const GREEN = '#15803D';

/**
 * Counts are added once the mission has data, so no number is shown while nothing has loaded.
 */
export function FilterMenu({ queue, ...menu }: MenuPlace & { queue: WorkQueue }) {
  return (
    <OptionMenu
      {...menu}
      options={filterOptions(queue.all).map(({ key, label, icon, count }) => ({
        key,
        label: queue.mission.data ? `${label} · ${count}` : label,
        background: '#F0FDF4',
        icon: <Ionicons name={icon} size={17} color={key === queue.filter ? GREEN : '#475569'} />,
      }))}
      selected={queue.filter}
      onSelect={queue.setFilter}
    />
  );
}
