import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TextField } from '@/ui/fields/TextField';
import { checkTypedNumber } from '@/ui/fields/typedNumber';
import type { NumberFields } from '@/ui/fields/useNumberFields';
import { useTakenText } from '@/ui/fields/useTakenText';
import { theme } from '@/ui/theme';

/** Saves the text of the number field that is being edited into its line. Null while none is being edited. */
export type OpenField = RefObject<(() => void) | null>;

interface LineNumberFieldProps {
  label: string;
  value: number;
  /** Called when the editing ends with another text. An empty one is 0; what is unreadable stays, with its error. */
  onCommit: (value: number) => void;
  openField: OpenField;
  holdSave: NumberFields['hold'];
  max?: number;
  /** How much of the row it takes. */
  share: number;
  wrong?: boolean;
}

/**
 * A small number field of a quote line. Its text goes into the line when the field loses the cursor or the keyboard closes. On a phone a
 * press on a button does neither, so a save calls `openField` first.
 */
export function LineNumberField({
  label,
  value,
  onCommit,
  openField,
  holdSave,
  max,
  share,
  wrong,
}: LineNumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const latest = useRef<string | null>(null);
  const shown = String(value);
  const { error } = checkTypedNumber(typed ?? '', { max });
  useLayoutEffect(() => (error ? holdSave() : undefined), [error, holdSave]);
  const marked = wrong || !!error;

  const commit = () => {
    const text = latest.current;
    const read = checkTypedNumber(text ?? '', { max });
    if (read.error) return;
    latest.current = null;
    openField.current = null;
    setTyped(null);
    if (text !== null && text !== shown) onCommit(read.value ?? 0);
  };
  const edit = (text: string) => {
    latest.current = text;
    openField.current = commit;
    setTyped(text);
  };

  return (
    <View style={[styles.field, { flex: share }]}>
      <Text numberOfLines={1} style={[styles.label, marked && styles.wrongLabel]}>
        {label.toUpperCase()}
      </Text>
      <TextField
        accessibilityLabel={label}
        inputMode="decimal"
        selectTextOnFocus
        // Larger letters would push a number's first digits out of the field.
        maxFontSizeMultiplier={1.2}
        value={typed ?? shown}
        onChangeText={edit}
        onEndEditing={commit}
        {...useTakenText(commit, /[.٫]$/.test(typed ?? ''))}
        frameStyle={[styles.frame, marked && styles.wrong]}
        style={styles.input}
      />
      {error && (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 4, minWidth: 0 },
  label: { fontSize: 10, fontWeight: theme.fontWeight.semibold, color: theme.colors.text.secondary },
  wrongLabel: { color: theme.colors.semantic.danger },
  frame: { minHeight: 44, paddingHorizontal: 4 },
  input: { fontSize: theme.fontSize.sm },
  error: { fontSize: 11, color: theme.colors.semantic.danger },
  wrong: { borderColor: theme.colors.semantic.danger },
});
