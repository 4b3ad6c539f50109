import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { VOID } from './looks';

const { text, neutral } = theme.colors;

/** A short fact after its icon. */
export const Fact = ({
  icon,
  color = text.muted,
  label,
}: {
  icon: FeatherName;
  color?: string;
  label: string;
}) => (
  <View style={styles.fact}>
    <Feather name={icon} size={13} color={color} />
    <Text numberOfLines={1} style={cardStyle.hint}>
      {label}
    </Text>
  </View>
);

export const Paperclip = ({ color, background }: { color: string; background: string }) => (
  <View
    accessible
    accessibilityLabel="Has attachments"
    style={[styles.clip, { backgroundColor: background }]}
  >
    <Feather name="paperclip" size={12} color={color} />
  </View>
);

/** What the cards of the finance screens have in common. */
export const cardStyle = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  fill: { flex: 1, gap: 2 },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '600', color: text.primary },
  text: { fontSize: 14, color: text.primary },
  hint: { flexShrink: 1, fontSize: 12.5, color: text.secondary },
  amount: { fontSize: 17, fontWeight: '700', fontVariant: ['tabular-nums'], color: text.primary },
  void: { color: VOID, textDecorationLine: 'line-through' },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: neutral.border },
});

const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: '100%' },
  clip: { padding: 5, borderRadius: 8 },
});
