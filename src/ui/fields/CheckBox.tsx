/*
 * Draws a tick box with its label and an optional hint as one pressable row, so a press on the
 * words counts too. It keeps no state: the caller holds `checked`, and the tick moves only when a
 * new value comes back in.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { slopFor } from '../buttons/touch';
import { useInk } from '../ink';
import { theme } from '../theme';

/**
 * Sets both the row's least height and the `slopFor` touch margin, which have to agree.
 */
const HEIGHT = 36;

interface CheckBoxProps {
  label: string;
  /** A smaller line under the label. */
  hint?: string;
  checked: boolean;
  /**
   * Gets the state wanted next, the opposite of `checked`.
   */
  onChange: (checked: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

export function CheckBox({ label, hint, checked, onChange, style }: CheckBoxProps) {
  const ink = useInk();
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={checked}
      hitSlop={slopFor(HEIGHT)}
      onPress={() => onChange(!checked)}
      style={[styles.row, style]}
    >
      <Ionicons
        name={checked ? 'checkbox' : 'square-outline'}
        size={22}
        color={checked ? ink.accent : ink.hint}
      />
      <View style={styles.texts}>
        <Text style={{ fontSize: theme.fontSize.sm, color: ink.text }}>{label}</Text>
        {hint ? <Text style={{ fontSize: theme.fontSize.xs, color: ink.hint }}>{hint}</Text> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs, minHeight: HEIGHT },
  texts: { flexShrink: 1, gap: 2 },
});
