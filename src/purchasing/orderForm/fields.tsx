/*
 * Supplies the pieces of the order form: a field that opens a sheet of choices, a warning card and
 * the list of goods being ordered. None of them holds state; values come in as props, and the
 * choice field hands a pick back to its caller.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import type { Choice } from '@/ui/asking/ChoiceList';
import { choose } from '@/ui/asking/ChoiceSheet';
import { PickerField } from '@/ui/asking/PickerField';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Remark } from '@/ui/cards/DetailCard';
import { Section } from '@/ui/cards/Panel';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Card, Currency } from '@/ui/kit';
import { costOf, type ManufacturingQueueItem } from '../queue/queueItems';

interface SelectorProps<Value> {
  heading: string;
  /**
   * The text in the field. The selected value sits separately inside `choice`, so the caller has
   * to derive both from the same state.
   */
  shown?: string;
  placeholder?: string;
  choice: Choice<Value>;
  onChoose: (value: Value) => void;
}

export function Selector<Value>({ heading, shown, placeholder, choice, onChoose }: SelectorProps<Value>) {
  async function ask() {
    const value = await choose(choice);
    // Null means that nothing was picked and isn't passed on. The test is strict because 0 and an
    // empty string are real answers: immediate payment and the default warehouse.
    if (value !== null) onChoose(value);
  }
  return (
    <View style={{ gap: 6 }}>
      <SectionHeading capitals title={heading} />
      <PickerField name={choice.title} value={shown} placeholder={placeholder} onPress={ask} />
    </View>
  );
}

export const Caution = ({
  title,
  text,
  color,
  background,
}: Record<'title' | 'text' | 'color' | 'background', string>) => (
  <Card style={[cardStyles.row, { backgroundColor: background }]}>
    <Ionicons name="warning" size={20} color={color} />
    <View style={cardStyles.texts}>
      <Text style={[cardStyles.title, { color }]}>{title}</Text>
      <Text style={cardStyles.detail}>{text}</Text>
    </View>
  </Card>
);

/**
 * The line's amount comes from `costOf`, so the multiplication isn't repeated here. A dividing
 * style goes to each row but the first, hence the test of the index.
 */
export const OrderedItems = ({ items }: { items: readonly ManufacturingQueueItem[] }) => (
  <Section title={`ITEMS (${items.length})`}>
    {!items.length && <Remark>No items selected</Remark>}
    {items.map((item, index) => (
      <View key={item.id} style={[cardStyles.row, index > 0 && cardStyles.ruled]}>
        <View style={cardStyles.texts}>
          <Text style={cardStyles.title}>{item.product_name}</Text>
          {!!item.description && (
            <Text numberOfLines={1} style={cardStyles.detail}>
              {item.description}
            </Text>
          )}
          <Text
            style={cardStyles.detail}
          >{`${item.quantity_remaining} pcs × ${formatCurrency(item.cost_price)}`}</Text>
        </View>
        <View style={{ alignItems: 'flex-end', maxWidth: '45%' }}>
          <Currency size="sm" amount={costOf(item)} />
          {!!item.supplier_name && (
            <Text style={[cardStyles.detail, { maxWidth: '100%', textAlign: 'right' }]}>
              {item.supplier_name}
            </Text>
          )}
        </View>
      </View>
    ))}
  </Section>
);
