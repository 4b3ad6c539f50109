import Ionicons from '@expo/vector-icons/Ionicons';
import { StackActions } from '@react-navigation/native';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { sumBy } from '@/ui/amounts/sums';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { Tally } from '@/ui/cards/Tally';
import { Badge, Currency } from '@/ui/kit';
import { ReadView } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { colors } from '@/ui/theme';
import type { KitComponent } from '../catalogue/kits';
import { inventoryStyles } from '../inventoryStyles';

const costOf = ({ cost_price, quantity }: KitComponent) => cost_price * quantity;

export const KitCard = ({ kit }: { kit: Read<KitComponent[]> }) => (
  <DetailCard
    title="Kit Contents"
    icon="layers-outline"
    action={kit.data && <Badge label={`${kit.data.length} items`} />}
  >
    <ReadView read={kit} failedTitle="Couldn't load the kit">
      {(components) =>
        components.length ? (
          <>
            {components.map((component, place) => (
              <ComponentRow key={component.id} component={component} isFirst={place === 0} />
            ))}
            <Figure
              sum
              label="Total Kit Cost"
              color={colors.brand.primary}
              amount={sumBy(components, costOf)}
            />
          </>
        ) : (
          <IconFact icon="layers-outline">No components configured</IconFact>
        )
      }
    </ReadView>
  </DetailCard>
);

function ComponentRow({ component, isFirst }: { component: KitComponent; isFirst: boolean }) {
  const navigation = useAppNavigation();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() =>
        navigation.dispatch(StackActions.push('ProductDetail', { productId: component.component_product_id }))
      }
      style={({ pressed }) => [
        inventoryStyles.row,
        !isFirst && inventoryStyles.ruled,
        pressed && inventoryStyles.pressed,
      ]}
    >
      <View style={styles.quantity}>
        <Tally value={component.quantity} label={component.unit} />
      </View>
      <View style={inventoryStyles.fill}>
        <Text numberOfLines={1} style={inventoryStyles.strong}>
          {component.component_name}
        </Text>
        <View style={styles.particulars}>
          {!!component.component_sku && <Text style={inventoryStyles.small}>{component.component_sku}</Text>}
          {component.is_optional && <Text style={[inventoryStyles.small, styles.optional]}>Optional</Text>}
          <View style={styles.cost}>
            <Currency size="sm" amount={costOf(component)} />
          </View>
        </View>
      </View>
      <Ionicons name="chevron-forward" size={16} color={colors.text.muted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  quantity: {
    flexDirection: 'row',
    alignItems: 'center',
    width: 46,
    height: 46,
    borderRadius: 10,
    backgroundColor: colors.neutral.card,
  },
  particulars: { ...inventoryStyles.wrap, rowGap: 0 },
  cost: { marginLeft: 'auto' },
  optional: { color: colors.semantic.warning },
});
