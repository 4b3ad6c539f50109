import { useEffect, useRef, useState } from 'react';
import { FieldFrame } from '@/ui/fields/FieldFrame';
import { theme } from '@/ui/theme';
import type { DateFieldProps } from './DateField.types';

/** Without a last day the browser takes years of six digits. */
const LAST_DAY = '9999-12-31';

/** On the way to 2027 the browser reports the years 0002, 0020 and 0202, and nothing at all for a leading zero. */
const isWhole = (typed: string) => /^([1-9]\d{3}-|\d\d:)/.test(typed);

/** The browser lets days be typed that its own picker would not offer. */
const isWithin = ({ validity }: HTMLInputElement) => !validity.rangeOverflow && !validity.rangeUnderflow;

export function DateField({
  label,
  value,
  onChange,
  mode = 'date',
  min,
  max,
  disabled = false,
  placeholder: _placeholder,
  text: _text,
  hideLabel,
  error,
  ...frame
}: DateFieldProps) {
  // The input keeps its own text: handed the value after every key, it would lose what is half typed.
  const input = useRef<HTMLInputElement>(null);
  // Noted whenever the field is left, since Safari doesn't report each time that it is entered.
  const before = useRef(value);
  const [isRefused, setRefused] = useState(false);
  useEffect(() => {
    if (input.current === document.activeElement) return;
    before.current = value;
    show(input.current, value);
    setRefused(false);
  }, [value]);
  return (
    <FieldFrame
      label={hideLabel ? undefined : label}
      locked={disabled}
      error={isRefused ? "That day can't be chosen here." : error}
      {...frame}
    >
      <input
        ref={input}
        type={mode}
        aria-label={label}
        min={min}
        max={max ?? (mode === 'date' ? LAST_DAY : undefined)}
        disabled={disabled}
        onChange={({ target }) => {
          if (!isWhole(target.value)) return;
          setRefused(!isWithin(target));
          // What was reported of a day while it was half typed does not stay.
          const chosen = isWithin(target) ? target.value : before.current;
          if (chosen) onChange(chosen);
        }}
        onBlur={({ target }) => {
          before.current = value;
          show(target, value);
        }}
        style={{
          flex: 1,
          minWidth: 0,
          height: theme.input.height - 2,
          padding: 0,
          border: 0,
          outline: 'none',
          // Safari works out the colour of an empty field's hint from this, and "none" counts as black.
          background: 'rgba(255, 255, 255, 0)',
          font: '14px system-ui, sans-serif',
          color: value ? theme.colors.text.primary : theme.colors.text.muted,
        }}
      />
    </FieldFrame>
  );
}

function show(input: HTMLInputElement | null, value: string | null) {
  if (!input || input.value === value) return;
  // Safari drops what is half typed only when the value changes.
  input.valueAsNumber = 0;
  input.value = value ?? '';
}
