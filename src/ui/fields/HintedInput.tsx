/*
 * Draws the placeholder as a text of its own over the input, because that text can shrink to fit.
 */
import type { Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { theme } from '../theme';

/** An input of one line whose placeholder shrinks, where an input's own would be cut. */
export function HintedInput({
  placeholderTextColor: color,
  ...input
}: TextInputProps & { ref?: Ref<TextInput> }) {
  // The hint goes by `value`, so the caller has to pass the current text for it to vanish. The
  // input keeps its own placeholder, made transparent, and the drawn copy is hidden from screen
  // readers so that it isn't read twice.
  return (
    <View style={styles.entry}>
      {!input.value && input.placeholder ? (
        <View aria-hidden style={styles.hint}>
          <FittedText style={[styles.words, { color: color ?? undefined }]}>{input.placeholder}</FittedText>
        </View>
      ) : null}
      <TextInput {...input} placeholderTextColor="transparent" />
    </View>
  );
}

const styles = StyleSheet.create({
  words: { fontSize: theme.input.fontSize },
  entry: { flex: 1, flexDirection: 'row' },
  hint: { ...StyleSheet.absoluteFill, justifyContent: 'center', pointerEvents: 'none' },
});
