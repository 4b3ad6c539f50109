import Feather from '@expo/vector-icons/Feather';
import { createContext, type ReactNode, use } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '../asking/BottomSheet';
import { SheetHead } from '../asking/SheetHead';
import { TextLink } from '../buttons/TextLink';
import { chosenState } from '../chosenState';
import type { FeatherName } from '../iconName';
import { theme } from '../theme';

interface FilterSheetProps {
  title: string;
  visible: boolean;
  onClose: () => void;
  /** Given while there is something to clear. */
  onClear?: () => void;
  children: ReactNode;
}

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

export interface FilterOption<Key extends string> {
  key: Key;
  label: string;
  icon: ReactNode;
  /** A count or a sum, at the right end. */
  figure?: string | number;
}

export const option = <Key extends string>(
  key: Key,
  { label, icon = 'list', color = '#374151' }: { label: string; icon?: FeatherName; color?: string },
  figure?: string | number,
): FilterOption<Key> => ({ key, label, figure, icon: <Feather name={icon} size={16} color={color} /> });

/** Every status while the counts are unknown, then those that occur. */
export const statusOptions = <Status extends string>(
  looks: Readonly<Record<Status, Parameters<typeof option>[1]>>,
  counts?: Partial<Record<string, number>>,
  order: readonly Status[] = Object.keys(looks) as Status[],
): FilterOption<'all' | Status>[] => [
  option('all', { label: 'All statuses' }),
  ...order
    .filter((status) => !counts || counts[status])
    .map((status) => option(status, looks[status], counts?.[status])),
];

interface FilterSectionProps<Key extends string> {
  title: string;
  options: readonly FilterOption<Key>[];
  selected: Key;
  onSelect: (key: Key) => void;
}

export function FilterSection<Key extends string>({
  title,
  options,
  selected,
  onSelect,
}: FilterSectionProps<Key>) {
  const close = use(Close);
  return (
    <View style={styles.section}>
      <Text style={styles.sectionTitle}>{title}</Text>
      {options.map(({ key, label, icon, figure }) => {
        const chosen = key === selected;
        return (
          <Pressable
            key={key}
            accessibilityRole="button"
            {...chosenState(chosen)}
            onPress={() => {
              onSelect(key);
              close();
            }}
            style={({ pressed }) => [styles.option, (chosen || pressed) && styles.chosen]}
          >
            <View style={styles.icon}>{icon}</View>
            <View style={styles.words}>
              <Text numberOfLines={1} style={[styles.label, chosen && styles.chosenLabel]}>
                {label}
              </Text>
              {figure !== undefined && <Text style={styles.figure}>{figure}</Text>}
            </View>
            <View style={styles.check}>
              {chosen && <Feather name="check" size={16} color={theme.colors.brand.primary} />}
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  // Reaches to the sheet's edges, so that the chosen row is marked across its whole width.
  sections: { flexGrow: 0, flexShrink: 1, marginHorizontal: -theme.spacing.lg },
  section: { paddingBottom: theme.spacing.xs },
  sectionTitle: {
    paddingHorizontal: theme.spacing.lg,
    paddingVertical: theme.spacing.xs,
    fontSize: 11,
    fontWeight: theme.fontWeight.semibold,
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    color: theme.colors.text.secondary,
  },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 46,
    paddingHorizontal: theme.spacing.lg,
  },
  chosen: { backgroundColor: '#F0FDF4' },
  icon: { minWidth: 20, alignItems: 'center' },
  // A sum that leaves its label no room goes under it.
  words: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 10,
    paddingVertical: 4,
  },
  label: { flexGrow: 1, flexShrink: 1, fontSize: 15, color: theme.colors.text.primary },
  chosenLabel: { fontWeight: theme.fontWeight.semibold },
  figure: { flexShrink: 1, fontSize: 13, fontVariant: ['tabular-nums'], color: theme.colors.text.secondary },
  check: { width: 16 },
});
