import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '../chosenState';
import { HeaderMenu, type MenuPlace } from '../screen/HeaderMenu';
import { colors, fontSize, fontWeight } from '../theme';

interface MenuOption<Key> {
  key: Key;
  label: string;
  icon: ReactNode;
  /** The row's colour while it is the chosen one. */
  color?: string;
  /** In place of a pale shade of that colour. */
  background?: string;
  count?: number;
  /** Belongs to the row above it. */
  nested?: boolean;
}

interface MenuOptionsProps<Key> {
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

/** One group of rows in a `HeaderMenu`. */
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
    {options.map(({ key, label, icon, color = colors.brand.primaryDark, background, count, nested }) => {
      const chosen = key === selected;
      const ink = chosen && { color, fontWeight: fontWeight.semibold };
      return (
        <Pressable
          key={String(key)}
          accessibilityRole="button"
          accessibilityLabel={count === undefined ? label : `${label}, ${count}`}
          {...chosenState(chosen)}
          onPress={() => onSelect(key)}
          style={({ pressed }) => [
            styles.row,
            nested && styles.nested,
            chosen && { backgroundColor: background ?? `${color}14` },
            pressed && styles.pressed,
          ]}
        >
          <View style={styles.icon}>{icon}</View>
          <Text style={[styles.label, ink]}>{label}</Text>
          {count !== undefined && <Text style={[styles.count, ink]}>{count}</Text>}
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
    minHeight: 42,
    paddingHorizontal: 16,
    // Otherwise the first row, while chosen, sticks out of the menu's round corners.
    borderRadius: 12,
  },
  nested: { paddingLeft: 32 },
  pressed: { backgroundColor: colors.neutral.card },
  icon: { width: 18, alignItems: 'center' },
  label: { flex: 1, fontSize: fontSize.sm, color: colors.text.primary },
  count: { fontSize: 13, color: colors.text.secondary },
});
