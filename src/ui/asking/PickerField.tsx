/*
 * Draws a button that looks like a form field and keeps no value of its own: a tap calls
 * `onPress`, and what was chosen comes back through `value`. Whether `onPress` is given decides
 * between open and locked, whether `value` is filled between value and placeholder.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '../buttons/IconButton';
import { FieldFrame, type FieldFrameProps } from '../fields/FieldFrame';
import type { IconName } from '../iconName';
import { colors, input, spacing } from '../theme';

interface PickerFieldProps extends Pick<FieldFrameProps, 'label' | 'required'> {
  /** Names the field for a screen reader, where no label stands above it. */
  name?: string;
  value?: string | null;
  placeholder?: string;
  /** A smaller second line. */
  detail?: string | null;
  leading?: ReactNode;
  /**
   * Drawn at the end of an open field. A locked one has a padlock instead, and a clear button
   * displaces either.
   */
  icon?: IconName;
  /** Without it the field is locked. */
  onPress?: () => void;
  /** Adds a button that clears the value. */
  onClear?: () => void;
}

/** A field whose value is chosen in a sheet. */
export function PickerField({
  label,
  required,
  name = label,
  value,
  placeholder,
  detail,
  leading,
  icon = 'chevron-down',
  onPress,
  onClear,
}: PickerFieldProps) {
  // An empty string counts as no value, here as for the clear button and the text's colour. With
  // the name "Wood" and the value "Oak", a screen reader gets "Wood: Oak".
  const shown = value || placeholder;
  const clear = value ? onClear : undefined;
  // The clear button stands beside the pressable part and not in it, so that clearing doesn't also
  // call `onPress`.
  return (
    <FieldFrame label={label} required={required} locked={!onPress}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={name ? `${name}: ${shown}` : shown}
        disabled={!onPress}
        onPress={onPress}
        style={styles.choice}
      >
        {leading}
        <View style={styles.texts}>
          <Text
            numberOfLines={2}
            style={[styles.value, !onPress && styles.locked, !value && styles.placeholder]}
          >
            {shown}
          </Text>
          {detail ? (
            <Text numberOfLines={1} style={styles.detail}>
              {detail}
            </Text>
          ) : null}
        </View>
        {!clear && <Ionicons name={onPress ? icon : 'lock-closed'} size={18} color={colors.text.muted} />}
      </Pressable>
      {clear && <IconButton small icon="close" label={`Clear ${shown}`} onPress={clear} />}
    </FieldFrame>
  );
}

/**
 * Later styles win: a locked field without a value is italic from `locked`, but has its colour
 * from `placeholder`.
 */
const styles = StyleSheet.create({
  choice: { flex: 1, alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  texts: { flex: 1, paddingVertical: 6 },
  value: { fontSize: input.fontSize, color: colors.text.primary },
  locked: { fontStyle: 'italic', color: colors.text.secondary },
  placeholder: { color: colors.text.muted },
  detail: { fontSize: 13, color: colors.text.secondary },
});
