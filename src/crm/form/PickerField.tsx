import Feather from '@expo/vector-icons/Feather';
import { use, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { chosenState } from '@/ui/chosenState';
import { SearchField } from '@/ui/fields/SearchField';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import type { Choice } from '../choices';
import { FieldLabel, inputStyles } from './fields';
import { FC } from './palette';

interface PickerFieldProps<Option> {
  value: Option | null;
  /** While they load, and when they could not be loaded, the sheet says so. */
  options: Read<Option[]>;
  placeholder: string;
  disabled?: boolean;
  onChange: (option: Option | null) => void;
}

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
  const shown = value?.name ?? placeholder;
  const choose = (option: Option) => {
    onChange(option);
    setOpen(false);
    setSearch('');
  };
  return (
    <View style={[inputStyles.box, styles.row]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label ? `${label}: ${shown}` : shown}
        disabled={disabled}
        onPress={() => setOpen(true)}
        style={[styles.row, styles.fill]}
      >
        <Text numberOfLines={1} style={[inputStyles.text, styles.fill, !value && styles.faint]}>
          {shown}
        </Text>
        {!value && <Feather name="chevron-down" size={18} color={FC.inkSoft} />}
      </Pressable>
      {value && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`Clear ${shown}`}
          hitSlop={12}
          onPress={() => onChange(null)}
        >
          <Feather name="x" size={18} color={FC.inkSoft} />
        </Pressable>
      )}
      <BottomSheet visible={open} onClose={() => setOpen(false)}>
        <SearchField
          accessibilityLabel="Search"
          placeholder="Search…"
          value={search}
          onChangeText={setSearch}
        />
        {options.data ? (
          <Options all={options.data} search={search.trim()} chosenId={value?.id} onChoose={choose} />
        ) : (
          <NotReady read={options} />
        )}
      </BottomSheet>
    </View>
  );
}

interface OptionsProps<Option> {
  all: Option[];
  search: string;
  chosenId?: string;
  onChoose: (option: Option) => void;
}

function Options<Option extends Choice>({ all, search, chosenId, onChoose }: OptionsProps<Option>) {
  const wanted = search.toLowerCase();
  return (
    <FlatList
      data={wanted ? all.filter(({ name }) => name?.toLowerCase().includes(wanted)) : all}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      ListEmptyComponent={
        <Text style={styles.none}>
          {all.length
            ? `No match for "${search}" among the ${all.length} loaded.`
            : 'Nothing to choose from yet.'}
        </Text>
      }
      renderItem={({ item }) => (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={item.name}
          {...chosenState(item.id === chosenId)}
          onPress={() => onChoose(item)}
          style={[styles.row, styles.option]}
        >
          <Text numberOfLines={1} style={[inputStyles.text, styles.fill]}>
            {item.name}
          </Text>
          {item.id === chosenId && <Feather name="check" size={18} color={FC.green} />}
        </Pressable>
      )}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 46 },
  fill: { flex: 1 },
  faint: { color: FC.inkFaint },
  list: { maxHeight: 340 },
  option: { borderBottomWidth: 1, borderColor: FC.page },
  none: { paddingVertical: 24, fontSize: 14, textAlign: 'center', color: FC.inkSoft },
});
