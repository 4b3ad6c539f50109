import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '../iconName';
import { theme } from '../theme';

interface IconFactProps {
  icon: FeatherName;
  label: string;
  /** The icon's. */
  color?: string;
}

/** A small fact on a list's card, on one line behind its icon. */
export const IconFact = ({ icon, label, color = theme.colors.text.muted }: IconFactProps) => (
  <View style={styles.fact}>
    <Feather name={icon} size={13} color={color} />
    <Text numberOfLines={1} style={styles.label}>
      {label}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: '100%' },
  label: { flexShrink: 1, fontSize: 12, color: theme.colors.text.secondary },
});
