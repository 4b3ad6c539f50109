import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { colors } from '@/ui/theme';
import { look } from './look';

/** A small text behind its icon. */
export const IconText = ({ icon, children }: { icon: IconName; children: ReactNode }) => (
  <View style={styles.iconText}>
    <Ionicons name={icon} size={12} color={colors.text.secondary} />
    <Text numberOfLines={1} style={look.small}>
      {children}
    </Text>
  </View>
);

interface TallyProps {
  label: string;
  value: string | number;
  color?: string;
  icon?: IconName;
  /** Takes the width that its figure needs before the row is shared out: an amount must not be cut. For a row that wraps. */
  roomy?: boolean;
}

/** A figure over its label, sharing a row with others. */
export const Tally = ({ label, value, color = colors.text.primary, icon, roomy }: TallyProps) => (
  <View style={[styles.tally, roomy && styles.roomy]}>
    {icon && <Ionicons name={icon} size={18} color={colors.text.secondary} />}
    <Text numberOfLines={1} style={[styles.value, { color }]}>
      {value}
    </Text>
    <Text style={[look.small, styles.label]}>{label}</Text>
  </View>
);

interface IconButtonProps {
  icon: IconName;
  label: string;
  onPress: () => void;
  color?: string;
  fill?: string;
  disabled?: boolean;
}

export const IconButton = ({
  icon,
  label,
  onPress,
  color = colors.text.primary,
  fill,
  disabled,
}: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [
      styles.button,
      { backgroundColor: fill },
      pressed && look.pressed,
      disabled && styles.off,
    ]}
  >
    <Ionicons name={icon} size={22} color={color} />
  </Pressable>
);

const styles = StyleSheet.create({
  iconText: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 3 },
  tally: { flexGrow: 1, flexBasis: 0, minWidth: 0, alignItems: 'center', gap: 2 },
  roomy: { flexBasis: 'auto', flexShrink: 0, maxWidth: '100%' },
  label: { textAlign: 'center' },
  value: { maxWidth: '100%', fontSize: 16, fontWeight: '700' },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.4 },
});
