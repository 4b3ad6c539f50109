import { Pressable, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Badge } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { common } from '../commonStyles';
import { type Journey, paymentSummary } from './journey';

const { semantic, brand } = theme.colors;

interface JourneyMarksProps {
  journey: Journey;
  onOpen: (tab: 'quotes' | 'orders' | 'payments') => void;
}

/** What became of the customer at a glance; each mark leads to its tab. */
export function JourneyMarks({ journey: { quotes, orders, invoices }, onOpen }: JourneyMarksProps) {
  const { paid } = paymentSummary(invoices);
  const marks = (
    [
      { tab: 'quotes', figure: quotes.length, label: counted(quotes.length, 'Quote'), color: semantic.info },
      { tab: 'orders', figure: orders.length, label: counted(orders.length, 'Order'), color: brand.primary },
      { tab: 'payments', figure: paid, label: `${formatCurrency(paid)} Paid`, color: semantic.success },
    ] as const
  ).filter(({ figure }) => figure > 0);
  if (!marks.length) return null;
  return (
    <View style={common.wrap}>
      {marks.map(({ tab, label, color }) => (
        <Pressable key={tab} accessibilityRole="button" hitSlop={8} onPress={() => onOpen(tab)}>
          <Badge label={label} color={color} backgroundColor={`${color}20`} />
        </Pressable>
      ))}
    </View>
  );
}
