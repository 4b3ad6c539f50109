import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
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

const styles = StyleSheet.create({
  iconText: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 3 },
  tally: { flexGrow: 1, flexBasis: 0, minWidth: 0, alignItems: 'center', gap: 2 },
  roomy: { flexBasis: 'auto', flexShrink: 0, maxWidth: '100%' },
  label: { textAlign: 'center' },
  value: { maxWidth: '100%', fontSize: 16, fontWeight: '700' },
});
