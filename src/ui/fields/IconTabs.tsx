/*
 * Draws a bar of tabs from a list and reports the key of the one pressed. The caller owns the
 * selection and shows the matching page; nothing changes here until `selected` comes back with
 * another key.
 */
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { colors, fontWeight, radius } from '../theme';

/**
 * Keys serve as React keys too, so they have to be unique within one bar.
 */
interface IconTabsProps<Key> {
  /** `alerts` follows the label in red, while there are any. */
  tabs: readonly { key: Key; label: string; icon: GlyphName; alerts?: number }[];
  selected: Key;
  /**
   * Also called for a press on the tab that is already selected.
   */
  onSelect: (key: Key) => void;
  style?: StyleProp<ViewStyle>;
}

/** The pages of one screen, each an icon over its name. */
export const IconTabs = <Key extends string>({ tabs, selected, onSelect, style }: IconTabsProps<Key>) => (
  <View accessibilityRole="tablist" style={[styles.bar, style]}>
    {tabs.map(({ key, label, icon, alerts }) => {
      // Shared by the icon and the label; the alert count inside the label overrides it with red.
      const color = key === selected ? colors.brand.primaryDark : colors.text.secondary;
      // Zero and undefined both give an empty string. With 3 alerts, a label "Stock" is shown and
      // read out as "Stock (3)".
      const count = alerts ? ` (${alerts})` : '';
      return (
        <Pressable
          key={key}
          accessibilityRole="tab"
          accessibilityLabel={label + count}
          aria-selected={key === selected}
          onPress={() => onSelect(key)}
          style={[styles.tab, key === selected && styles.selected]}
        >
          <Glyph name={icon} size={18} color={color} />
          <Text style={[styles.label, { color }]}>
            {label}
            {count ? <Text style={styles.alerts}>{count}</Text> : null}
          </Text>
        </Pressable>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', padding: 4, borderRadius: radius.md, backgroundColor: colors.neutral.white },
  tab: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    minWidth: 44,
    minHeight: 46,
    borderRadius: 9,
  },
  selected: { backgroundColor: colors.brand.primarySoft },
  label: { fontSize: 11, fontWeight: fontWeight.medium },
  alerts: { color: colors.semantic.danger },
});
