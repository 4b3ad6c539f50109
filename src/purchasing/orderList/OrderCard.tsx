/*
 * Draws one order of the list as a card that can be pressed: number, supplier and status on top,
 * then the dates and the item count, then the payment status beside the total. It holds no state
 * and leaves the press to its caller.
 */
import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card, Currency } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { Facts } from '../facts';
import type { ListedOrder } from '../orders/orders';
import { orderLook, paymentLook } from '../statusLooks';

/**
 * A missing or empty supplier name reads "No supplier", and a date that formats to nothing reads
 * "Not set", so no field is left blank for want of these.
 */
export const OrderCard = ({ order, onPress }: { order: ListedOrder; onPress: () => void }) => (
  <Card style={cardStyles.stack} onPress={onPress}>
    <View style={cardStyles.row}>
      <View style={cardStyles.texts}>
        <Text style={cardStyles.title}>{order.po_number}</Text>
        <Text style={cardStyles.detail}>{order.supplier?.name || 'No supplier'}</Text>
      </View>
      <LookBadge look={orderLook(order.status)} />
    </View>
    <Facts
      of={[
        ['Order Date', formatPattern(order.order_date, 'dd MMM yy') || 'Not set'],
        ['Expected', formatPattern(order.expected_date, 'dd MMM yy') || 'Not set'],
        ['Items', order.items_count],
      ]}
    />
    <View style={[cardStyles.row, cardStyles.ruled, { justifyContent: 'space-between' }]}>
      <LookBadge look={paymentLook(order.payment_status)} />
      <Currency amount={order.total_amount} />
    </View>
  </Card>
);
