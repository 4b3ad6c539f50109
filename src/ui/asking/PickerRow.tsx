import Ionicons from '@expo/vector-icons/Ionicons';
import { createContext, type ReactNode, use } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '../chosenState';
import { colors, fontSize, radius, spacing } from '../theme';

interface PickerRowProps {
  title?: string;
  detail?: string | null;
  /** For a screen reader, in place of all that the row says. */
  label?: string;
  chosen?: boolean;
  /** The colours of the chosen row. */
  tint?: { color: string; background: string };
  leading?: ReactNode;
  trailing?: ReactNode;
  onPress: () => void;
  /** Further lines, or all of them. */
  children?: ReactNode;
}

const GREEN = { color: colors.brand.primary, background: colors.brand.primarySoft };

/** Closes the picker that a row stands in. Where it is null, the chosen row can be chosen again. */
export const ClosePicker = createContext<(() => void) | null>(null);

/** One of the things to choose from. A tap on the chosen one only closes its picker: choosing it again would fill its form anew. */
export function PickerRow({
  title,
  detail,
  label,
  chosen = false,
  tint = GREEN,
  leading,
  trailing,
  onPress,
  children,
}: PickerRowProps) {
  const close = use(ClosePicker);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...chosenState(chosen)}
      onPress={(chosen && close) || onPress}
      style={({ pressed }) => [
        styles.row,
        chosen && { backgroundColor: tint.background },
        pressed && styles.pressed,
      ]}
    >
      {leading}
      <View style={styles.texts}>
        {title ? (
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
        ) : null}
        {detail ? (
          <Text numberOfLines={2} style={styles.detail}>
            {detail}
          </Text>
        ) : null}
        {children}
      </View>
      {trailing}
      {chosen && <Ionicons name="checkmark" size={20} color={tint.color} />}
    </Pressable>
  );
}

/** The row above the others that chooses none of them. */
export const NoneRow = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <PickerRow label={label} onPress={onPress}>
    <Text style={[styles.title, styles.none]}>{label}</Text>
  </PickerRow>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: radius.md,
  },
  pressed: { backgroundColor: colors.neutral.card },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fontSize.base, color: colors.text.primary },
  none: { color: colors.text.muted },
  detail: { fontSize: 13, color: colors.text.secondary },
});
