/*
 * Shows an icon with a short text on one line, both in the same colour, which is the theme's
 * secondary text colour unless the caller passes another.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

/** A few words after their icon. */
export const Fact = ({
  icon,
  text,
  color = theme.colors.text.secondary,
}: {
  icon: FeatherName;
  text: string;
  color?: string;
}) => (
  <View style={styles.fact}>
    <Feather name={icon} size={13} color={color} />
    <Text numberOfLines={1} style={[styles.text, { color }]}>
      {text}
    </Text>
  </View>
);

/**
 * The width limit and the shrinking text together let a long text be cut off instead of running
 * out of its container.
 */
const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'center', gap: 5, maxWidth: '100%' },
  text: { flexShrink: 1, fontSize: 13 },
});
