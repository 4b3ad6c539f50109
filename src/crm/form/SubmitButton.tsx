import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { FC } from './palette';

interface SubmitButtonProps {
  label: string;
  spoken?: string;
  onPress: () => void;
  busy?: boolean;
  disabled?: boolean;
  icon?: ReactNode;
  color?: string;
  /** The colour goes to edge and label, not to the fill. */
  outlined?: boolean;
}

export function SubmitButton({
  label,
  spoken = label,
  onPress,
  busy,
  disabled,
  icon,
  color = FC.green,
  outlined,
}: SubmitButtonProps) {
  const ink = outlined ? color : FC.card;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken}
      aria-busy={busy}
      disabled={busy || disabled}
      onPress={() => onPress()}
      style={[
        styles.button,
        { borderColor: color },
        !outlined && { backgroundColor: color },
        (busy || disabled) && styles.dimmed,
      ]}
    >
      {busy ? <ActivityIndicator color={ink} /> : icon}
      {!busy && <Text style={[styles.label, { color: ink }]}>{label}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 48,
    paddingHorizontal: 16,
    borderRadius: 12,
    borderWidth: 1,
  },
  dimmed: { opacity: 0.55 },
  label: { fontSize: 15, fontWeight: '700' },
});
