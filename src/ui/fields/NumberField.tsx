import { useLayoutEffect, useState } from 'react';
import { Platform } from 'react-native';
import { TextField, type TextFieldProps } from './TextField';
import { checkTypedNumber, type NumberRange } from './typedNumber';
import type { NumberFields } from './useNumberFields';

interface NumberFieldProps extends Omit<TextFieldProps, 'value' | 'onChange' | 'onChangeText'>, NumberRange {
  /** Null while the field is empty, holds no number or one outside its range. */
  value: number | null;
  onChange: (value: number | null) => void;
  /** The form's `useNumberFields()`. It tells the form when the text can't be read, since `value` is null then too. */
  fields?: Pick<NumberFields, 'hold'>;
}

const written = (value: number | null) => (value === null ? '' : String(value));

/** A field for a number. What is typed stays as it is ("12.", "1,500"); a value set from outside takes its place. */
export function NumberField({ value, onChange, error, fields, min, max, ...field }: NumberFieldProps) {
  const [typed, setTyped] = useState({ text: written(value), value });
  const text = typed.value === value ? typed.text : written(value);
  const checked = checkTypedNumber(text, { min, max });
  const unreadable = checked.error !== null;
  const hold = fields?.hold;
  useLayoutEffect(() => (unreadable ? hold?.() : undefined), [unreadable, hold]);

  const take = (next: string) => {
    const { value: read } = checkTypedNumber(next, { min, max });
    setTyped({ text: next, value: read });
    onChange(read);
  };
  // When the allowed range becomes wider, a number that was refused may be valid now.
  useLayoutEffect(() => {
    if (value === null && checked.value !== null) take(text);
  });

  return (
    <TextField
      // On a phone only the numeric keyboard has a minus. In some browsers that one has no decimal point.
      {...(Platform.OS !== 'web' && min !== undefined && min < 0
        ? { keyboardType: 'numeric' }
        : { inputMode: 'decimal' })}
      {...field}
      value={text}
      error={checked.error ?? error}
      onChangeText={take}
    />
  );
}
