import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '../iconName';
import { theme } from '../theme';

/** How a status is called and drawn. */
export interface Look {
  label: string;
  color: string;
  background: string;
  icon: FeatherName;
}

interface LookBadgeProps {
  look: Omit<Look, 'label'> & { label?: string };
  /** Stands in place of the look's own label. */
  label?: string;
}

/** A status, or another short fact, with its icon and colours. */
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
    maxWidth: '100%',
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: theme.badge.radius,
  },
  label: { flexShrink: 1, fontSize: 12, fontWeight: theme.fontWeight.semibold },
});
