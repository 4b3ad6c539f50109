/*
 * Draws a round button that shows only an icon.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

interface IconButtonProps {
  icon: FeatherName;
  /**
   * Never drawn: it is the name a screen reader speaks, so it should tell what the press does.
   */
  label: string;
  onPress: () => void;
}

/**
 * The slop of 6 on each side makes the 40-point circle react to touches across 52 points.
 */
export const IconButton = ({ icon, label, onPress }: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={6}
    onPress={onPress}
    style={styles.button}
  >
    <Feather name={icon} size={20} color={theme.colors.brand.primary} />
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.neutral.card,
  },
});
