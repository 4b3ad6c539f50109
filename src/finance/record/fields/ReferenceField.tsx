import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { PickerField } from '@/ui/asking/PickerField';
import { Interrupted } from '@/ui/notices/Interrupted';
import { theme } from '@/ui/theme';
import { type PickerProps, ReferenceSheet } from './ReferenceSheet';
import { Section } from './Section';

interface ReferenceFieldProps<Row> extends PickerProps<Row> {
  title: string;
  /** A second line while nothing is chosen, where there is something to choose. */
  hint?: string;
}

/** The party, category, order or account that an entry refers to. */
export function ReferenceField<Row extends { id: string }>({
  title,
  hint,
  ...sheet
}: ReferenceFieldProps<Row>) {
  const { picker, rows, chosenId } = sheet;
  const [isOpen, setOpen] = useState(false);
  const row = chosenId ? rows.data?.find(({ id }) => id === chosenId) : undefined;
  const shown = row && picker.inField(row);
  const [unlisted, unlistedDetail] = picker.unlisted;

  const words = (): [string, (string | null)?] => {
    if (shown) return [shown.title || unlisted, shown.detail];
    // Before the rows are read, the field knows neither the chosen one's name nor whether there is anybody to choose.
    if (!rows.data && (chosenId || picker.noRows))
      return [rows.status === 'failed' ? 'Could not load' : 'Loading...'];
    if (chosenId) return [unlisted, unlistedDetail?.()];
    return rows.data?.length ? [picker.placeholder, hint] : [picker.noRows ?? picker.placeholder];
  };
  const [first, second] = words();

  return (
    <Section title={title}>
      <PickerField
        name={title}
        value={shown ? first : undefined}
        placeholder={first}
        detail={second}
        leading={<Feather name={shown?.icon ?? picker.icon} size={18} color={theme.colors.text.secondary} />}
        onPress={() => setOpen(true)}
      />
      {rows.status === 'failed' && (
        <Interrupted flush stale={false} error={rows.error} onRetry={rows.retry} />
      )}
      {isOpen && <ReferenceSheet {...sheet} onClose={() => setOpen(false)} />}
    </Section>
  );
}
