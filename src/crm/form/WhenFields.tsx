import { StyleSheet, View } from 'react-native';
import { DateField } from '@/platform/dateField/DateField';
import type { DateFieldProps } from '@/platform/dateField/DateField.types';
import { Field } from './fields';
import { prettyDate, prettyTime, toLocalDay, toLocalTime } from './formDates';

/** A field that opens the phone's date or time picker. */
function TapField(picker: DateFieldProps) {
  return (
    <View style={picker.mode === 'time' ? styles.time : styles.date}>
      <Field label={picker.label}>
        <DateField hideLabel {...picker} />
      </Field>
    </View>
  );
}

interface WhenFieldsProps extends Pick<DateFieldProps, 'min' | 'max'> {
  value: Date;
  onChange: (moment: Date) => void;
}

/** Day and time side by side where there is room; picking one keeps the other. */
export function WhenFields({ value, onChange, min, max }: WhenFieldsProps) {
  const [day, time] = [toLocalDay(value), toLocalTime(value).slice(0, 5)];
  const pick = (pickedDay: string, pickedTime: string) => {
    const moment = new Date(`${pickedDay}T${pickedTime.slice(0, 5)}:00`);
    if (!Number.isNaN(moment.getTime())) onChange(moment);
  };
  return (
    <View style={styles.row}>
      <TapField
        label="Date"
        value={day}
        text={prettyDate(value)}
        min={min}
        max={max}
        onChange={(picked) => pick(picked, time)}
      />
      <TapField
        label="Time"
        mode="time"
        value={time}
        text={prettyTime(value)}
        onChange={(picked) => pick(day, picked)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  date: { flexGrow: 1, flexBasis: 170 },
  time: { flexGrow: 1, flexBasis: 140 },
});
