import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { chosenState } from '../chosenState';
import { theme } from '../theme';
import { BottomSheet } from './BottomSheet';

export interface Choice<Value> {
  title: string;
  message?: string;
  options: readonly { label: string; value: Value; icon?: ReactNode }[];
  /** The value that holds now; its row carries a check mark. */
  selected?: Value;
}

export interface Question {
  choice: Choice<unknown>;
  answer: (value: unknown) => void;
}

/** The options of a question, one below the other. */
export function ChoiceList({ choice, answer }: Question) {
  const cancel = () => answer(null);
  return (
    <BottomSheet title={choice.title} message={choice.message} onClose={cancel}>
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.options}>
        {choice.options.map(({ label, value, icon }) => (
          <Pressable
            key={label}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...chosenState(value === choice.selected)}
            onPress={() => answer(value)}
            style={({ pressed }) => [styles.option, pressed && styles.pressed]}
          >
            {icon}
            <Text style={[styles.optionLabel, value === choice.selected && styles.chosenLabel]}>{label}</Text>
            {value === choice.selected && (
              <Ionicons name="checkmark" size={20} color={theme.colors.brand.primary} />
            )}
          </Pressable>
        ))}
      </ScrollView>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Cancel"
        onPress={cancel}
        style={({ pressed }) => [styles.cancel, pressed && styles.pressed]}
      >
        <Text style={styles.cancelLabel}>Cancel</Text>
      </Pressable>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  options: { flexGrow: 0 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: theme.spacing.sm,
    minHeight: 52,
    paddingVertical: theme.spacing.xs,
  },
  optionLabel: { flex: 1, fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  chosenLabel: { fontWeight: theme.fontWeight.semibold, color: theme.colors.brand.primaryDark },
  cancel: {
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.button.radius,
    backgroundColor: theme.colors.neutral.card,
  },
  cancelLabel: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
  },
  pressed: { opacity: 0.6 },
});
