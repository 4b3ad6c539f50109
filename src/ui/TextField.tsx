/*
 * Wraps the platform's text input in a labelled frame that shows focus and errors. Props it does
 * not use itself pass through to the input, so callers keep the whole native interface. The only
 * state held here is whether the field has focus; text and error come from the parent.
 */
import { type ReactNode, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { theme } from './theme';

/**
 * `style` reaches the input itself, `containerStyle` the outer box with label and error.
 */
export interface TextFieldProps extends TextInputProps {
  /** Stands above the field and names it for a screen reader. */
  label?: string;
  /**
   * Null or an empty text means no error: neither the message nor the red border appears.
   */
  error?: string | null;
  /** Short texts inside the frame, such as a currency before and a unit after what is typed. */
  prefix?: string;
  /**
   * Stands before `trailing` when both are given.
   */
  suffix?: string;
  /** A button or an icon at the end of the field. */
  trailing?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
}

/**
 * `onFocus` and `onBlur` are taken out of the rest, so that the handlers below can wrap them.
 */
export function TextField({
  label,
  error,
  prefix,
  suffix,
  trailing,
  containerStyle,
  style,
  onFocus,
  onBlur,
  ...input
}: TextFieldProps) {
  const [focused, setFocused] = useState(false);
  // Later styles win in the frame: an error's border covers that of the focus, so a wrong field
  // stays marked while it is being typed in. The rest props follow the default accessibility label
  // and placeholder colour, which a caller may thus replace, but precede the focus handlers, which
  // must not be lost.
  return (
    <View style={[styles.field, containerStyle]}>
      {label ? <Text style={styles.label}>{label}</Text> : null}
      <View
        style={[
          styles.frame,
          input.multiline && styles.tall,
          input.editable === false && styles.locked,
          focused && styles.focused,
          error ? styles.wrong : null,
        ]}
      >
        {prefix ? <Text style={styles.affix}>{prefix}</Text> : null}
        <TextInput
          accessibilityLabel={label}
          placeholderTextColor={theme.colors.text.muted}
          {...input}
          onFocus={(event) => {
            // The frame is updated first, then the caller's own handler gets the same event.
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[styles.input, input.multiline && styles.multiline, style]}
        />
        {suffix ? <Text style={styles.affix}>{suffix}</Text> : null}
        {trailing}
      </View>
      {error ? (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      ) : null}
    </View>
  );
}

/**
 * `tall` keeps a prefix or suffix at the first line of a multiline field instead of halfway down.
 */
const styles = StyleSheet.create({
  field: { gap: 6 },
  label: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    minHeight: theme.input.height,
    paddingHorizontal: theme.input.paddingHorizontal,
    borderRadius: theme.input.radius,
    borderWidth: theme.input.borderWidth,
    borderColor: theme.input.borderColor,
    backgroundColor: theme.colors.neutral.white,
  },
  tall: { alignItems: 'flex-start' },
  locked: { backgroundColor: theme.colors.neutral.card },
  focused: { borderColor: theme.input.focusedBorderColor },
  wrong: { borderColor: theme.colors.semantic.danger },
  input: {
    flex: 1,
    minWidth: 0,
    paddingVertical: 10,
    fontSize: theme.input.fontSize,
    color: theme.colors.text.primary,
    // The frame shows the focus; a browser would draw a second ring inside it.
    outlineWidth: 0,
  },
  multiline: { minHeight: 96, textAlignVertical: 'top' },
  affix: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  error: { fontSize: theme.fontSize.xs, lineHeight: 16, color: theme.colors.semantic.danger },
});
