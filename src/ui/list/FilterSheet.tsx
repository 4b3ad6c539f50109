/*
 * Shows a list's filters in a bottom sheet and closes it after a choice. The sheet hands its
 * `onClose` down through a context, so a section can close it however deeply it is nested. The two
 * helpers build the rows that `MenuOptions` draws, and the chosen values stay with the caller.
 */
import Feather from '@expo/vector-icons/Feather';
import { createContext, type ReactNode, use } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { BottomSheet } from '../asking/BottomSheet';
import { SheetHead } from '../asking/SheetHead';
import { TextLink } from '../buttons/TextLink';
import type { FeatherName } from '../iconName';
import { theme } from '../theme';
import { type MenuOption, MenuOptions, type MenuOptionsProps } from './OptionMenu';

interface FilterSheetProps {
  title: string;
  visible: boolean;
  onClose: () => void;
  /** Given while there is something to clear. */
  onClear?: () => void;
  children: ReactNode;
}

/**
 * The default does nothing, so a section outside a sheet still reports its choice and merely has
 * nothing to close.
 */
const Close = createContext(() => {});

/** A list's filters, each a `FilterSection`. Any choice closes the sheet. */
export function FilterSheet({ title, visible, onClose, onClear, children }: FilterSheetProps) {
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <SheetHead
        title={title}
        action={
          onClear && (
            <TextLink
              title="Clear all"
              onPress={() => {
                // Clears before it closes, in the same order as a choice in a section: the
                // caller's filters are updated first, then the sheet is told to go.
                onClear();
                onClose();
              }}
            />
          )
        }
      />
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.sections}>
        <Close value={onClose}>{children}</Close>
      </ScrollView>
    </BottomSheet>
  );
}

/**
 * An undefined `figure` leaves the row without a number, while 0 is shown as one. `icon` and
 * `color` have defaults, so a row such as "All statuses" needs only a label.
 */
export const option = <Key extends string>(
  key: Key,
  { label, icon = 'list', color = '#374151' }: { label: string; icon?: FeatherName; color?: string },
  figure?: string | number,
): MenuOption<Key> => ({ key, label, figure, icon: <Feather name={icon} size={16} color={color} /> });

/** Every status while the counts are unknown, then those that occur. */
export const statusOptions = <Status extends string>(
  looks: Readonly<Record<Status, Parameters<typeof option>[1]>>,
  counts?: Partial<Record<string, number>>,
  order: readonly Status[] = Object.keys(looks) as Status[],
): MenuOption<'all' | Status>[] => [
  option('all', { label: 'All statuses' }),
  ...order
    .filter((status) => !counts || counts[status])
    .map((status) => option(status, looks[status], counts?.[status])),
];

/**
 * Takes the same props as `MenuOptions` and passes on all but `onSelect`, which it wraps to add
 * the closing. Pressing the row that is already chosen also reports its key and closes the sheet.
 */
export function FilterSection<Key extends string>({ onSelect, ...options }: MenuOptionsProps<Key>) {
  const close = use(Close);
  return (
    <View style={styles.section}>
      <MenuOptions
        {...options}
        onSelect={(key) => {
          onSelect(key);
          close();
        }}
      />
    </View>
  );
}

/**
 * The scroll view doesn't grow but may shrink: a few filters make a low sheet, and many scroll
 * within the room there is.
 */
const styles = StyleSheet.create({
  // The rows' own padding brings their words under the title.
  sections: { flexGrow: 0, flexShrink: 1, marginHorizontal: -theme.spacing.md },
  section: { paddingBottom: theme.spacing.xs },
});
