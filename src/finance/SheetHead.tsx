/*
 * Lays out the top row of a sheet, with the closing itself left to the parent.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';

/** A sheet's title, and the button that closes it. */
export const SheetHead = ({ title, onClose }: { title: string; onClose: () => void }) => (
  <View style={styles.head}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    <Pressable accessibilityRole="button" accessibilityLabel="Close" hitSlop={12} onPress={onClose}>
      <Feather name="x" size={22} color={theme.colors.text.secondary} />
    </Pressable>
  </View>
);

/**
 * The title takes the width that is left, so the button sits at the right end and a long title
 * wraps instead of pushing it out.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, fontSize: 18, fontWeight: '700', color: theme.colors.text.primary },
});
