import { type ReactNode, useRef } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Backdrop, Layer } from '../asking/Layer';
import { chosenState } from '../chosenState';
import { Paper } from '../ink';
import { theme } from '../theme';

interface HeaderMenuProps {
  visible: boolean;
  /** Where the header ends. */
  top: number;
  onClose: () => void;
  children: ReactNode;
}

/** A card with choices that hangs from the right end of the header. */
export function HeaderMenu({ visible, top, onClose, children }: HeaderMenuProps) {
  const rows = useRef<ScrollView>(null);
  const shown = useRef(Number.POSITIVE_INFINITY);
  /** What a choice adds at the end comes into view. */
  const follow = (_width: number, height: number) => {
    if (height > shown.current) rows.current?.scrollToEnd();
    shown.current = height;
  };
  // It goes at once: at the end of a fade a browser takes the focus back, which breaks off a long press begun meanwhile.
  const animation = visible ? 'fade' : 'none';
  return (
    <Layer visible={visible} animationType={animation} onClose={onClose}>
      <Backdrop onPress={onClose} />
      <View accessibilityViewIsModal style={[styles.card, { top: top + 8 }]}>
        <ScrollView
          ref={rows}
          style={styles.rows}
          keyboardShouldPersistTaps="handled"
          onContentSizeChange={follow}
        >
          <Paper>{children}</Paper>
        </ScrollView>
      </View>
    </Layer>
  );
}

interface MenuRowProps {
  icon: ReactNode;
  label: string;
  selected: boolean;
  /** The label's colour while the row is selected. */
  color?: string;
  /** The mark of the selected row. */
  check: ReactNode;
  /** Belongs to the row above it. */
  nested?: boolean;
  onPress: () => void;
}

export function MenuRow({ icon, label, selected, color, check, nested, onPress }: MenuRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...chosenState(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.row, nested && styles.nested, pressed && styles.pressed]}
    >
      <View style={styles.icon}>{icon}</View>
      <Text style={[styles.label, selected && styles.selected, selected && color ? { color } : null]}>
        {label}
      </Text>
      {selected && check}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    right: 12,
    width: 232,
    paddingVertical: 8,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.neutral.white,
    ...theme.shadow.modal,
  },
  rows: { maxHeight: 420 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 42, paddingHorizontal: 16 },
  nested: { paddingLeft: 32 },
  pressed: { backgroundColor: theme.colors.neutral.card },
  icon: { width: 18, alignItems: 'center' },
  label: { flex: 1, fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  selected: { fontWeight: theme.fontWeight.semibold },
});
