import Ionicons from '@expo/vector-icons/Ionicons';
import { View } from 'react-native';
import { HeaderMenu, MenuRow } from '@/ui/screen/HeaderMenu';
import { filterOptions } from '../items/workItems';
import type { WorkQueue } from './useWorkQueue';

const GREEN = '#15803D';

interface FilterMenuProps {
  visible: boolean;
  top: number;
  queue: WorkQueue;
  onClose: () => void;
}

export function FilterMenu({ queue, ...menu }: FilterMenuProps) {
  return (
    <HeaderMenu {...menu}>
      {filterOptions(queue.all).map(({ key, label, icon, count }) => {
        const selected = key === queue.filter;
        return (
          <View key={key} style={selected && { backgroundColor: '#F0FDF4' }}>
            <MenuRow
              icon={<Ionicons name={icon} size={17} color={selected ? GREEN : '#475569'} />}
              label={queue.mission.data ? `${label} · ${count}` : label}
              selected={selected}
              color={GREEN}
              check={<Ionicons name="checkmark" size={17} color={GREEN} />}
              onPress={() => {
                queue.setFilter(key);
                menu.onClose();
              }}
            />
          </View>
        );
      })}
    </HeaderMenu>
  );
}
