import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '../chosenState';
import { HeaderMenu, type MenuPlace } from '../screen/HeaderMenu';
import { colors, fontSize, fontWeight } from '../theme';

export interface MenuOption<Key> {
  key: Key;
  label: string;
  /** What a screen reader says in place of the label, where the icon has words too. */
  spoken?: string;
  icon: ReactNode;
  /** The row's colour while it is the chosen one. */
  color?: string;
  /** In place of a pale shade of that colour. */
  background?: string;
  /** A count or a sum, at the right end. */
  figure?: string | number;
  /** Belongs to the row above it. */
  nested?: boolean;
}

export interface MenuOptionsProps<Key> {
  title?: string;
  options: readonly MenuOption<Key>[];
  selected: Key;
  onSelect: (key: Key) => void;
}

/** A list's one filter, under the header. A choice closes it. */
export const OptionMenu = <Key extends string | null>({
  visible,
  top,
  onClose,
  onSelect,
  ...options
}: MenuPlace & MenuOptionsProps<Key>) => (
  <HeaderMenu visible={visible} top={top} onClose={onClose}>
    <MenuOptions
      {...options}
      onSelect={(key) => {
        onSelect(key);
        onClose();
      }}
    />
  </HeaderMenu>
);

/** One group of rows in a `HeaderMenu` or a `FilterSheet`. */
export const MenuOptions = <Key extends string | null>({
  title,
  options,
  selected,
  onSelect,
}: MenuOptionsProps<Key>) => (
  <>
    {title ? (
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    ) : null}
    {options.map(({ key, label, spoken = label, icon, figure, nested, ...look }) => {
      const { color = colors.brand.primaryDark, background = `${color}14` } = look;
      const chosen = key === selected;
      const ink = chosen && { color, fontWeight: fontWeight.semibold };
      return (
        <Pressable
          key={String(key)}
          accessibilityRole="button"
          accessibilityLabel={figure === undefined ? spoken : `${spoken}, ${figure}`}
          {...chosenState(chosen)}
          onPress={() => onSelect(key)}
          style={({ pressed }) => [
            styles.row,
            nested && styles.nested,
            chosen && { backgroundColor: background },
            pressed && styles.pressed,
          ]}
        >
          <View style={styles.icon}>{icon}</View>
          <View style={styles.words}>
            <Text style={[styles.label, ink]}>{label}</Text>
            {figure !== undefined && <Text style={[styles.figure, ink]}>{figure}</Text>}
          </View>
          {chosen && <Ionicons name="checkmark" size={18} color={color} />}
        </Pressable>
      );
    })}
  </>
);

const styles = StyleSheet.create({
  title: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    fontSize: 11,
    fontWeight: fontWeight.semibold,
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    color: colors.text.secondary,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingHorizontal: 16,
    paddingVertical: 4,
    // Otherwise the first row, while chosen, sticks out of the menu's round corners.
    borderRadius: 12,
  },
  nested: { paddingLeft: 32 },
  pressed: { backgroundColor: colors.neutral.card },
  icon: { minWidth: 18, alignItems: 'center' },
  // A sum that leaves its label no room goes under it.
  words: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10 },
  label: { flexGrow: 1, flexShrink: 1, fontSize: fontSize.sm, color: colors.text.primary },
  figure: { flexShrink: 1, fontSize: 13, fontVariant: ['tabular-nums'], color: colors.text.secondary },
});
