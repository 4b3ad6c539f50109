import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';

const TABS = [
  { key: 'info', label: 'Info', icon: 'information-circle-outline' },
  { key: 'contacts', label: 'Contacts', icon: 'people-outline' },
  { key: 'addresses', label: 'Addresses', icon: 'location-outline' },
  { key: 'products', label: 'Products', icon: 'cube-outline' },
  { key: 'documents', label: 'Docs', icon: 'document-text-outline' },
  { key: 'tags', label: 'Tags', icon: 'pricetags-outline' },
] as const;

export type TabKey = (typeof TABS)[number]['key'];

export function SupplierTabBar({
  selected,
  onSelect,
}: {
  selected: TabKey;
  onSelect: (tab: TabKey) => void;
}) {
  return (
    <View accessibilityRole="tablist" style={styles.bar}>
      {TABS.map(({ key, label, icon }) => (
        <Pressable
          key={key}
          accessibilityRole="tab"
          accessibilityLabel={label}
          aria-selected={key === selected}
          onPress={() => onSelect(key)}
          style={[styles.tab, key === selected && styles.selected]}
        >
          <Ionicons name={icon} size={20} color={onGround.text} />
          <Text numberOfLines={1} style={styles.label}>
            {label}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    marginTop: theme.spacing.xs,
    marginHorizontal: theme.spacing.md,
    padding: 4,
    borderRadius: theme.radius.md,
    backgroundColor: onGround.veil,
  },
  tab: { flexGrow: 1, flexShrink: 1, alignItems: 'center', gap: 2, paddingVertical: 7, borderRadius: 9 },
  selected: { backgroundColor: theme.colors.brand.primary },
  label: { fontSize: 11, fontWeight: theme.fontWeight.semibold, color: onGround.text },
});
