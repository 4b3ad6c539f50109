import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { LookBadge } from '@/ui/cards/LookBadge';
import { chosenState } from '@/ui/chosenState';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { GREY, look, shared } from '../looks';
import { Facts } from '../pieces';
import type { ManufacturingQueueItem } from './queueItems';

const ORANGE = '#F97316';
const PRIORITY_LOOKS = {
  high: look('Urgent', '#DC2626', '#FEE2E2', 'alert-circle'),
  medium: look('Normal', '#D97706', '#FEF3C7', 'clock'),
  low: look('Low', '#16A34A', '#DCFCE7', 'check-circle'),
};

interface QueueCardProps {
  item: ManufacturingQueueItem;
  isSelecting: boolean;
  isSelected: boolean;
  onToggle: () => void;
}

export const QueueCard = ({ item, isSelecting, isSelected, onToggle }: QueueCardProps) => (
  <Pressable
    accessibilityRole="button"
    {...chosenState(isSelected)}
    delayLongPress={300}
    onLongPress={onToggle}
    onPress={isSelecting ? onToggle : undefined}
  >
    <Card style={[styles.card, isSelected && { borderColor: ORANGE }]}>
      <View style={shared.row}>
        {isSelecting && (
          <Ionicons
            name={isSelected ? 'checkmark-circle' : 'ellipse-outline'}
            size={24}
            color={isSelected ? ORANGE : GREY}
          />
        )}
        <View style={shared.texts}>
          <Text numberOfLines={1} style={shared.title}>
            {item.product_name}
          </Text>
          {!!item.description && (
            <Text numberOfLines={1} style={shared.detail}>
              {item.description}
            </Text>
          )}
        </View>
        <LookBadge look={PRIORITY_LOOKS[item.priority]} />
      </View>
      <Facts
        of={[
          ['Order', item.sales_order_number],
          ['Qty', item.quantity_remaining],
          ['Cost', formatCurrency(item.cost_price)],
          ['Due', formatShortDate(item.expected_delivery_date ?? '') || 'Not set'],
        ]}
      />
      <View style={[shared.row, shared.ruled]}>
        <Text numberOfLines={1} style={[shared.detail, shared.fill]}>
          <Ionicons name="business-outline" /> {item.supplier_name || 'No vendor assigned'}
        </Text>
        <Text numberOfLines={1} style={[shared.detail, styles.customer]}>
          <Ionicons name="person-outline" /> {item.customer_name || 'Walk-in'}
        </Text>
      </View>
    </Card>
  </Pressable>
);

const styles = StyleSheet.create({
  card: { gap: 10, borderWidth: 2, borderColor: 'transparent' },
  customer: { maxWidth: '45%' },
});
