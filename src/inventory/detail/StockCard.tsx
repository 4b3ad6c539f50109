import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { Tally } from '@/ui/cards/Tally';
import { Button } from '@/ui/kit';
import { colors } from '@/ui/theme';
import { inventoryStyles } from '../inventoryStyles';
import type { WarehouseStockRecord } from '../records';

interface StockCardProps {
  stock: WarehouseStockRecord[];
  /** Only for a role that may adjust stock. */
  onAdjust?: () => void;
}

export const StockCard = ({ stock, onAdjust }: StockCardProps) => (
  <DetailCard
    title="Stock by Warehouse"
    action={
      onAdjust && (
        <Button title="Adjust Stock" variant="ghost" size="sm" style={styles.link} onPress={onAdjust} />
      )
    }
  >
    {stock.map((row) => (
      <View key={row.id} style={[inventoryStyles.ruled, styles.shelf]}>
        <View style={inventoryStyles.row}>
          <Ionicons name="business-outline" size={16} color={colors.text.secondary} />
          <Text style={inventoryStyles.strong}>{row.warehouse?.name || 'Unknown'}</Text>
        </View>
        <View style={inventoryStyles.row}>
          <Tally label="On Hand" value={row.quantity_on_hand} />
          <Tally label="Reserved" value={row.quantity_reserved} />
          <Tally label="Available" value={row.quantity_available} color={colors.semantic.success} />
        </View>
      </View>
    ))}
    {stock.length === 0 && (
      <View style={[styles.shelf, styles.none]}>
        <Ionicons name="cube-outline" size={32} color={colors.text.muted} />
        <Remark>No stock in any warehouse</Remark>
        {onAdjust && <Button title="Add Stock" size="sm" onPress={onAdjust} />}
      </View>
    )}
  </DetailCard>
);

const styles = StyleSheet.create({
  link: { paddingHorizontal: 0 },
  shelf: { gap: 8 },
  none: { alignItems: 'center' },
});
