/*
 * Draws the row of tabs above a supplier's pages. The selected tab belongs to the caller, and the
 * key type is derived from the list, so the two cannot drift apart.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import { IconTabs } from '@/ui/fields/IconTabs';
import { theme } from '@/ui/theme';

/**
 * `as const` keeps each key a literal; without it `TabKey` would widen to any string.
 */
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
  // Six tabs of a finger's width need the page's margins on a narrow phone.
  const isNarrow = useWindowDimensions().width < 360;
  return (
    <IconTabs
      tabs={TABS}
      selected={selected}
      style={[styles.bar, isNarrow && styles.wide]}
      onSelect={onSelect}
    />
  );
}

/**
 * `wide` comes after `bar` in the style array, so its smaller side margin wins on windows under
 * 360 wide.
 */
const styles = StyleSheet.create({
  bar: { marginTop: theme.spacing.xs, marginHorizontal: theme.spacing.md },
  wide: { marginHorizontal: theme.spacing.xs },
});
