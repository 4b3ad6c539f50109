/*
 * Shows the chosen warehouse in a field that opens a bottom sheet with two faces: a list to choose
 * from and a form to create a warehouse. A choice goes to the parent through `onChoose`; the card
 * itself keeps only which face is open, the typed name and a count of closings. A created
 * warehouse is put into the list that was read and, if the sheet wasn't closed since the press,
 * chosen just like a tapped one.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { PickerField } from '@/ui/asking/PickerField';
import { PickerRow } from '@/ui/asking/PickerRow';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { titled } from '@/ui/words';
import { createWarehouse } from '../warehouses/warehouses';
import type { StockSubject } from './useStockSubject';

interface WarehouseCardProps {
  warehouses: StockSubject['warehouses'];
  chosenId?: string;
  onChoose: (warehouseId: string) => void;
}

/** Lets the user choose the warehouse of an adjustment, or create one. */
export function WarehouseCard({ warehouses, chosenId, onChoose }: WarehouseCardProps) {
  // Null means closed. Going from "list" to "new" swaps the content of the same open sheet and
  // doesn't count as a closing.
  const [sheet, setSheet] = useState<'list' | 'new' | null>(null);
  const [name, setName] = useState('');
  /**
   * Counts how often the sheet was closed. A new warehouse that is saved only after that doesn't replace what the user has chosen since.
   */
  const visit = useRef(0);
  const listed = warehouses.data ?? [];
  // Every way out of the sheet runs through here, a choice included, so the count rises each time
  // and a half-typed name doesn't show up at the next opening.
  const close = () => {
    visit.current += 1;
    setSheet(null);
    setName('');
  };
  const choose = (warehouseId: string) => {
    onChoose(warehouseId);
    close();
  };

  const { record, saving } = useNewRecord();
  async function create() {
    const wanted = name.trim();
    // A name of spaces only stops here, before anything is saved, and the sheet stays open for
    // another try.
    if (!wanted) return showAlert('Error', 'Please enter a warehouse name');
    // Read before the save starts. If it is 2 now and the user closes the sheet while the save
    // runs, `visit.current` becomes 3, and the new warehouse joins the list without being chosen.
    const now = visit.current;
    await record({
      what: `the warehouse “${wanted}”`,
      // The warehouse becomes the default when the list was read and is empty, or holds nothing
      // but this same id, as it may after a save whose answer was lost. While the list is unread,
      // `every` isn't called and the result is false.
      write: (id) =>
        createWarehouse({
          id,
          name: wanted,
          warehouse_type: 'storage',
          is_default: !!warehouses.data?.every((other) => other.id === id),
        }),
      saved(created) {
        // An entry with the same id is taken out first, so a warehouse that an earlier read has
        // already brought in isn't listed twice.
        warehouses.change((known) => [
          ...known.filter((other) => other.id !== created.id),
          { ...created, manager: null },
        ]);
        if (visit.current === now) choose(created.id);
        showAlert('Success', 'Warehouse created successfully!');
      },
    });
    // Also after a failure: the warehouse may be there.
    warehouses.retry();
  }

  // Undefined while nothing is chosen or the list doesn't hold the id; the field then gets no
  // value beside its placeholder.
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
              <ScrollView keyboardShouldPersistTaps="handled" style={styles.list}>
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
              <Button title="Create Warehouse" loading={saving} onPress={() => void create()} />
            </>
          )}
          <Button title="Close" variant="ghost" onPress={close} />
        </BottomSheet>
      )}
    </DetailCard>
  );
}

/**
 * A scroll view grows to fill its parent by default. With `flexGrow: 0` a short list takes only
 * the height of its rows, and a long one scrolls within 320, which leaves room for the buttons
 * below.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 0, maxHeight: 320 },
});
