import { Text, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card, Currency } from '@/ui/kit';
import { formatDayWithYear } from '@/ui/time/dates';
import { orderLook, paymentLook, shared } from '../looks';
import type { ListedOrder } from '../orders/orders';
import { Facts } from '../pieces';

export const OrderCard = ({ order, onPress }: { order: ListedOrder; onPress: () => void }) => (
  <Card style={shared.card} onPress={onPress}>
    <View style={shared.row}>
      <View style={shared.texts}>
        <Text style={shared.title}>{order.po_number}</Text>
        <Text style={shared.detail}>{order.supplier?.name || 'No supplier'}</Text>
      </View>
      <LookBadge look={orderLook(order.status)} />
    </View>
    <Facts
      of={[
        ['Order Date', formatDayWithYear(order.order_date ?? '') || 'Not set'],
        ['Expected', formatDayWithYear(order.expected_date ?? '') || 'Not set'],
        ['Items', order.items_count],
      ]}
    />
    <View style={[shared.row, shared.ruled, { justifyContent: 'space-between' }]}>
      <LookBadge look={paymentLook(order.payment_status)} />
      <Currency amount={order.total_amount} />
    </View>
  </Card>
);
