import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { DEEP_AMBER, DEEP_GREEN } from '@/ui/cards/inks';
import { NumberField } from '@/ui/fields/NumberField';
import type { NumberFields } from '@/ui/fields/useNumberFields';
import type { IconName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import type { ReceiveLine } from '../lines';
import type { Wizard } from '../useWizard';

export interface StepProps {
  wizard: Wizard;
}

/** What a line is drawn from. The functions stay the same, so that a change of one line draws no other anew. */
export interface LineProps {
  line: ReceiveLine;
  edit: Wizard['edit'];
  hold: NumberFields['hold'];
}

export const NO_EVIDENCE = 'No evidence declared as required for this capability.';

export const Hint = ({ children }: { children: string }) => <Text style={styles.hint}>{children}</Text>;

interface NextButtonProps {
  title: string;
  icon?: IconName;
  /** Why the step can't be finished yet. While there is a reason, the button is disabled. */
  hint?: string | false;
  disabled?: boolean;
  busy?: boolean;
  onPress: () => void;
}

export const NextButton = ({ title, icon, hint, disabled, busy, onPress }: NextButtonProps) => (
  <>
    {!!hint && <Text style={styles.reason}>{hint}</Text>}
    <Button
      size="lg"
      title={title}
      icon={icon}
      disabled={disabled || !!hint}
      loading={busy}
      color={DEEP_GREEN}
      onPress={onPress}
    />
  </>
);

interface CounterProps {
  /** What is counted, for a screen reader. */
  name: string;
  value: number;
  hold: NumberFields['hold'];
  onChange: (value: number) => void;
}

export function Counter({ name, value, hold, onChange }: CounterProps) {
  // A field that is empty or unreadable counts as 0, and keeps its text.
  const [hasNumber, setHasNumber] = useState(true);
  const take = (next: number | null) => {
    setHasNumber(next !== null);
    onChange(next ?? 0);
  };
  return (
    <View style={styles.counter}>
      <IconButton look="soft" icon="remove" label={`Less ${name}`} onPress={() => take(value - 1)} />
      <NumberField
        selectTextOnFocus
        accessibilityLabel={name}
        fields={{ hold }}
        value={hasNumber || value ? value : null}
        containerStyle={styles.field}
        frameStyle={styles.frame}
        style={styles.number}
        onChange={take}
      />
      <IconButton look="soft" icon="add" label={`More ${name}`} onPress={() => take(value + 1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { paddingHorizontal: 4, fontSize: 14, color: onGround.hint },
  reason: { paddingBottom: 8, fontSize: 13, textAlign: 'center', color: DEEP_AMBER },
  counter: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { width: 84 },
  frame: { paddingHorizontal: 8 },
  number: { textAlign: 'center', fontWeight: '700' },
});
