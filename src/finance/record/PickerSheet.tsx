import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { FlatList, Keyboard, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { chosenState } from '@/ui/chosenState';
import { SearchField } from '@/ui/fields/SearchField';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { occursIn } from '@/ui/words';
import { IconTile } from '../IconTile';
import type { Picker, PickerLine } from './pickers';

export interface PickerProps<Row> {
  picker: Picker<Row>;
  rows: Pick<Read<Row[]>, 'status' | 'data' | 'error' | 'retry'>;
  /** Those of the rows that the sheet lists, where it isn't all. */
  offered?: Row[];
  chosenId: string;
  onPick: (row: Row) => void;
}

const INDIGO = '#6366F1';

export function PickerSheet<Row extends { id: string }>({
  picker,
  rows,
  offered = rows.data,
  chosenId,
  onPick,
  onClose,
}: PickerProps<Row> & { onClose: () => void }) {
  const [search, setSearch] = useState('');
  const { height } = useWindowDimensions();
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const pick = (row: Row) => {
    onPick(row);
    close();
  };
  return (
    <BottomSheet onClose={close}>
      <SheetHead title={picker.title} onClose={close} />
      <SearchField
        autoFocus
        accessibilityLabel={picker.searchHint}
        placeholder={picker.searchHint}
        value={search}
        onChangeText={setSearch}
      />
      <FlatList
        // Of one height whatever is found, so that the search field stays under the finger.
        style={[styles.list, { height: height * 0.5 }]}
        keyboardShouldPersistTaps="handled"
        data={offered?.filter((row) => occursIn(search, ...picker.searched(row)))}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => {
          const { icon = picker.icon, ...line } = picker.inSheet(item);
          return <PickerRow {...line} icon={icon} chosen={item.id === chosenId} onPress={() => pick(item)} />;
        }}
        ListEmptyComponent={
          offered ? (
            <Notice
              icon="search-outline"
              title={picker.empty}
              message={offered.length ? undefined : picker.emptyDetail}
            />
          ) : (
            <NotReady read={rows} />
          )
        }
      />
    </BottomSheet>
  );
}

type PickerRowProps = PickerLine &
  Required<Pick<PickerLine, 'icon'>> & { chosen: boolean; onPress: () => void };

const PickerRow = ({ icon, title, badge, detail, note, figure, chosen, onPress }: PickerRowProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={title}
    {...chosenState(chosen)}
    onPress={onPress}
    style={[styles.row, chosen && styles.chosen]}
  >
    <IconTile icon={icon} color={chosen ? INDIGO : '#6B7280'} background="#F3F4F6" />
    <View style={styles.texts}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={[styles.title, chosen && styles.chosenTitle]}>
          {title}
        </Text>
        {badge && <Text style={[styles.badge, { backgroundColor: badge.fill }]}>{badge.label}</Text>}
      </View>
      <Text numberOfLines={1} style={styles.detail}>
        {detail}
      </Text>
      {note ? (
        <View style={styles.figures}>
          <Text style={styles.detail}>{note}</Text>
          {figure ? <Text style={styles.figure}>{figure}</Text> : null}
        </View>
      ) : null}
    </View>
    {chosen && <Feather name="check" size={18} color={INDIGO} />}
  </Pressable>
);

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1, marginHorizontal: -theme.spacing.lg },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: theme.spacing.lg,
    paddingVertical: 10,
  },
  chosen: { backgroundColor: '#EEF2FF' },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '500', color: theme.colors.text.primary },
  chosenTitle: { fontWeight: '700', color: INDIGO },
  badge: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 10,
    fontWeight: '700',
    textTransform: 'uppercase',
    color: '#FFFFFF',
  },
  detail: { fontSize: 13, color: theme.colors.text.secondary },
  figures: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  figure: { fontSize: 13, fontWeight: '600', color: '#059669' },
});
