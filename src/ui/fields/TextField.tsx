import { type ReactNode, type Ref, useLayoutEffect, useRef, useState } from 'react';
import { Keyboard, StyleSheet, Text, TextInput, type TextInputProps } from 'react-native';
import { withLatinDigits } from '@/app/backend/searchText';
import { theme } from '../theme';
import { FieldFrame, type FieldFrameProps } from './FieldFrame';
import { HintedInput } from './HintedInput';

export interface TextFieldProps extends TextInputProps, FieldFrameProps {
  /** Short texts inside the frame, such as a currency before and a unit after what is typed. */
  prefix?: string;
  suffix?: string;
  /** An icon at the start, a button or an icon at the end of the field. */
  leading?: ReactNode;
  trailing?: ReactNode;
  /** The placeholder is a sentence, and shrinks to be read whole. */
  fitHint?: boolean;
  ref?: Ref<TextInput>;
}

export function TextField({
  label,
  required,
  error,
  containerStyle,
  frameStyle,
  prefix,
  suffix,
  leading,
  trailing,
  fitHint,
  style,
  onFocus,
  onBlur,
  onChangeText,
  ...input
}: TextFieldProps) {
  const [focused, setFocused] = useState(false);
  const hasCursor = useRef(false);
  // Android passes the cursor of a removed field on to the form's first one, and scrolls there. So it is taken away before.
  useLayoutEffect(
    () => () => {
      if (hasCursor.current) Keyboard.dismiss();
    },
    [],
  );
  const Input = fitHint ? HintedInput : TextInput;
  // Amounts are read in any digits. To change these while somebody types would move the cursor in a browser.
  const asksForNumber = /^(num|tel|phone)/.test(input.inputMode ?? input.keyboardType ?? '');
  const take = (text: string) => {
    // A pasted text can hold the one character that the backend can't store.
    const storable = text.replaceAll('\0', '');
    // Numbers are stored, searched and compared with the digits 0 to 9.
    onChangeText?.(asksForNumber ? withLatinDigits(storable) : storable);
  };
  return (
    <FieldFrame
      label={label}
      required={required}
      error={error}
      containerStyle={containerStyle}
      frameStyle={frameStyle}
      focused={focused}
      locked={input.editable === false}
      tall={input.multiline}
    >
      {leading}
      {prefix ? <Text style={styles.affix}>{prefix}</Text> : null}
      <Input
        accessibilityLabel={label}
        placeholderTextColor={theme.colors.text.muted}
        {...input}
        onChangeText={take}
        onFocus={(event) => {
          hasCursor.current = true;
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          hasCursor.current = false;
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.input, input.multiline && styles.multiline, style]}
      />
      {suffix ? <Text style={styles.affix}>{suffix}</Text> : null}
      {trailing}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  input: {
    flex: 1,
    minWidth: 0,
    // Android adds a padding of its own where none is named.
    paddingHorizontal: 0,
    paddingVertical: 10,
    fontSize: theme.input.fontSize,
    color: theme.colors.text.primary,
    // The frame shows the focus; a browser would draw a second ring inside it.
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  multiline: { minHeight: 96, textAlignVertical: 'top' },
  affix: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
});
