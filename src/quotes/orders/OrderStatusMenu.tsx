import Feather from '@expo/vector-icons/Feather';
import { HeaderMenu, MenuRow } from '@/ui/screen/HeaderMenu';
import { ORDER_STATUS_CONFIG, type OrderStatus } from './orderStates';

export type OrderStatusKey = 'all' | OrderStatus;

const STATUSES = Object.keys(ORDER_STATUS_CONFIG) as OrderStatus[];

export const ORDER_STATUS_FILTERS: readonly OrderStatusKey[] = ['all', ...STATUSES];

const ALL = { label: 'All', color: '#374151', icon: 'list' } as const;

interface OrderStatusMenuProps {
  visible: boolean;
  top: number;
  selected: OrderStatusKey;
  onSelect: (status: OrderStatusKey) => void;
  onClose: () => void;
}

export function OrderStatusMenu({ visible, top, selected, onSelect, onClose }: OrderStatusMenuProps) {
  return (
    <HeaderMenu visible={visible} top={top} onClose={onClose}>
      {ORDER_STATUS_FILTERS.map((key) => {
        const { label, color, icon } = key === 'all' ? ALL : ORDER_STATUS_CONFIG[key];
        return (
          <MenuRow
            key={key}
            icon={<Feather name={icon} size={16} color={color} />}
            label={label}
            color={color}
            selected={key === selected}
            check={<Feather name="check" size={16} color={color} />}
            onPress={() => {
              onSelect(key);
              onClose();
            }}
          />
        );
      })}
    </HeaderMenu>
  );
}
