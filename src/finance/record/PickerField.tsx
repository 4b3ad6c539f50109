import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Interrupted } from '@/ui/notices/Interrupted';
import { theme } from '@/ui/theme';
import { Section } from './formPieces';
import { type PickerProps, PickerSheet } from './PickerSheet';

interface PickerFieldProps<Row> extends PickerProps<Row> {
  title: string;
}

/** A field whose value is chosen in a sheet. */
export function PickerField<Row extends { id: string }>({ title, ...sheet }: PickerFieldProps<Row>) {
  const { picker, rows, chosenId } = sheet;
  const [isOpen, setOpen] = useState(false);
  const row = chosenId ? rows.data?.find(({ id }) => id === chosenId) : undefined;
  const shown = row && picker.inField(row);
  const [unlisted, unlistedDetail] = picker.unlisted;

  const words = () => {
    if (shown) return [shown.title || unlisted, shown.detail];
    // Until the rows are there, the field can say neither who is chosen nor that there is nobody.
    if (!rows.data && (chosenId || picker.noRows))
      return [rows.status === 'failed' ? 'Could not load' : 'Loading...'];
    if (chosenId) return [unlisted, unlistedDetail?.()];
    return [(!rows.data?.length && picker.noRows) || picker.placeholder];
  };
  const [first, second] = words();

  return (
    <Section title={title}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${title}: ${first}`}
        onPress={() => setOpen(true)}
        style={styles.field}
      >
        <Feather name={shown?.icon ?? picker.icon} size={18} color={theme.colors.text.secondary} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={shown ? styles.value : styles.placeholder}>
            {first}
          </Text>
          {second ? (
            <Text numberOfLines={1} style={styles.detail}>
              {second}
            </Text>
          ) : null}
        </View>
        <Feather name="chevron-down" size={18} color={theme.colors.text.muted} />
      </Pressable>
      {rows.status === 'failed' && (
        <Interrupted flush stale={false} error={rows.error} onRetry={rows.retry} />
      )}
      {isOpen && <PickerSheet {...sheet} onClose={() => setOpen(false)} />}
    </Section>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: '#FFFFFF',
  },
  texts: { flex: 1, gap: 2 },
  value: { fontSize: 15, fontWeight: '600', color: theme.colors.text.primary },
  placeholder: { fontSize: 15, color: theme.colors.text.secondary },
  detail: { fontSize: 13, color: theme.colors.text.secondary },
});
