import Feather from '@expo/vector-icons/Feather';
import { ORDER_STATUS_CONFIG, type OrderStatus } from '@/customers/purchases/orderStatusLook';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';

export type OrderStatusKey = 'all' | OrderStatus;

const STATUSES = Object.keys(ORDER_STATUS_CONFIG) as OrderStatus[];

const ORDER_STATUS_FILTERS: readonly OrderStatusKey[] = ['all', ...STATUSES];

const ALL = { label: 'All', color: '#374151', icon: 'list' } as const;

interface OrderStatusMenuProps extends MenuPlace {
  selected: OrderStatusKey;
  onSelect: (status: OrderStatusKey) => void;
}

export function OrderStatusMenu(menu: OrderStatusMenuProps) {
  const options = ORDER_STATUS_FILTERS.map((key) => {
    const { label, color, icon } = key === 'all' ? ALL : ORDER_STATUS_CONFIG[key];
    return { key, label, color, icon: <Feather name={icon} size={16} color={color} /> };
  });
  return <OptionMenu {...menu} options={options} />;
}
