import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { Button } from '../kit';
import { theme } from '../theme';
import { BottomSheet } from './BottomSheet';
import { PickerRow } from './PickerRow';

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
        {choice.options.map(({ label, value, icon }) => {
          const chosen = value === choice.selected;
          return (
            <PickerRow key={label} label={label} leading={icon} chosen={chosen} onPress={() => answer(value)}>
              {/* As the row's title, a long label would be cut off after two lines. */}
              <Text style={[styles.label, chosen && styles.chosen]}>{label}</Text>
            </PickerRow>
          );
        })}
      </ScrollView>
      <Button title="Cancel" variant="secondary" onPress={cancel} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  // The rows' own padding brings their words under the title.
  options: { flexGrow: 0, marginHorizontal: -theme.spacing.sm },
  label: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  chosen: { fontWeight: theme.fontWeight.semibold, color: theme.colors.brand.primaryDark },
});
