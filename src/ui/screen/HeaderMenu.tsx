import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Backdrop, Layer } from '../asking/Layer';
import { Paper } from '../ink';
import { theme } from '../theme';

export interface MenuPlace {
  visible: boolean;
  /** Where the header ends. */
  top: number;
  onClose: () => void;
}

/** A card with choices that hangs from the right end of the header. */
export function HeaderMenu({ visible, top, onClose, children }: MenuPlace & { children: ReactNode }) {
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
  rows: { maxHeight: 440 },
});
