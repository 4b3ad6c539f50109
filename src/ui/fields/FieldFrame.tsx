/*
 * Draws the parts that surround a form field, while the input itself comes in as `children`. It
 * keeps no state and hears no events: whoever renders it passes in whether the field is focused,
 * locked or in error, and the styles follow from that.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { theme } from '../theme';

export interface FieldFrameProps {
  /** Stands above the field and names it for a screen reader. */
  label?: string;
  /** A red star follows the label. */
  required?: boolean;
  /**
   * Null, undefined and an empty string all mean that nothing is wrong: no red edge and no line
   * below.
   */
  error?: string | null;
  containerStyle?: StyleProp<ViewStyle>;
  /**
   * Applied last, so it wins over the frame's state colours as well, the red edge of an error
   * included.
   */
  frameStyle?: StyleProp<ViewStyle>;
}

interface Props extends FieldFrameProps {
  focused?: boolean;
  locked?: boolean;
  /**
   * Puts the contents at the top of the frame rather than in its middle.
   */
  tall?: boolean;
  children: ReactNode;
}

/** What every form field wears: the label above, the frame, and what is wrong below. */
export function FieldFrame({
  label,
  required,
  error,
  containerStyle,
  frameStyle,
  focused,
  locked,
  tall,
  children,
}: Props) {
  // Later styles win. `focused` and `wrong` both set the border colour, so a field in error stays
  // red while the cursor is in it; `locked` changes only the background and can go with either.
  return (
    <View style={[styles.field, containerStyle]}>
      {label ? (
        <Text style={styles.label}>
          {label}
          {required && <Text style={styles.star}> *</Text>}
        </Text>
      ) : null}
      <View
        style={[
          styles.frame,
          tall && styles.tall,
          locked && styles.locked,
          focused && styles.focused,
          error ? styles.wrong : null,
          frameStyle,
        ]}
      >
        {children}
      </View>
      {error ? (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 6 },
  label: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  star: { color: theme.colors.semantic.danger },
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
  error: { fontSize: theme.fontSize.xs, lineHeight: 16, color: theme.colors.semantic.danger },
});
