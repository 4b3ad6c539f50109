/*
 * Lists the rows of a picker in a sheet with a search box, and hands the pressed one to `onPick`
 * before closing. The picker describes how to search a row and what to show of it, so the same
 * sheet serves customers, orders and accounts alike. The search text is the one piece of state
 * here.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import { PickerRow } from '@/ui/asking/PickerRow';
import { PickerSheet } from '@/ui/asking/PickerSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { IconTile } from '@/ui/cards/IconTile';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { occursIn } from '@/ui/words';
import type { Picker, PickerLine } from '../pickers';

export interface PickerProps<Row> {
  picker: Picker<Row>;
  /**
   * Just the parts of a read that are used, so a caller that already has its rows can build one by
   * hand.
   */
  rows: Pick<Read<Row[]>, 'status' | 'data' | 'error' | 'retry'>;
  /** Those of the rows that the sheet lists, where it isn't all. */
  offered?: Row[];
  /**
   * Empty while nothing is chosen.
   */
  chosenId: string;
  onPick: (row: Row) => void;
}

const INDIGO = '#6366F1';

/**
 * `offered` falls back to the rows that were read, so it has to come after `rows` in the list of
 * parameters. It stays without a value until there are rows.
 */
export function ReferenceSheet<Row extends { id: string }>({
  picker,
  rows,
  offered = rows.data,
  chosenId,
  onPick,
  onClose,
}: PickerProps<Row> & { onClose: () => void }) {
  // The field mounts the sheet anew each time it opens, so the search starts out empty.
  const [search, setSearch] = useState('');
  // The search box takes the focus on opening, so the keyboard is usually up and has to be put
  // away too.
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const pick = (row: Row) => {
    onPick(row);
    close();
  };
  // An empty list has three causes. Without rows, `NotReady` shows the state of the read. With no
  // rows on offer, the notice adds the picker's detail. When the search filtered them all out, it
  // shows the title alone.
  return (
    <PickerSheet
      onClose={close}
      head={<SheetHead title={picker.title} onClose={close} />}
      search={{
        autoFocus: true,
        accessibilityLabel: picker.searchHint,
        placeholder: picker.searchHint,
        value: search,
        onChangeText: setSearch,
      }}
      data={offered?.filter((row) => occursIn(search, ...picker.searched(row)))}
      renderItem={({ item }) => {
        // The row's own icon wins, and the picker's stands in where the line has none.
        const { icon = picker.icon, ...line } = picker.inSheet(item);
        return (
          <ReferenceRow {...line} icon={icon} chosen={item.id === chosenId} onPress={() => pick(item)} />
        );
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
  );
}

/**
 * The icon is optional on a line but required here, because the sheet has already filled in the
 * picker's.
 */
type ReferenceRowProps = PickerLine &
  Required<Pick<PickerLine, 'icon'>> & { chosen: boolean; onPress: () => void };

/**
 * The figure stands beside the note and is left out along with it when there is no note.
 */
const ReferenceRow = ({ icon, title, badge, detail, note, figure, chosen, onPress }: ReferenceRowProps) => (
  <PickerRow
    label={title}
    chosen={chosen}
    tint={{ color: INDIGO, background: '#EEF2FF' }}
    onPress={onPress}
    leading={
      <IconTile icon={`feather:${icon}`} color={chosen ? INDIGO : '#6B7280'} background="#F3F4F6" round />
    }
  >
    <View style={styles.line}>
      <Text style={[styles.title, chosen && styles.chosenTitle]}>{title}</Text>
      {badge && <Text style={[styles.badge, { backgroundColor: badge.fill }]}>{badge.label}</Text>}
    </View>
    <Text style={styles.detail}>{detail}</Text>
    {note ? (
      <View style={styles.figures}>
        <Text style={styles.detail}>{note}</Text>
        {figure ? <Text style={styles.figure}>{figure}</Text> : null}
      </View>
    ) : null}
  </PickerRow>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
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
