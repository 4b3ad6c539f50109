/*
 * Holds the two sheets that the filter bar opens, one for a vendor and one for a day. A vendor is
 * reported as soon as its row is pressed, while a day is kept as a draft until Done. Neither
 * closes itself after a choice; the parent does that in its handler.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { DateField } from '@/platform/dateField/DateField';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { PickerRow } from '@/ui/asking/PickerRow';
import { Remark } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { inventoryStyles } from '../inventoryStyles';

interface VendorSheetProps {
  vendors: string[];
  chosen: string | null;
  onChoose: (vendor: string) => void;
  onClose: () => void;
}

/**
 * Names serve as row keys, so they must be unique; catalogueOf builds them from a Set.
 */
export const VendorSheet = ({ vendors, chosen, onChoose, onClose }: VendorSheetProps) => (
  <BottomSheet title="Select Vendor" onClose={onClose}>
    {/* The sheet is opened from within the list of products, and a browser doesn't scroll a list within a list. */}
    <ScrollView keyboardShouldPersistTaps="handled" style={styles.vendors}>
      {!vendors.length && <Remark>No vendors found</Remark>}
      {vendors.map((name) => (
        <PickerRow key={name} title={name} chosen={name === chosen} onPress={() => onChoose(name)} />
      ))}
    </ScrollView>
    <Button title="Close" variant="secondary" onPress={onClose} />
  </BottomSheet>
);

interface DaySheetProps {
  title: string;
  day: string | null;
  min?: string;
  max: string;
  onDone: (day: string) => void;
  onClose: () => void;
}

export function DaySheet({ title, day, min, max, onDone, onClose }: DaySheetProps) {
  // Read only when the sheet mounts, which FilterBar does anew for each opening, so a cancelled
  // draft is forgotten. With no day yet it starts at max, and pressing Done at once picks that
  // day.
  const [chosen, setChosen] = useState(day ?? max);
  return (
    <BottomSheet onClose={onClose}>
      <DateField label={title} value={chosen} min={min} max={max} onChange={setChosen} />
      <View style={inventoryStyles.row}>
        <Button title="Cancel" variant="secondary" style={inventoryStyles.fill} onPress={onClose} />
        <Button title="Done" style={inventoryStyles.fill} onPress={() => onDone(chosen)} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ vendors: { flexGrow: 0, maxHeight: 400 } });
