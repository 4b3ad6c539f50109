import { createContext, type ReactNode, use } from 'react';
import { StyleSheet, Text, type TextInputProps, View } from 'react-native';
import { PALE_GREEN } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField as AppTextField } from '@/ui/fields/TextField';
import { FC } from './palette';

/** The label of the surrounding `Field`, which a screen reader says for the control inside it. */
export const FieldLabel = createContext<string | undefined>(undefined);

interface FieldProps {
  label: string;
  required?: boolean;
  error?: string | false;
  hint?: string;
  children: ReactNode;
}

export function Field({ label, required, error, hint, children }: FieldProps) {
  return (
    <View style={styles.field}>
      <Text style={styles.label}>
        {label}
        {required && <Text style={styles.required}> *</Text>}
      </Text>
      <FieldLabel value={label}>{children}</FieldLabel>
      {error ? (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      ) : hint ? (
        <Text style={styles.hint}>{hint}</Text>
      ) : null}
    </View>
  );
}

/** The app's text field, named for a screen reader by the surrounding `Field`. */
export const TextField = ({ invalid, ...input }: TextInputProps & { invalid?: boolean }) => (
  <AppTextField
    accessibilityLabel={use(FieldLabel) ?? input.placeholder}
    numberOfLines={input.multiline ? 4 : 1}
    fitHint={!input.multiline}
    {...input}
    frameStyle={invalid && styles.invalid}
  />
);

interface ChipOption<Value> {
  value: Value;
  label: string;
}

interface ChipSelectProps<Value> {
  options: readonly ChipOption<Value>[];
  value: Value | null;
  /** Called for a tap on any chip, also the one that is chosen. */
  onChange: (value: Value) => void;
}

export const ChipSelect = <Value extends string>({ options, value, onChange }: ChipSelectProps<Value>) => (
  <ChoiceChips {...PALE_GREEN} options={options} selected={value} onSelect={onChange} />
);

export const SectionLabel = ({ children }: { children: string }) => (
  <Text accessibilityRole="header" style={styles.section}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  field: { gap: 7 },
  label: { fontSize: 13.5, fontWeight: '700', color: FC.card },
  required: { color: FC.red },
  error: { fontSize: 12.5, fontWeight: '700', color: FC.red },
  hint: { fontSize: 12, lineHeight: 17, color: FC.inkFaint },
  invalid: { borderColor: FC.red, backgroundColor: '#FFF5F5' },
  section: {
    marginTop: 8,
    fontSize: 11.5,
    fontWeight: '700',
    letterSpacing: 1,
    textTransform: 'uppercase',
    color: FC.inkFaint,
  },
});
