import DateTimePicker from '@react-native-community/datetimepicker';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { Button } from '@/ui/kit';

interface DateWheelProps {
  title: string;
  mode: 'date' | 'time';
  /** Where the wheels start. */
  value: Date;
  minimumDate?: Date;
  maximumDate?: Date;
  onChoose: (chosen: Date) => void;
  onClose: () => void;
}

/**
 * iOS has no dialog for a date: its picker is a view, which reports every turn of a wheel and nothing while it is left alone.
 * So it stands in a sheet, and "Done" takes what it shows.
 */
export function DateWheel({ title, value, onChoose, onClose, ...picker }: DateWheelProps) {
  const [shown, setShown] = useState(value);
  const done = () => {
    onClose();
    onChoose(shown);
  };
  return (
    <BottomSheet visible title={title} onClose={onClose}>
      <DateTimePicker
        {...picker}
        display="spinner"
        themeVariant="light"
        value={shown}
        style={styles.wheels}
        onValueChange={(_, turned) => setShown(turned)}
      />
      <Button title="Done" onPress={done} />
      <Button title="Cancel" variant="ghost" onPress={onClose} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ wheels: { alignSelf: 'center' } });
