/*
 * Draws a status as a small coloured pill from a look that supplies the icon, the colours and a
 * fallback label. The label's default reads the look, so the look has to be destructured first;
 * only undefined triggers that default, and a passed empty string still replaces the label.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';
import type { Look } from './invoiceLook';

interface LookBadgeProps {
  look: Look;
  /** Stands in place of the look's own label. */
  label?: string;
}

/** A status with its icon and colours. */
export function LookBadge({
  look: { icon, color, background, ...look },
  label = look.label,
}: LookBadgeProps) {
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Feather name={icon} size={12} color={color} />
      <Text numberOfLines={1} style={[styles.label, { color }]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: theme.badge.radius,
  },
  label: { fontSize: 12, fontWeight: theme.fontWeight.semibold },
});
