import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '../buttons/IconButton';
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
      <IconButton look="soft" icon="remove" label={`Less ${name}`} onPress={() => onStep(-1)} />
      <Text style={styles.value}>{`${value}${unit}`}</Text>
      <IconButton look="soft" icon="add" label={`More ${name}`} onPress={() => onStep(1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  stepper: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  value: {
    minWidth: 36,
    textAlign: 'center',
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
});
