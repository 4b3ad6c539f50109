import { use, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { PickerField as ChosenValue } from '@/ui/asking/PickerField';
import { PickerRow } from '@/ui/asking/PickerRow';
import { PickerSheet } from '@/ui/asking/PickerSheet';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { occursIn } from '@/ui/words';
import type { Choice } from '../choices';
import { FieldLabel } from './fields';
import { FC } from './palette';

interface PickerFieldProps<Option> {
  value: Option | null;
  /** While they load, and when they could not be loaded, the sheet says so. */
  options: Read<Option[]>;
  placeholder: string;
  disabled?: boolean;
  onChange: (option: Option | null) => void;
}

/** One of a list that is read whole, searched by name. */
export function PickerField<Option extends Choice>({
  value,
  options,
  placeholder,
  disabled,
  onChange,
}: PickerFieldProps<Option>) {
  const label = use(FieldLabel);
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');
  const all = options.data;
  const wanted = search.trim();
  const choose = (option: Option) => {
    onChange(option);
    setOpen(false);
    setSearch('');
  };
  return (
    <>
      <ChosenValue
        name={label || undefined}
        value={value?.name}
        placeholder={placeholder}
        onPress={disabled ? undefined : () => setOpen(true)}
        onClear={() => onChange(null)}
      />
      <PickerSheet
        visible={open}
        onClose={() => setOpen(false)}
        search={{
          accessibilityLabel: 'Search',
          placeholder: 'Search…',
          value: search,
          onChangeText: setSearch,
        }}
        data={wanted ? all?.filter(({ name }) => occursIn(wanted, name)) : all}
        renderItem={({ item }) => (
          <PickerRow
            title={item.name}
            detail={item.phone}
            chosen={item.id === value?.id}
            onPress={() => choose(item)}
          />
        )}
        ListEmptyComponent={
          all ? (
            <Text style={styles.none}>
              {all.length
                ? `No match for "${wanted}" among the ${all.length} loaded.`
                : 'Nothing to choose from yet.'}
            </Text>
          ) : (
            <NotReady read={options} />
          )
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  none: { paddingVertical: 24, fontSize: 14, textAlign: 'center', color: FC.inkSoft },
});
