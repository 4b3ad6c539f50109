import { Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '../theme';

interface StepperProps {
  value: number;
  /** What is counted, for a screen reader. */
  name: string;
  /** Stands behind the number. */
  unit?: string;
  onStep: (step: 1 | -1) => void;
}

/** A number between a minus and a plus button. */
export function Stepper({ value, name, unit = '', onStep }: StepperProps) {
  return (
    <View style={styles.stepper}>
      <StepButton sign="−" label={`Less ${name}`} onPress={() => onStep(-1)} />
      <Text style={styles.value}>{`${value}${unit}`}</Text>
      <StepButton sign="+" label={`More ${name}`} onPress={() => onStep(1)} />
    </View>
  );
}

export function StepButton({ sign, label, onPress }: { sign: string; label: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Text style={styles.sign}>{sign}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  stepper: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  button: {
    width: 38,
    height: 38,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  sign: { fontSize: 20, lineHeight: 24, fontWeight: '600', color: theme.colors.brand.primaryDark },
  value: {
    minWidth: 36,
    textAlign: 'center',
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  pressed: { opacity: 0.6 },
});
