import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { theme } from '../theme';

/** The round button that floats at the lower right of a list. */
export const AddButton = ({
  label,
  bottom,
  onPress,
}: {
  label: string;
  bottom: number;
  onPress: () => void;
}) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={[styles.add, { bottom }]}
  >
    <Ionicons name="add" size={28} color={theme.colors.text.inverse} />
  </Pressable>
);

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: theme.spacing.md,
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primary,
    ...theme.shadow.lg,
  },
});
