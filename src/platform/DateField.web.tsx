/*
 * Draws the browser's own date or time input inside the app's field frame. The value goes in and
 * out as the input's text, with no conversion, and a missing value shows as an empty input.
 * `placeholder` and `text` are taken out so that they don't reach the frame with the remaining
 * props.
 */
import { FieldFrame } from '@/ui/FieldFrame';
import { theme } from '@/ui/theme';
import type { DateFieldProps } from './DateField.types';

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
  ...frame
}: DateFieldProps) {
  return (
    <FieldFrame label={hideLabel ? undefined : label} locked={disabled} {...frame}>
      <input
        type={mode}
        aria-label={label}
        value={value ?? ''}
        min={min}
        max={max}
        disabled={disabled}
        onChange={({ target }) => {
          // An input that is cleared or only partly filled in reports an empty string, which
          // callers never get.
          if (target.value) onChange(target.value);
        }}
        style={{
          flex: 1,
          minWidth: 0,
          height: theme.input.height - 2,
          padding: 0,
          border: 0,
          outline: 'none',
          background: 'none',
          font: '15px system-ui, sans-serif',
          color: value ? theme.colors.text.primary : theme.colors.text.muted,
        }}
      />
    </FieldFrame>
  );
}
