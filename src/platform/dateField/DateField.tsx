/*
 * Shows a date or time as a pressable field and lets the phone's picker change it. Values come and
 * go as text, while the pickers work with `Date`, so a value is parsed on the way in by `picker`
 * and written back by `take`. A press opens the Android dialog directly, or on iOS sets the state
 * that mounts `DateWheel`; both end in `take`.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { useState } from 'react';
import { Platform, Pressable, StyleSheet, Text } from 'react-native';
import { localDate } from '@/app/company/tenantClock';
import { FieldFrame } from '@/ui/fields/FieldFrame';
import { theme } from '@/ui/theme';
import { dayOf, formatShortDate, formatTime } from '@/ui/time/dates';
import type { DateFieldProps } from './DateField.types';
import { DateWheel } from './DateWheel';

/**
 * Missing or empty text and a day that `dayOf` can't give all become undefined, which stands for
 * "no bound" or "nothing chosen" below.
 */
const day = (text?: string | null) => (text ? (dayOf(text) ?? undefined) : undefined);
/**
 * Pads both parts to two digits, so five past seven gives "07:05", in local time like `atTime`.
 */
const clock = (instant: Date) =>
  [instant.getHours(), instant.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');

/**
 * The day is only there to carry the time, as `clock` reads back nothing but hours and minutes.
 */
function atTime(time: string): Date {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return new Date(2000, 0, 1, hours, minutes);
}

/** The chosen day or today, moved within the bounds: a picker shows no day beyond them. */
function startDay(value: string | null, min?: string, max?: string): Date {
  const wanted = day(value) ?? new Date();
  // Without `min`, `first` is the wanted day itself, so the next comparison is false and only
  // `max` can move it.
  const [first = wanted, last] = [day(min), day(max)];
  if (wanted < first) return first;
  return last && wanted > last ? last : wanted;
}

/** A day or a time of day, chosen with the phone's own picker. */
export function DateField({
  label,
  value,
  onChange,
  mode = 'date',
  min,
  max,
  placeholder = mode === 'date' ? 'Choose a date' : 'Choose a time',
  disabled = false,
  hideLabel,
  text,
  ...frame
}: DateFieldProps) {
  const isDay = mode === 'date';
  const written = (chosen: string) =>
    isDay ? `${formatShortDate(chosen)}, ${chosen.slice(0, 4)}` : formatTime(atTime(chosen));
  const [wheelShown, setWheelShown] = useState(false);
  // A function, so that "today" and "now" are taken when the picker opens and not when the field
  // was first drawn. While the wheels are open it runs with each render, but `DateWheel` keeps
  // only its first `value`.
  const picker = () => ({
    mode,
    value: isDay ? startDay(value, min, max) : value ? atTime(value) : new Date(),
    minimumDate: day(min),
    maximumDate: day(max),
  });
  // Turns the picker's `Date` back into the form that `value` has: a day or "HH:MM", both in local
  // time.
  const take = (chosen: Date) => onChange(isDay ? localDate(chosen) : clock(chosen));
  const pick = () =>
    Platform.OS === 'ios'
      ? setWheelShown(true)
      : DateTimePickerAndroid.open({ ...picker(), onValueChange: (_, chosen) => take(chosen) });

  return (
    <FieldFrame label={hideLabel ? undefined : label} locked={disabled} {...frame}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label}
        accessibilityValue={{ text: value ?? undefined }}
        disabled={disabled}
        onPress={pick}
        style={styles.value}
      >
        <Text numberOfLines={1} style={[styles.text, !value && styles.placeholder]}>
          {value ? (text ?? written(value)) : placeholder}
        </Text>
        <Ionicons
          name={isDay ? 'calendar-outline' : 'time-outline'}
          size={20}
          color={theme.colors.text.secondary}
        />
      </Pressable>
      {wheelShown && (
        <DateWheel title={label} {...picker()} onChoose={take} onClose={() => setWheelShown(false)} />
      )}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  value: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    minHeight: theme.input.height - 2,
  },
  text: { flex: 1, fontSize: theme.input.fontSize, color: theme.colors.text.primary },
  placeholder: { color: theme.colors.text.muted },
});
