/*
 * Draws one line of the queue as a card that can be picked. It holds no state: the parent says
 * whether selection mode is on and whether this card is chosen, and a press only calls `onToggle`.
 * A long press does so in either mode, which is how selecting starts from a card, while a tap
 * counts only once selection mode is on.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { SLATE } from '@/ui/cards/inks';
import { LookBadge } from '@/ui/cards/LookBadge';
import { chosenState } from '@/ui/chosenState';
import { Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { Facts } from '../facts';
import { look } from '../statusLooks';
import type { ManufacturingQueueItem } from './queueItems';

const ORANGE = '#F97316';
/**
 * Looked up directly by the item's priority, so each value of `Priority` needs an entry here.
 */
const PRIORITY_LOOKS = {
  high: look('Urgent', '#DC2626', '#FEE2E2', 'alert-circle'),
  medium: look('Normal', '#D97706', '#FEF3C7', 'clock'),
  low: look('Low', '#16A34A', '#DCFCE7', 'check-circle'),
};

interface QueueCardProps {
  item: ManufacturingQueueItem;
  /**
   * Shows the tick or empty circle and lets a tap toggle. Outside this mode a tap does nothing.
   */
  isSelecting: boolean;
  isSelected: boolean;
  onToggle: () => void;
}

/**
 * The cost shown is that of one piece, not of the line: 3 left at 100 show 'Qty' 3 and a 'Cost' of
 * 100, while the screen's total counts 300.
 */
export const QueueCard = ({ item, isSelecting, isSelected, onToggle }: QueueCardProps) => (
  <Pressable
    accessibilityRole="button"
    {...chosenState(isSelected)}
    delayLongPress={300}
    onLongPress={onToggle}
    onPress={isSelecting ? onToggle : undefined}
  >
    <Card style={[styles.card, isSelected && { borderColor: ORANGE }]}>
      <View style={cardStyles.row}>
        {isSelecting && (
          <Ionicons
            name={isSelected ? 'checkmark-circle' : 'ellipse-outline'}
            size={24}
            color={isSelected ? ORANGE : SLATE}
          />
        )}
        <View style={cardStyles.texts}>
          <Text style={cardStyles.title}>{item.product_name}</Text>
          {!!item.description && (
            <Text numberOfLines={1} style={cardStyles.detail}>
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
          ['Due', formatPattern(item.expected_delivery_date, 'dd MMM') || 'Not set'],
        ]}
      />
      <View style={[cardStyles.ruled, styles.parties]}>
        <IconFact icon="business-outline">{item.supplier_name || 'No vendor assigned'}</IconFact>
        <IconFact icon="person-outline">{item.customer_name || 'Walk-in'}</IconFact>
      </View>
    </Card>
  </Pressable>
);

/**
 * The border is there in the unselected state too, only transparent. Choosing a card changes its
 * colour alone, so the contents do not shift by the border's width.
 */
const styles = StyleSheet.create({
  card: { gap: 10, borderWidth: 2, borderColor: 'transparent' },
  parties: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 10,
    rowGap: 4,
  },
});
