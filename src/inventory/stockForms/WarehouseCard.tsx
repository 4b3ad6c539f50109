import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { PickerField } from '@/ui/asking/PickerField';
import { PickerRow } from '@/ui/asking/PickerRow';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { titled } from '@/ui/words';
import { createWarehouse } from '../warehouses/warehouses';
import type { StockSubject } from './useStockSubject';

interface WarehouseCardProps {
  warehouses: StockSubject['warehouses'];
  chosenId?: string;
  onChoose: (warehouseId: string) => void;
}

/** An adjustment's warehouse, chosen or made on the spot. */
export function WarehouseCard({ warehouses, chosenId, onChoose }: WarehouseCardProps) {
  const [sheet, setSheet] = useState<'list' | 'new' | null>(null);
  const [name, setName] = useState('');
  /** Counts the closings of the sheet. */
  const visit = useRef(0);
  /** The last try, unless it is known to stand: it may have been written unseen. */
  const tried = useRef<{ id: string; name: string; visit: number } | null>(null);
  const listed = warehouses.data ?? [];
  const close = () => {
    visit.current += 1;
    setSheet(null);
    setName('');
  };
  const choose = (warehouseId: string) => {
    onChoose(warehouseId);
    close();
  };

  const [create, isCreating] = useSingleRun(async () => {
    if (!name.trim()) return showAlert('Error', 'Please enter a warehouse name');
    const now = { name: name.trim(), visit: visit.current };
    const last = tried.current;
    // A corrected name is the same warehouse; another name in a sheet opened anew is another.
    const id = last && (last.visit === now.visit || last.name === now.name) ? last.id : newId();
    tried.current = { id, ...now };
    try {
      const is_default = !!warehouses.data?.every((other) => other.id === id);
      const created = await createWarehouse({ id, name: now.name, warehouse_type: 'storage', is_default });
      warehouses.change((known) => [
        ...known.filter((other) => other.id !== id),
        { ...created, manager: null },
      ]);
      warehouses.retry();
      tried.current = null;
      if (visit.current === now.visit) choose(id);
      showAlert('Success', 'Warehouse created successfully!');
    } catch (error) {
      console.error('Failed to create warehouse:', error);
      showAlert('Error', messageOf(error, 'Failed to create warehouse'));
    }
  });

  const chosenName = listed.find((warehouse) => warehouse.id === chosenId)?.name;
  return (
    <DetailCard title="Warehouse">
      <PickerField
        name="Warehouse"
        value={chosenName}
        placeholder="Select Warehouse"
        onPress={() => setSheet('list')}
      />
      {sheet && (
        <BottomSheet
          visible
          title={sheet === 'list' ? 'Select Warehouse' : 'Create Warehouse'}
          onClose={close}
        >
          {sheet === 'list' ? (
            <>
              <ScrollView style={styles.list}>
                {listed.map((warehouse) => (
                  <PickerRow
                    key={warehouse.id}
                    title={warehouse.name}
                    detail={titled(warehouse.warehouse_type)}
                    chosen={warehouse.id === chosenId}
                    onPress={() => choose(warehouse.id)}
                  />
                ))}
                {listed.length === 0 && <Remark>No warehouses found</Remark>}
              </ScrollView>
              <Button title="Create New Warehouse" variant="secondary" onPress={() => setSheet('new')} />
            </>
          ) : (
            <>
              <TextField
                autoFocus
                label="Warehouse Name *"
                placeholder="e.g., Main Warehouse, Store 1"
                value={name}
                onChangeText={setName}
              />
              <Button title="Create Warehouse" loading={isCreating} onPress={() => void create()} />
            </>
          )}
          <Button title="Close" variant="ghost" onPress={close} />
        </BottomSheet>
      )}
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, maxHeight: 320 },
});
