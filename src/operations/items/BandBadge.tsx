import { StyleSheet, Text, View } from 'react-native';
import { bandMeta } from '@/app/assistant/bands';

export function BandBadge({ band }: { band: string }) {
  const { label, bg, fg } = bandMeta(band);
  return (
    <View style={[styles.badge, { backgroundColor: bg }]}>
      <Text style={[styles.label, { color: fg }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { paddingHorizontal: 8, paddingVertical: 3, borderRadius: 8 },
  label: { fontSize: 11, fontWeight: '700' },
});
