import { useState } from 'react';
import { TextField, type TextFieldProps } from './TextField';
import { readTypedNumber } from './typedNumber';

interface NumberFieldProps extends Omit<TextFieldProps, 'value' | 'onChange' | 'onChangeText'> {
  /** Null while the field is empty or holds no number. */
  value: number | null;
  onChange: (value: number | null) => void;
}

const written = (value: number | null) => (value === null ? '' : String(value));

/** A field for a number. What is typed stays as it is ("12.", "1,500"); a value set from outside takes its place. */
export function NumberField({ value, onChange, error, ...field }: NumberFieldProps) {
  const [typed, setTyped] = useState(() => written(value));
  const read = readTypedNumber(typed);
  const text = read === value ? typed : written(value);
  const unreadable = text.trim() !== '' && readTypedNumber(text) === null;

  return (
    <TextField
      inputMode="decimal"
      {...field}
      value={text}
      error={error ?? (unreadable ? 'Enter a number' : null)}
      onChangeText={(next) => {
        setTyped(next);
        onChange(readTypedNumber(next));
      }}
    />
  );
}
